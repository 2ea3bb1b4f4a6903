import { reactive, ref } from 'vue'
import { useUnsaved } from '@/components/unsaved'
import { savePreferences, sessionStore } from '@/core/session'
import { openLoginPage } from '@/core/sessionEnd'
import { commonText } from '@/i18n/firstTexts'
import { showToast } from '@/platform/prompts'
import { readServers, type Servers, WrongServer } from './servers'

/** The server addresses that the user is typing. The app uses them only after `save`. */
export function useServers() {
  const { apiBase, wsBase, knowledgeBase } = sessionStore
  const entries = reactive<Servers>({ apiBase, wsBase, knowledgeBase })
  const names = Object.keys(entries) as (keyof Servers)[]
  useUnsaved(() => names.some((name) => entries[name] !== sessionStore[name]))
  const problem = ref<{ field?: keyof Servers; text: string }>()

  async function save(): Promise<void> {
    problem.value = undefined
    let changed
    try {
      const servers = readServers(entries, sessionStore)
      changed = savePreferences(servers)
      // If the user has changed only the API server, `readServers` has also replaced the other two addresses. Show them
      // all. Otherwise a second tap on the button would save the old ones.
      Object.assign(entries, servers)
    } catch (error) {
      const field = error instanceof WrongServer ? error.field : undefined
      problem.value = { field, text: (error as Error).message }
      return
    }
    // The session isn't valid on the new server, so the user has to sign in again.
    if (changed) await openLoginPage()
    else showToast(commonText('saved'))
  }

  return { entries, problem, save }
}
