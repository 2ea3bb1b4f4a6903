import type { IndustryTemplate } from '@/domain/experts/template'

/** The address of an expert's page or, with `isTrial`, of the test chat. */
export const expertUrl = (
  { key, evaluation }: Pick<IndustryTemplate, 'key' | 'evaluation'>,
  isTrial = false,
): string =>
  `/pages/experts/index?key=${encodeURIComponent(key)}${evaluation ? '&evaluation=1' : ''}${isTrial ? '&debug=1' : ''}`
