import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { nativeKfApi } from '@/api/nativeKf'
import { forgetSeenErrors } from '@/core/forgetSeenErrors'
import { useTask } from '@/core/useTask'
import { type NativeKfCallbackConfig, parseNativeCallbackConfig } from '@/domain/channels/native'
import { onPageHide, onPageShow, useVisible } from '@/platform/pages'
import { isVerifying, nextStep } from './rules'
import { useAccounts } from './useAccounts'
import { useCompany } from './useCompany'
import { useConnection } from './useConnection'

/** Milliseconds between two checks whether the server has verified the account. */
const pause = 4000

/**
 * Connects an account of WeChat's customer service, or repairs the connection. Each step saves its data, so that the
 * user can leave and continue later. `onConnected` is called once the server has connected the account.
 */
export function useSetup(channelId: string, onConnected: () => void) {
  const link = useConnection()
  const { connection, form, state, running } = link
  const step = ref<0 | 1 | 2>(0)

  const sendCompany = useCompany(link)
  const saveCompany = () =>
    running.run(async () => {
      await sendCompany()
      step.value = 1
      await readCallback()
    })

  /** The values that the user has to enter in WeChat's console. */
  const callback = shallowRef<NativeKfCallbackConfig>()
  async function readCallback() {
    if (!connection.value) return
    const answer = await nativeKfApi.getCallbackConfig(connection.value.channelId)
    link.assertSameUser()
    callback.value = parseNativeCallbackConfig(answer)
  }
  const loadCallback = () => running.run(readCallback)

  const { accounts, chosen, ...accountSteps } = useAccounts(link)
  const openAccounts = () =>
    running.run(async () => {
      callback.value = undefined
      step.value = 2
      await accountSteps.readAccounts()
    })
  const loadAccounts = () => running.run(accountSteps.saveSecret)
  const saveAccount = () =>
    running.run(async () => {
      await accountSteps.saveAccount()
      finish()
    })
  function finish() {
    if (state.value === 'ACTIVE' && !form.secret) onConnected()
  }

  const load = () =>
    running.run(async () => {
      const id = connection.value?.channelId ?? channelId
      if (!id) return
      if (!/^[1-9]\d*$/.test(id)) throw new Error('mobile.emptyResponse')
      forgetSecrets()
      const current = await link.read({ channelId: id })
      form.name = current.name
      form.description = current.description
      step.value = nextStep(current)
      if (step.value === 1) await readCallback()
      if (step.value === 2) await accountSteps.readAccounts()
    })
  void load()

  const looking = useTask(
    (signal, id: string) => nativeKfApi.getConnection(id, { signal }) as Promise<object>,
  )
  /** Reads the connection again. The answer is ignored if a newer one has arrived meanwhile. */
  async function look() {
    const before = connection.value
    if (!before || running.busy || looking.busy) return
    try {
      const answer = await looking.run(before.channelId)
      if (!answer || running.busy) return
      if (connection.value === before) link.accept(answer, before.channelId)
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
  const isVisible = useVisible()
  let timer: ReturnType<typeof setInterval> | undefined
  const rest = () => clearInterval(timer)
  function wait() {
    rest()
    if (isWaiting.value && isVisible()) timer = setInterval(refresh, pause)
  }
  watch(isWaiting, wait)
  onScopeDispose(rest)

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

  // During the setup, the user often switches to another app. Forget the secrets meanwhile, but keep everything else
  // that the user has typed.
  onPageHide(() => {
    rest()
    forgetSecrets()
  })
  onPageShow(() => {
    wait()
    if (channelId && !connection.value) void load()
    else if (step.value === 1 && !callback.value) void loadCallback()
    // The user may have added an account in WeChat's console. Ignore a failure: the old list stays.
    else if (step.value === 2 && !isWaiting.value) accountSteps.updateAccounts().catch(() => undefined)
  })

  /**
   * Takes over the connection that the page has read. Does nothing while the server verifies the account: `refresh` then
   * reads the connection itself, and ends the setup once the account is connected.
   */
  function follow(newest: object) {
    if (connection.value && !isWaiting.value) link.accept(newest, channelId)
  }

  const isChanged = computed(() => {
    const { name = '', description = '' } = connection.value ?? {}
    return form.name !== name || form.description !== description || form.corpId !== ''
  })
  // The reason why changes couldn't be saved stays as long as they are unsaved.
  forgetSeenErrors(() => {
    if (!isChanged.value) running.error = ''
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
    /** Whether the user has to wait until the server has verified the account. */
    waiting: isWaiting,
    error: computed(() => running.error),
    load,
    look,
    refresh,
    follow,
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
