import { ref, shallowRef } from 'vue'
import { nativeKfApi } from '@/api/nativeKf'
import { recordOf } from '@/core/records'
import { type NativeKfAccount, type NativeKfConnection, parseNativeAccounts } from '@/domain/channels/native'
import { translate } from '@/i18n/translate'
import { showToast } from '@/platform/prompts'
import type { Connection } from './useConnection'

/** The company's accounts, which its secret opens, and the one that the channel gets. */
export function useAccounts({ connection, form, state, assertSameUser, accept }: Connection) {
  /** Undefined until a list has come. */
  const accounts = shallowRef<NativeKfAccount[]>()
  const chosen = ref('')

  /** A connected channel has nothing to choose, but only the list tells whether its new secret is right. */
  async function readAccounts(isSecretNew = false) {
    const current = connection.value!
    accounts.value = undefined
    chosen.value = ''
    const linked = state.value === 'ACTIVE' ? current.account : null
    if (isSecretNew || (!linked && current.secretConfigured)) {
      const found = await listAccounts(current)
      if (!linked) accounts.value = found
    }
    if (!linked) return
    accounts.value = [{ ...linked, available: true, unavailableReason: '' }]
    chosen.value = linked.openKfid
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
    if (secret) showToast(translate('mobile.success'))
  }

  async function saveAccount() {
    const { channelId: id, revision } = connection.value!
    const body = { expectedRevision: revision, openKfid: chosen.value, configured: true } as const
    accept(await nativeKfApi.selectAccount(id, body), id)
  }

  return { accounts, chosen, readAccounts, saveSecret, saveAccount }
}
