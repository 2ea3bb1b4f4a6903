import type { IndustryTemplate } from './template'

/**
 * An expert is a template for bots. Returns the address of its page or, with `isTrial`, of the chat for trying it out.
 */
export const expertUrl = (
  { key, evaluation }: Pick<IndustryTemplate, 'key' | 'evaluation'>,
  isTrial = false,
): string =>
  `/pages/experts/index?key=${encodeURIComponent(key)}${evaluation ? '&evaluation=1' : ''}${isTrial ? '&debug=1' : ''}`
