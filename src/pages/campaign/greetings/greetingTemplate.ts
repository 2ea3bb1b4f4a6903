import { firstText, recordOf, type UnknownRecord } from '@/core/records'
import type { PosterLayout } from './poster'

export const greetingSlots = ['morning', 'noon', 'evening'] as const
export type GreetingSlot = (typeof greetingSlots)[number]

/** Texts of the three times of day. */
export type SlotTexts = Partial<Record<GreetingSlot, string>>

export type GreetingContent = 'daily_greeting_text' | 'daily_greeting_image'

/** What a greeting says or shows at each time of day. */
export interface GreetingTemplate {
  id: string
  /** Campaigns name templates by it: each change makes a new one. */
  version: string
  name: string
  contentType: GreetingContent
  /** "system", the tenant's own ("custom"), or what a campaign keeps of a deleted one ("snapshot"). */
  source: string
  themeId: string
  /** Of a text template, as the server has them. */
  texts: Record<GreetingSlot, string>
  /** Of an image template. */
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
    posters: isImage
      ? Object.fromEntries(slots.filter(([, layout]) => layout.backgroundUrl).map(readPoster))
      : {},
  }
}

/** A finished picture may come without fields. */
const readPoster = ([slot, layout]: readonly [GreetingSlot, UnknownRecord]) => [
  slot,
  { ...layout, fields: recordOf(layout.fields) },
]

/** Texts that a campaign says in place of its templates, by their version. */
export type GreetingDrafts = Readonly<Record<string, SlotTexts>>

/** What a campaign sends of a text template. */
export const writtenTexts = ({ version, texts }: GreetingTemplate, drafts: GreetingDrafts) => ({
  ...texts,
  ...drafts[version],
})
