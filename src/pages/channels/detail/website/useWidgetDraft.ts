import { computed, reactive, watch } from 'vue'
import { sessionStore } from '@/core/session'
import { useEdit } from '@/core/useEdit'
import { randomUuid } from '@/platform/randomUuid'
import { mostQuestions, type WebsiteWidgetConfig, type WidgetForm } from './config'
import { localizeWidgetConfig } from './defaults'

/** How a widget is read and written. */
export interface WidgetAccess {
  read: () => Promise<WebsiteWidgetConfig>
  write: (widget: WidgetForm) => Promise<unknown>
}

/**
 * What the user makes of a widget. Its fields, its preview and its visitors have the same words, and these are the stored
 * ones in whatever language: a colleague who reads another one changes nothing by saving. Only the default texts of a new
 * website follow the language of its owner, since nobody has chosen the one in which the server stored them.
 */
export function useWidgetDraft(stored: WebsiteWidgetConfig, isNew: boolean, access?: WidgetAccess) {
  const toForm = (config: WebsiteWidgetConfig): WidgetForm => {
    const localized = localizeWidgetConfig(config)
    if (isNew) return localized
    const { launcherLabel = localized.launcherLabel, windowTitle = localized.windowTitle } = config
    return { ...config, launcherLabel, windowTitle }
  }
  const edit = useEdit(
    toForm(stored),
    access && { read: async () => toForm(await access.read()), write: access.write },
  )
  const draft = edit.values
  const change = (changes: Partial<WidgetForm>) => void Object.assign(draft, changes)
  if (isNew)
    watch(
      () => sessionStore.locale,
      () => change(localizeWidgetConfig(draft)),
    )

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
