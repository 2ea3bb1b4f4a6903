import type { TextTable } from '@/i18n/translate'

export const formTexts = {
  /** Read aloud in place of the star. */
  fieldRequired: ['必填', '必填', 'Required'],
} satisfies TextTable
