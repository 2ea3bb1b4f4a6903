import { computed, type MaybeRefOrGetter, reactive } from 'vue'
import { type RecordAccess, useEdit } from '@/core/useEdit'
import { randomUuid } from '@/platform/randomUuid'
import { mostQuestions } from './limits'
import type { WebsiteWidgetConfig } from './widget'

/**
 * The user's changes to the chat window of a website. The form shows the window's texts as they are stored, not
 * translated. Otherwise a colleague who uses the app in another language would replace them with the translation when
 * saving.
 */
export function useWidgetDraft(
  stored: MaybeRefOrGetter<WebsiteWidgetConfig>,
  access: RecordAccess<WebsiteWidgetConfig>,
) {
  const edit = useEdit(stored, access)
  const draft = edit.values
  const change = (changes: Partial<WebsiteWidgetConfig>) => void Object.assign(draft, changes)

  return reactive({
    draft,
    isChanged: computed(() => edit.isChanged),
    save: edit.save,
    change,
    writeQuestion(at: number, text: string) {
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
