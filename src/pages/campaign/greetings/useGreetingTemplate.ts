import { computed, shallowRef } from 'vue'
import { dailyGreetingApi, type GreetingBody } from '@/api/dailyGreeting'
import { createOnce } from '@/core/createOnce'
import { isRecord } from '@/core/records'
import { incompleteAnswer } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import { useEdit } from '@/core/useEdit'
import { useWrite } from '@/core/useWrite'
import type { DailyFields } from '../model/daily'
import { localizePlaceholders } from './placeholders'
import { isPosterLayoutValid, joinPoster, type PosterParts, splitPoster } from './poster'
import {
  type GreetingSlot,
  greetingSlots,
  type GreetingTemplate,
  readGreetingTemplate,
} from './greetingTemplate'
import { loadGreetingTemplates, localizeGreetingTemplate } from './loadTemplates'

/** Colleagues may change other parts of the template at the same time. */
interface TemplateParts extends Record<GreetingSlot, string>, PosterParts {
  name: string
}

const blank: TemplateParts = { name: '', morning: '', noon: '', evening: '' }

/** A template of the tenant's own while it is written; a new one where none is given. */
export function useGreetingTemplate({ contentType, drafts }: DailyFields, template?: GreetingTemplate) {
  const isText = contentType === 'daily_greeting_text'
  const { locale } = sessionStore
  function partsOf(one: GreetingTemplate): TemplateParts {
    const { morning, noon, evening } = one.posters
    const poster = morning ?? noon ?? evening
    return { name: one.name, ...localizeGreetingTemplate(one, locale).texts, ...splitPoster(poster) }
  }

  /** One poster for all times of day, or those that are given. */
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
    (await loadGreetingTemplates(new AbortController().signal, contentType, {})).filter(
      ({ source }) => source === 'custom',
    )

  /** Each save makes a version that wasn't there before. */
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
      // A field was moved here on a picture that a colleague has changed since. It is moved again on the new one.
      if (newest && !isText && !isPosterLayoutValid(joinPoster(parts))) {
        shown.value = partsOf(newest)
        throw new Error('mobile.changedMeanwhile')
      }
      // The web console can give each time a picture of its own. A new name leaves them alone.
      const isPosterSame = !Object.keys(poster).length
      version = await store(toBody(parts, isPosterSame ? newest?.posters : {}))
    },
    shared: greetingSlots,
  })
  const parts = edit.values
  // What the campaign says in its place may become the template's own.
  Object.assign(parts, drafts[template?.version ?? ''])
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
