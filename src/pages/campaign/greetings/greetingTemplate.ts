import { firstText, recordOf, type UnknownRecord } from '@/core/records'
import type { PosterLayout } from './poster'

export const greetingSlots = ['morning', 'noon', 'evening'] as const
export type GreetingSlot = (typeof greetingSlots)[number]

/** The texts for morning, noon and evening. */
export type SlotTexts = Partial<Record<GreetingSlot, string>>

export type GreetingContent = 'daily_greeting_text' | 'daily_greeting_image'

/** What a greeting says or shows at each time of day. */
export interface GreetingTemplate {
  id: string
  /** Each change of the template creates a new version. Campaigns refer to the version, not to the id. */
  version: string
  name: string
  contentType: GreetingContent
  /**
   * "system" (the same for all tenants), "custom" (the tenant's own) or "snapshot" (the campaign's copy of a template
   * that was changed or deleted later).
   */
  source: string
  themeId: string
  /** For an image template, all texts are empty. */
  texts: Record<GreetingSlot, string>
  /**
   * The texts in the user's language, where they differ from `texts`. If the user chooses the template for a campaign,
   * customers get the texts that the user has read.
   */
  translated: SlotTexts
  /** Empty for a text template. */
  posters: Partial<Record<GreetingSlot, PosterLayout>>
}

export function readGreetingTemplate(record: UnknownRecord): GreetingTemplate {
  const payload = recordOf(record.payload)
  const slots = greetingSlots.map((slot) => [slot, recordOf(payload[slot])] as const)
  const isImage = record.contentType === 'daily_greeting_image'
  return {
    id: firstText(record.id),
    version: firstText(record.currentVersionId),
    name: firstText(record.name),
    contentType: isImage ? 'daily_greeting_image' : 'daily_greeting_text',
    source: firstText(record.source),
    themeId: firstText(record.themeId),
    texts: Object.fromEntries(slots.map(([slot, { text }]) => [slot, firstText(text)])) as Record<
      GreetingSlot,
      string
    >,
    translated: {},
    posters: isImage
      ? Object.fromEntries(slots.filter(([, layout]) => layout.backgroundUrl).map(readPoster))
      : {},
  }
}

/** If a poster is only a picture without texts, the server may leave out the property `fields`. */
const readPoster = ([slot, layout]: readonly [GreetingSlot, UnknownRecord]) => [
  slot,
  { ...layout, fields: recordOf(layout.fields) },
]

/**
 * The texts that a campaign uses instead of those in its templates, by the template's version. A template that the user
 * has just chosen has no entry yet, not even an empty one: the campaign will send its texts in the user's language.
 */
export type GreetingDrafts = Readonly<Record<string, SlotTexts>>

/** The texts that a campaign sends for a text template, or would send if the user chose this template. */
export const writtenTexts = (
  { version, texts, translated }: GreetingTemplate,
  drafts: GreetingDrafts = {},
) => ({
  ...texts,
  ...(drafts[version] ?? translated),
})
