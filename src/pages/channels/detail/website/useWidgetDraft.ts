import { computed, reactive } from 'vue'
import { type RecordAccess, useEdit } from '@/core/useEdit'
import { randomUuid } from '@/platform/randomUuid'
import { mostQuestions, type WebsiteWidgetConfig } from './config'
import { localizeWidgetConfig } from './defaults'

/** What the user makes of a widget. Whatever he leaves alone is sent as it was stored. */
export function useWidgetDraft(stored: WebsiteWidgetConfig, access?: RecordAccess<WebsiteWidgetConfig>) {
  const edit = useEdit(stored, access)
  const draft = edit.values
  const typed = reactive(new Set<string>())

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
    isChanged: computed(() => edit.isChanged),
    save: edit.save,
    change(changes: Partial<WebsiteWidgetConfig>) {
      Object.assign(draft, changes)
    },
    write(field: 'launcherLabel' | 'windowTitle' | 'fixedWelcomeMessage', text: string) {
      Object.assign(draft, { [field]: own(text, (config) => config[field]) })
    },
    writeQuestion(at: number, text: string) {
      const id = draft.fallbackQuestions[at]?.id
      const find = ({ fallbackQuestions: all }: WebsiteWidgetConfig) => all.find((one) => one.id === id)?.text
      const typedText = own(text, find) ?? ''
      draft.fallbackQuestions = draft.fallbackQuestions.map((one) =>
        one.id === id ? { ...one, text: typedText } : one,
      )
    },
    addQuestion() {
      const question = { id: `mobile-${randomUuid()}`, text: '', action: '' } as const
      if (draft.fallbackQuestions.length < mostQuestions)
        draft.fallbackQuestions = [...draft.fallbackQuestions, question]
    },
    removeQuestion(at: number) {
      draft.fallbackQuestions = draft.fallbackQuestions.filter((_, index) => index !== at)
    },
  })
}

export type WidgetDraft = ReturnType<typeof useWidgetDraft>
