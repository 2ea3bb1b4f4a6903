import { computed } from 'vue'
import { inboxApi } from '@/api/inbox'
import { useWrite } from '@/core/useWrite'
import { partOf } from '@/domain/conversations/item'
import { readLanguage } from './languages'
import type { Chat } from './useChat'

/** The setting for translating the whole conversation. `language` is empty if translation is turned off. */
export function useAutoTranslation({ id, state, catchUp }: Chat) {
  const setting = computed(() => partOf(state.detail, 'conversation'))
  const language = computed(() =>
    setting.value.aiTranslate === true ? readLanguage(setting.value.targetLanguage) : '',
  )

  const saving = useWrite(
    async (aiTranslate: boolean, targetLanguage: string) => {
      await inboxApi.updateAITranslate({ id, aiTranslate, targetLanguage })
      state.detail = { ...state.detail, conversation: { ...setting.value, aiTranslate, targetLanguage } }
      // A read that began before the change can still return the old setting, so read it again.
      void catchUp({ detail: true })
      return true
    },
    {
      record: () => ['translation of conversation', id],
      findLost: async (aiTranslate, targetLanguage) => {
        await catchUp({ detail: true })
        return language.value === (aiTranslate ? targetLanguage : '') || undefined
      },
    },
  )

  /** `wanted` is a language, "on" for the previously chosen language, or empty to turn the translation off. */
  const setTranslation = (wanted: string) =>
    saving.run(
      wanted !== '',
      readLanguage(wanted === 'on' ? setting.value.targetLanguage : wanted || language.value),
    )

  return { language, saving, setTranslation }
}
