import { computed, ref, shallowRef } from 'vue'
import { nativeKfApi } from '@/api/nativeKf'
import { recordOf } from '@/core/records'
import { type NativeKfAccount, type NativeKfConnection, parseNativeAccounts } from '@/domain/channels/native'
import { commonText } from '@/i18n/firstTexts'
import { showToast } from '@/platform/prompts'
import type { Connection } from './useConnection'

/** The company's accounts, which can be read with its secret, and the one chosen for the channel. */
export function useAccounts({ connection, form, state, running, assertSameUser, accept }: Connection) {
  /** Undefined until the accounts are loaded. */
  const offered = shallowRef<NativeKfAccount[]>()
  const picked = ref('')
  /** The account of the channel, if it is connected. Then the user can't choose another one. */
  const linked = computed(() => (state.value === 'ACTIVE' ? connection.value?.account : undefined))
  const accounts = computed(() => (linked.value ? [{ ...linked.value, available: true }] : offered.value))
  const chosen = computed({
    get: () => linked.value?.openKfid ?? picked.value,
    set: (openKfid) => (picked.value = openKfid),
  })

  /** Loads the accounts. A connected channel doesn't need them, except to check whether a new secret is valid. */
  async function readAccounts(isSecretNew = false) {
    const current = connection.value!
    offered.value = undefined
    picked.value = ''
    if (isSecretNew || (!linked.value && current.secretConfigured))
      offered.value = await listAccounts(current)
  }

  /** Reads the accounts again without disabling the form, and keeps the user's choice if possible. */
  async function updateAccounts() {
    const before = offered.value
    if (linked.value || !connection.value?.secretConfigured) return
    const newest = await listAccounts(connection.value)
    // The user may have saved another secret meanwhile, which has other accounts.
    if (running.busy || offered.value !== before) return
    // If the list was missing, the error was about that.
    if (!before) running.error = ''
    offered.value = newest
    if (!newest.some(({ openKfid, available }) => available && openKfid === picked.value)) picked.value = ''
  }

  async function listAccounts(current: NativeKfConnection) {
    const answer = await nativeKfApi.listAccounts(current.channelId)
    assertSameUser()
    return parseNativeAccounts(recordOf(answer).accounts)
  }

  async function saveSecret() {
    const { channelId: id, revision } = connection.value!
    const secret = form.secret.trim()
    if (secret) {
      try {
        const body = { expectedRevision: revision, corpId: '', secret }
        accept(await nativeKfApi.saveCredentials(id, body), id)
      } finally {
        form.secret = ''
      }
    }
    await readAccounts(secret !== '')
    if (secret) showToast(commonText('success'))
  }

  async function saveAccount() {
    const { channelId: id, revision } = connection.value!
    const body = { expectedRevision: revision, openKfid: chosen.value, configured: true } as const
    accept(await nativeKfApi.selectAccount(id, body), id)
  }

  return { accounts, chosen, readAccounts, updateAccounts, saveSecret, saveAccount }
}
