import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { nativeKfApi } from '@/api/nativeKf'
import { identityRevision } from '@/core/identityScope'
import { isRecord } from '@/core/records'
import { useTask } from '@/core/useTask'
import { isUnconfirmed, useWrite } from '@/core/useWrite'
import {
  type NativeKfAccount,
  type NativeKfCallbackConfig,
  type NativeKfConnection,
  parseNativeAccounts,
  parseNativeCallbackConfig,
  parseNativeConnection,
} from '@/domain/channels/native'
import { translate } from '@/i18n/translate'
import { onPageHide, onPageShow } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import { randomUuid } from '@/platform/randomUuid'
import { isVerifying, nextStep, type SetupForm, stateOf } from './rules'

/** Milliseconds between two looks at whether the server has verified the account. */
const pause = 4000

/**
 * The way of one account of WeChat's customer service into the app, or back into it. Each step saves what it asked for,
 * so whoever leaves goes on where he was. `onConnected` is called as soon as the server has taken the account over.
 */
export function useSetup(channelId: string, onConnected: () => void) {
  const connection = shallowRef<NativeKfConnection>()
  const step = ref<0 | 1 | 2>(0)
  const form = reactive<SetupForm>({ name: '', description: '', corpId: '', secret: '' })
  const callback = shallowRef<NativeKfCallbackConfig>()
  /** Undefined until a list has come. */
  const accounts = shallowRef<NativeKfAccount[]>()
  const chosen = ref('')
  const state = computed(() => stateOf(connection.value))

  const identity = identityRevision.value
  function assertSameUser() {
    if (identityRevision.value !== identity) throw new Error('mobile.resourceIdentityChanged')
  }

  /** Takes over what the server says of the connection. */
  function accept(answer: unknown, id?: string): NativeKfConnection {
    assertSameUser()
    const known = parseNativeConnection(answer, id)
    // A colleague may have renamed it. What was typed here stays.
    for (const field of ['name', 'description'] as const)
      if (form[field] === connection.value?.[field]) form[field] = known[field]
    // Also when the answer to its write was lost.
    if (known.maskedCorpId) form.corpId = ''
    return (connection.value = known)
  }

  const read = async ({ channelId: id }: { channelId: string }) =>
    accept(await nativeKfApi.getConnection(id), id)

  /** One thing at a time. Whatever goes wrong is told in the same words. */
  const running = useWrite(
    async (work: () => Promise<unknown>) => {
      try {
        await work()
      } catch (error) {
        // What was saved all the same isn't sent again, and the next write names the revision that it led to.
        if (connection.value && isUnconfirmed(error)) await read(connection.value).catch(() => undefined)
        throw new Error('mobile.wechatKfSetup.failed', { cause: error })
      }
      return true
    },
    { menu: 'channel', lateFailure: 'drop' },
  )

  // ---- The company ----

  /** The first try to create the channel. Every repetition is the same request, so that it makes no second one. */
  let draft: { name: string; description: string; idempotencyKey: string } | undefined

  async function create(profile: { name: string; description: string }) {
    draft ??= { ...profile, idempotencyKey: randomUuid() }
    const answer = await nativeKfApi.createDraft(draft).catch((error: unknown) => {
      // Refused plainly, there is none, and perhaps the name was the reason.
      if (!isUnconfirmed(error)) draft = undefined
      throw error
    })
    accept(isRecord(answer) ? answer.connection : undefined)
    draft = undefined
  }

  const saveCompany = () =>
    running.run(async () => {
      const profile = { name: form.name.trim(), description: form.description.trim() }
      if (!connection.value) await create(profile)
      let current = connection.value!
      const { channelId: id } = current
      if (profile.name !== current.name || profile.description !== current.description) {
        const body = { expectedRevision: current.revision, ...profile }
        current = accept(await nativeKfApi.updateProfile(id, body), id)
      }
      if (!current.maskedCorpId) {
        const body = { expectedRevision: current.revision, corpId: form.corpId.trim() }
        accept(await nativeKfApi.saveCredentials(id, body), id)
      }
      Object.assign(form, profile)
      step.value = 1
      await readCallback()
    })

  // ---- The callback ----

  async function readCallback() {
    if (!connection.value) return
    const answer = await nativeKfApi.getCallbackConfig(connection.value.channelId)
    assertSameUser()
    callback.value = parseNativeCallbackConfig(answer)
  }
  const loadCallback = () => running.run(readCallback)

  // ---- The account ----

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
    try {
      const answer = await nativeKfApi.listAccounts(current.channelId)
      assertSameUser()
      return parseNativeAccounts(isRecord(answer) ? answer.accounts : undefined)
    } catch (error) {
      // The server may have found out that the secret is wrong, which the connection tells.
      await read(current).catch(() => undefined)
      throw error
    }
  }

  const openAccounts = () =>
    running.run(async () => {
      callback.value = undefined
      step.value = 2
      await readAccounts()
    })

  const loadAccounts = () =>
    running.run(async () => {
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
    })

  const saveAccount = () =>
    running.run(async () => {
      const { channelId: id, revision } = connection.value!
      const body = { expectedRevision: revision, openKfid: chosen.value, configured: true } as const
      accept(await nativeKfApi.selectAccount(id, body), id)
      finish()
    })

  function finish() {
    if (state.value === 'ACTIVE' && !form.secret) onConnected()
  }

  // ---- How it stands ----

  const load = () =>
    running.run(async () => {
      const id = connection.value?.channelId ?? channelId
      if (!id) return
      if (!/^[1-9]\d*$/.test(id)) throw new Error('mobile.emptyResponse')
      forgetSecrets()
      const current = await read({ channelId: id })
      form.name = current.name
      form.description = current.description
      step.value = nextStep(current)
      if (step.value === 1) await readCallback()
      if (step.value === 2) await readAccounts()
    })
  void load()

  const looking = useTask(
    (signal, id: string) => nativeKfApi.getConnection(id, { signal }) as Promise<object>,
  )
  /** An answer counts only when nothing was saved meanwhile. */
  async function look() {
    const before = connection.value
    if (!before || running.busy || looking.busy) return
    try {
      const answer = await looking.run(before.channelId)
      if (!answer || running.busy || connection.value !== before) return
      accept(answer, before.channelId)
      running.error = ''
    } catch {
      running.error = 'mobile.wechatKfSetup.failed'
    }
  }

  async function refresh() {
    await look()
    if (step.value === 2 && !running.error) finish()
  }

  const isWaiting = computed(
    () => step.value === 2 && isVerifying(state.value) && !form.secret && !running.busy,
  )
  let timer: ReturnType<typeof setInterval> | undefined
  const rest = () => clearInterval(timer)
  function wait() {
    rest()
    if (isWaiting.value) timer = setInterval(refresh, pause)
  }
  watch(isWaiting, wait)
  onScopeDispose(rest)

  // ---- Coming and going ----

  function forgetSecrets() {
    form.secret = ''
    callback.value = undefined
  }

  function goBack() {
    forgetSecrets()
    running.error = ''
    step.value = step.value === 2 ? 1 : 0
    if (step.value === 1) void loadCallback()
  }

  // The other app is where all of it is found and entered: what isn't secret stays as it was typed.
  onPageHide(() => {
    rest()
    forgetSecrets()
  })
  onPageShow(() => {
    wait()
    if (step.value === 1 && !callback.value) void loadCallback()
  })

  const isChanged = computed(() => {
    const { name = '', description = '' } = connection.value ?? {}
    return form.name !== name || form.description !== description || form.corpId !== ''
  })

  return reactive({
    connection,
    state,
    step,
    form,
    callback,
    accounts,
    chosen,
    isChanged,
    busy: computed(() => running.busy),
    looking: computed(() => looking.busy),
    /** The server is about to take the account over. */
    waiting: isWaiting,
    error: computed(() => running.error),
    load,
    look,
    refresh,
    saveCompany,
    loadCallback,
    openAccounts,
    loadAccounts,
    choose: (openKfid = '') => void (chosen.value = openKfid),
    saveAccount,
    goBack,
  })
}

export type Setup = ReturnType<typeof useSetup>
