import { reactive, ref } from 'vue'
import { savePreferences, sessionStore } from '@/core/session'
import { openLoginPage } from '@/core/sessionEnd'
import { translate } from '@/i18n/translate'
import { showToast } from '@/platform/prompts'
import { readServers, type Servers, WrongServer } from './servers'

/** The server addresses as they are being typed. Only `save` changes those in use. */
export function useServers() {
  const { apiBase, wsBase, knowledgeBase } = sessionStore
  const entries = reactive<Servers>({ apiBase, wsBase, knowledgeBase })
  const problem = ref<{ field?: keyof Servers; text: string }>()

  async function save(): Promise<void> {
    problem.value = undefined
    let changed
    try {
      const servers = readServers(entries, sessionStore)
      changed = savePreferences(servers)
      // A second tap would take the old server's other addresses for ones that were typed.
      Object.assign(entries, servers)
    } catch (error) {
      const field = error instanceof WrongServer ? error.field : undefined
      problem.value = { field, text: (error as Error).message }
      return
    }
    // The session belonged to the old server.
    if (changed) await openLoginPage()
    else showToast(translate('mobile.saved'))
  }

  return { entries, problem, save }
}
