import { computed, reactive, ref } from 'vue'
import { OwnChanges } from '@/core/ownChanges'
import { randomUuid } from '@/platform/randomUuid'
import { mostQuestions, type WebsiteWidgetConfig } from './config'
import { localizeWidgetConfig } from './defaults'

/** What the user makes of a widget. Whatever he leaves alone is sent as it was stored. */
export function useWidgetDraft(stored: WebsiteWidgetConfig) {
  const draft = reactive(structuredClone(stored))
  /** As the server has it. */
  const kept = ref(JSON.stringify(stored))
  const typed = reactive(new Set<string>())
  const changes = new OwnChanges()

  /** Takes over a text that was typed. Typed back to what stood there, it is the stored one, in whatever language. */
  function own(text: string, find: (config: WebsiteWidgetConfig) => string | undefined) {
    if (text === find(localizeWidgetConfig(stored))) return find(stored)
    typed.add(text)
    return text
  }

  return reactive({
    /** As it is stored. */
    draft,
    shown: computed(() => localizeWidgetConfig(draft, typed)),
    isChanged: computed(() => JSON.stringify(draft) !== kept.value),
    /** The configuration that the server has by now, with what was changed here. */
    mergeInto: (newest: WebsiteWidgetConfig) =>
      changes.mergeInto(newest, JSON.parse(kept.value) as WebsiteWidgetConfig, draft),
    markSaved() {
      kept.value = JSON.stringify(draft)
      changes.forget()
    },
    change(changes: Partial<WebsiteWidgetConfig>) {
      Object.assign(draft, changes)
    },
    write(field: 'launcherLabel' | 'windowTitle' | 'fixedWelcomeMessage', text: string) {
      Object.assign(draft, { [field]: own(text, (config) => config[field]) })
    },
    writeQuestion(at: number, text: string) {
      const question = draft.fallbackQuestions[at]
      const find = ({ fallbackQuestions: all }: WebsiteWidgetConfig) =>
        all.find(({ id }) => id === question?.id)?.text
      if (question) question.text = own(text, find) ?? ''
    },
    addQuestion() {
      if (draft.fallbackQuestions.length < mostQuestions)
        draft.fallbackQuestions.push({ id: `mobile-${randomUuid()}`, text: '', action: '' })
    },
    removeQuestion(at: number) {
      draft.fallbackQuestions.splice(at, 1)
    },
  })
}

export type WidgetDraft = ReturnType<typeof useWidgetDraft>
