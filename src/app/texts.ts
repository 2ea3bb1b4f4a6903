import { registerTexts } from '@/i18n/translate'

/** Titles of pages that have no code of their own yet. */
registerTexts({
})
