import { computed, reactive, ref, watch } from 'vue'
import { authApi } from '@/api/auth'
import { useVerificationCode } from '@/components/forms/useVerificationCode'
import { errorText } from '@/core/answers'
import { sendLoginSmsCode } from '@/core/captcha/codes'
import { isSmsLoginAvailable } from '@/core/captcha/config'
import { normalizeRegion } from '@/core/accountRules'
import { sessionStore } from '@/core/session'
import { signIn } from '@/core/signIn'
import { useWrite } from '@/core/useWrite'
import { findCodeProblem, findLoginProblem, type LoginMethod } from './loginProblem'
import { readRememberedAccount, rememberAccount } from './rememberedAccount'
import { useGuestPage } from './useGuestPage'

interface LoginForm {
  method: LoginMethod
  account: string
  region: string
  password: string
  captcha: string
  remember: boolean
  consent: boolean
}

export function useLogin() {
  const remembered = readRememberedAccount()
  const form = reactive<LoginForm>({
    method: 'password',
    account: remembered,
    region: '+86',
    password: '',
    captcha: '',
    remember: remembered !== '',
    consent: false,
  })
  /** The captcha picture. Signing in by password needs its text while `openCaptcha` is true. */
  const picture = reactive({ captchaId: '', picPath: '', openCaptcha: false })
  const code = useVerificationCode()
  /** The error to show, as a text or its key; empty if there is none. */
  const error = ref('')

  const entries = computed(() => ({
    ...form,
    region: normalizeRegion(form.region),
    smsAvailable: isSmsLoginAvailable(),
    captchaNeeded: picture.openCaptcha,
    code: code.text,
    codeId: code.id,
  }))

  watch(() => [form.account, form.region], code.forget, { flush: 'sync' })

  const { leaving, goHome } = useGuestPage({
    enter: () => {
      form.consent = false
      void loadPicture()
    },
    leave: code.cancel,
  })

  async function loadPicture(): Promise<void> {
    try {
      Object.assign(picture, await authApi.getCaptcha())
    } catch (failure) {
      error.value = errorText(failure)
    }
  }

  async function sendCode(): Promise<void> {
    if (signingIn.busy || code.sending || code.countdown) return
    error.value = findCodeProblem(entries.value)
    if (error.value) return
    const { account, region } = entries.value
    try {
      await code.send((signal) => sendLoginSmsCode({ phone: account, regionCode: region }, signal))
    } catch (failure) {
      error.value = errorText(failure)
      await loadPicture()
    }
  }

  const signingIn = useWrite(
    async () => {
      const entered = { ...entries.value, captchaId: picture.captchaId }
      const regionCode = entered.method === 'sms' ? entered.region : ''
      // If there is a session, the previous try has signed the user in, and only the home page couldn't be opened.
      // With an SMS code, signing in again would fail, because each code works only once.
      if (!sessionStore.token) {
        await signIn({ ...entered, mode: entered.method, regionCode })
        rememberAccount(entered.account.trim(), entered.remember)
      }
      await goHome()
      // Clear the password only after the home page has replaced the form: password managers save what the form
      // contains when it disappears.
      form.password = ''
      return true
    },
    { within: 'page' },
  )

  async function submit(): Promise<void> {
    if (signingIn.busy || code.sending) return
    error.value = sessionStore.token ? '' : findLoginProblem(entries.value)
    if (error.value || (await signingIn.run())) return
    error.value = signingIn.error
    form.captcha = ''
    await loadPicture()
  }

  /** After the user has reset the password, prepares the form for signing in with the new one. */
  function takeAccount(account: string) {
    Object.assign(form, { account, password: '', method: 'password' })
    error.value = ''
  }

  function choose(method: LoginMethod) {
    form.method = method
    error.value = ''
  }

  async function refresh(): Promise<void> {
    if (!sessionStore.token && !signingIn.busy && !code.sending) await loadPicture()
  }

  return {
    form,
    picture,
    code,
    error,
    leaving,
    signingIn,
    sendCode,
    submit,
    choose,
    takeAccount,
    loadPicture,
    refresh,
  }
}
