import { computed, shallowRef } from 'vue'
import { dailyGreetingApi, type GreetingBody } from '@/api/dailyGreeting'
import { createOnce } from '@/core/createOnce'
import { isRecord } from '@/core/records'
import { incompleteAnswer } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import { useEdit } from '@/core/useEdit'
import { useWrite } from '@/core/useWrite'
import type { DailyFields } from '../model/daily'
import {
  type GreetingSlot,
  greetingSlots,
  type GreetingTemplate,
  readGreetingTemplate,
  writtenTexts,
} from './greetingTemplate'
import { loadGreetingTemplates, localizeGreetingTemplate } from './loadTemplates'
import { localizePlaceholders } from './placeholders'
import { isPosterLayoutValid, joinPoster, type PosterParts, splitPoster } from './poster'

/**
 * The template, divided into parts. If the user has changed one part and a colleague another, both changes can be kept.
 */
interface TemplateParts extends Record<GreetingSlot, string>, PosterParts {
  name: string
}

const blank: TemplateParts = { name: '', morning: '', noon: '', evening: '' }

/** The state of the sheet that edits a template. Without `template`, the sheet creates a new template. */
export function useGreetingTemplate({ contentType, drafts }: DailyFields, template?: GreetingTemplate) {
  const isText = contentType === 'daily_greeting_text'
  const { locale } = sessionStore
  function partsOf(one: GreetingTemplate): TemplateParts {
    const { morning, noon, evening } = one.posters
    const poster = morning ?? noon ?? evening
    return { name: one.name, ...writtenTexts(localizeGreetingTemplate(one, locale)), ...splitPoster(poster) }
  }

  /**
   * Builds the request body. Each time of day gets its poster from `posters`, or else the poster that the user is
   * editing.
   */
  const toBody = (parts: TemplateParts, posters: GreetingTemplate['posters'] = {}): GreetingBody => ({
    name: parts.name.trim(),
    contentType,
    payload: Object.fromEntries(
      greetingSlots.map((one) => [
        one,
        isText ? { text: localizePlaceholders(parts[one], 'zh_cn') } : (posters[one] ?? joinPoster(parts)),
      ]),
    ),
  })

  const readOwn = async () =>
    (await loadGreetingTemplates(new AbortController().signal, contentType)).filter(
      ({ source }) => source === 'custom',
    )

  /** Saves the template and returns its new version. */
  async function store(body: GreetingBody): Promise<string> {
    const answer = await (template
      ? dailyGreetingApi.updateTemplate(template.id, body)
      : dailyGreetingApi.createTemplate(body))
    const { version } = readGreetingTemplate(
      isRecord(answer) && isRecord(answer.template) ? answer.template : {},
    )
    if (!version) throw incompleteAnswer()
    return version
  }

  let newest = template
  let version = ''
  const shown = shallowRef(template ? partsOf(template) : blank)
  const edit = useEdit(shown, {
    read: async () => {
      newest = (await readOwn()).find(({ id }) => id === template?.id)
      version = newest?.version ?? ''
      return newest && partsOf(newest)
    },
    write: async (parts, { name: _, ...poster }) => {
      // A colleague may have uploaded a smaller picture, on which the user's text fields don't fit. Then show the new
      // picture instead of saving, so that the user can move the text fields.
      if (newest && !isText && !isPosterLayoutValid(joinPoster(parts))) {
        shown.value = partsOf(newest)
        throw new Error('mobile.changedMeanwhile')
      }
      // In the web console, each time of day can have its own poster. Keep these posters if the user has changed only
      // the name.
      const isPosterSame = !Object.keys(poster).length
      version = await store(toBody(parts, isPosterSame ? newest?.posters : {}))
    },
    shared: greetingSlots,
  })
  const parts = edit.values
  // Start with the texts that this campaign uses instead of the template's. Saving makes them part of the template.
  if (template) Object.assign(parts, partsOf({ ...template, texts: writtenTexts(template, drafts) }))
  const untouched = JSON.stringify(parts)

  const layout = computed({
    get: () => joinPoster(parts),
    set: (poster) => {
      const gone = Object.fromEntries(Object.keys(splitPoster(layout.value)).map((name) => [name, undefined]))
      Object.assign(parts, gone, splitPoster(poster))
    },
  })
  const create = createOnce(
    async (body: GreetingBody) => ({ id: await store(body) }),
    async () => (await readOwn()).map((one) => ({ id: one.version, ...toBody(partsOf(one), one.posters) })),
  )
  const saving = useWrite(async () => {
    if (!template) return create(toBody(parts))
    await edit.save()
    return { id: version }
  })

  return { parts, layout, isChanged: () => JSON.stringify(parts) !== untouched, saving }
}
