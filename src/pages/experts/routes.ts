import type { IndustryTemplate } from '@/domain/experts/template'

/** One expert, or with `isTrial` a chat with it. */
export const expertUrl = (
  { key, evaluation }: Pick<IndustryTemplate, 'key' | 'evaluation'>,
  isTrial = false,
): string =>
  `/pages/experts/index?key=${encodeURIComponent(key)}${evaluation ? '&evaluation=1' : ''}${isTrial ? '&debug=1' : ''}`
