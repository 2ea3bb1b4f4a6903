import { computed, ref, shallowRef } from 'vue'
import type { SyncMode } from '@/api/customers'
import { errorText } from '@/core/answers'
import { DoneSteps } from '@/core/doneSteps'
import { useLoad } from '@/core/useLoad'
import { stepText, useWrite } from '@/core/useWrite'
import { withColon } from '@/i18n/translate'
import { customerListText } from '../texts'
import { loadAccounts, type SyncAccount } from './accounts'
import { confirmContacts, confirmGroups, readResult, type SyncResult } from './confirmation'
import { extendPreview, hasMore, type Preview, startPreview, UnsupportedAccount } from './preview'

/** The steps of the import: the user chooses accounts, sees their contacts and groups, and confirms the import. */
export function useContactSync(mode: SyncMode) {
  const step = ref<'accounts' | 'preview' | 'complete'>('accounts')
  const accounts = useLoad((signal) => loadAccounts(mode, signal), { menu: 'channels' })
  void accounts.load()
  const region = ref<'all' | SyncAccount['region']>('all')

  const selected = ref<number[]>([])
  /** The ids of the accounts in the preview. */
  const shownIds = shallowRef<readonly number[]>([])
  const shown = computed(() => (accounts.answer ?? []).filter(({ id }) => shownIds.value.includes(id)))

  /** If an account can't be read, adds its name to the error, so that the user can deselect it. */
  function nameAccount(failure: unknown): never {
    const refused =
      failure instanceof UnsupportedAccount && shown.value.find(({ id }) => id === failure.accountId)
    throw refused ? new Error(withColon(refused.name, errorText(failure)), { cause: failure }) : failure
  }

  const reading = useLoad(
    async (signal, ids: readonly number[], moreOf?: number) => {
      const before = preview.value
      const isMore = moreOf !== undefined && before !== undefined
      const next = isMore
        ? await extendPreview(mode, before, moreOf, signal)
        : await startPreview(mode, ids, signal).catch(nameAccount)
      return { ids, next }
    },
    { menu: 'channels', keepsOthers: true },
  )
  /** Undefined until the contacts and groups of the accounts in `shownIds` are loaded. */
  const preview = computed((): Preview | undefined =>
    reading.answer?.ids === shownIds.value ? reading.answer.next : undefined,
  )
  /** Whether some accounts have contacts or groups that aren't loaded yet. These won't be imported. */
  const isPartial = computed(() => {
    const { value } = preview
    return value !== undefined && shownIds.value.some((id) => hasMore(value, id))
  })

  async function startLooking() {
    shownIds.value = [...selected.value]
    step.value = 'preview'
    confirming.error = ''
    await reading.load(shownIds.value)
  }

  async function loadMore(accountId: number) {
    confirming.error = ''
    await reading.load(shownIds.value, accountId)
  }

  const done = new DoneSteps()
  const result = shallowRef<SyncResult>()
  const confirming = useWrite(
    async (what: Preview) => {
      const contacts = await done.once('contacts', what.contacts, () => confirmContacts(mode, what))
      const groups = await done
        .once('groups', what.groupPages, () => confirmGroups(mode, what))
        .catch((cause: unknown) => {
          if (!what.contacts.some(({ exists }) => !exists)) throw cause
          throw new Error(customerListText('cvSyncGroupsFailed', { reason: stepText(cause) }), { cause })
        })
      return readResult(contacts, groups)
    },
    { menu: 'channels' },
  )

  async function confirm() {
    if (!preview.value) return
    result.value = await confirming.run(preview.value)
    if (!result.value) return
    done.forget()
    step.value = 'complete'
  }

  return {
    step,
    accounts,
    region,
    selected,
    shown,
    reading,
    preview,
    isPartial,
    startLooking,
    loadMore,
    confirming,
    confirm,
    result,
  }
}
