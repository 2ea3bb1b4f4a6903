import { computed, reactive } from 'vue'
import { type RecordAccess, useEdit } from '@/core/useEdit'
import { randomUuid } from '@/platform/randomUuid'
import { mostQuestions, type WebsiteWidgetConfig } from './config'
import { fillWidgetConfig, localizeWidgetConfig } from './defaults'

/** What the user makes of a widget. Whatever he leaves alone is sent as it was stored. */
export function useWidgetDraft(stored: WebsiteWidgetConfig, access?: RecordAccess<WebsiteWidgetConfig>) {
  const edit = useEdit(stored, access)
  const draft = edit.values
  const typed = reactive(new Set<string>())

  return reactive({
    /** As it is stored. */
    draft,
    shown: computed(() => localizeWidgetConfig(draft, typed)),
    /** What visitors will read. */
    published: computed(() => fillWidgetConfig(draft)),
    isChanged: computed(() => edit.isChanged),
    save: edit.save,
    change(changes: Partial<WebsiteWidgetConfig>) {
      Object.assign(draft, changes)
    },
    write(field: 'launcherLabel' | 'windowTitle' | 'fixedWelcomeMessage', text: string) {
      typed.add(text)
      draft[field] = text
    },
    writeQuestion(at: number, text: string) {
      typed.add(text)
      draft.fallbackQuestions = draft.fallbackQuestions.map((one, index) =>
        index === at ? { ...one, text } : one,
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
