/** A part of the editor with its own settings and checks. */
export type Section = 'plan' | 'automation' | 'greeting' | 'audience' | 'messages' | 'delivery'

const sections: Readonly<Record<string, readonly Section[]>> = {
  normal: ['plan', 'audience', 'messages', 'delivery'],
  daily_greeting: ['plan', 'greeting', 'audience'],
  holiday_greeting: ['plan', 'automation', 'audience', 'delivery'],
  dormant_reactivation: ['plan', 'automation', 'delivery'],
  wechat_moments_publish: ['plan', 'automation', 'delivery'],
  wechat_moments_engagement: ['plan', 'automation'],
}

/**
 * The sections for a kind of campaign, in the order on the screen. Kinds that only the web console can edit get the two
 * default sections.
 */
export const sectionsOf = (kind: string): readonly Section[] => sections[kind] ?? ['plan', 'delivery']
