import { dailyGreetingApi } from '@/api/dailyGreeting'
import { readAllPages } from '@/core/allPages'
import { recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import type { Locale } from '@/core/session'
import {
  type GreetingContent,
  greetingSlots,
  type GreetingTemplate,
  readGreetingTemplate,
  type SlotTexts,
} from './greetingTemplate'
import { localizePlaceholders } from './placeholders'
import { readTheme } from './themes'

/**
 * Reads all templates that a campaign can use, including its own copies of templates that were changed or deleted
 * later.
 */
export async function loadGreetingTemplates(
  signal: AbortSignal,
  contentType: GreetingContent,
  campaign: UnknownRecord = {},
): Promise<GreetingTemplate[]> {
  const listed = await readAllPages(async (page) => {
    const query = { contentType, page, pageSize: 100 }
    const { templates, total } = recordOf(await dailyGreetingApi.listTemplates(query, { signal }))
    // The server leaves out an empty list.
    return { list: templates ?? [], total }
  }, readGreetingTemplate)
  const { selectedTemplateSnapshots: snapshots } = campaign
  const kept = recordsOf(snapshots)
    .filter((snapshot) => snapshot.contentType === contentType)
    .map((snapshot) =>
      readGreetingTemplate({
        ...snapshot,
        id: snapshot.templateId,
        currentVersionId: snapshot.versionId,
        source: 'snapshot',
      }),
    )
    .filter(({ version }) => !listed.some((template) => template.version === version))
  return [...listed, ...kept]
}

/**
 * Translates a text template for the user. The app knows the "system" templates in each language. In templates that
 * it doesn't know, only the placeholders are translated.
 */
export function localizeGreetingTemplate(template: GreetingTemplate, locale: Locale): GreetingTemplate {
  if (template.contentType !== 'daily_greeting_text') return template
  const theme = template.source === 'system' ? readTheme(template.themeId, locale) : undefined
  const translated: SlotTexts = {}
  for (const slot of greetingSlots) {
    const text = theme?.text ?? localizePlaceholders(template.texts[slot], locale)
    if (text !== template.texts[slot]) translated[slot] = text
  }
  return { ...template, name: theme?.name ?? template.name, translated }
}
