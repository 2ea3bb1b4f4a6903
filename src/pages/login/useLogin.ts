import { computed, reactive, ref, watch } from 'vue'
import { authApi } from '@/api/auth'
import { useVerificationCode } from '@/components/forms/useVerificationCode'
import { normalizeRegion } from '@/core/accountRules'
import { errorText } from '@/core/answers'
import { sendLoginSmsCode } from '@/core/captcha/codes'
import { isSmsLoginAvailable } from '@/core/captcha/config'
import { recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { signIn } from '@/core/signIn'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { onPageShow } from '@/platform/pages'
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

const noPicture = { captchaId: '', picPath: '', openCaptcha: false }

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
  /**
   * The captcha picture. Signing in by password needs its text while `openCaptcha` is true. Fields that an answer lacks
   * keep their values.
   */
  const picture = useLoad(
    async (): Promise<typeof noPicture> => ({
      ...noPicture,
      ...picture.answer,
      ...recordOf(await authApi.getCaptcha()),
    }),
    { within: 'page' },
  )
  // The page is shown again when the phone is back online.
  onPageShow(() => void (picture.error && picture.retry()))
  const code = useVerificationCode()
  /** Why the latest action failed, as a text or its key; empty if there is no reason. */
  const error = ref('')

  const entries = computed(() => ({
    ...form,
    // Some users type spaces between the digits of a phone number, and phones put invisible marks around a copied one.
    account: form.account.replace(/[\s\p{Format}]/gu, ''),
    region: normalizeRegion(form.region),
    smsAvailable: isSmsLoginAvailable(),
    captchaNeeded: picture.answer?.openCaptcha ?? false,
    code: code.text,
    codeId: code.id,
  }))

  watch(() => [form.account, form.region], code.forget, { flush: 'sync' })

  const { leaving, goHome } = useGuestPage({
    enter: () => {
      form.consent = false
      void picture.load()
    },
    leave: code.cancel,
  })

  async function sendCode(): Promise<void> {
    if (signingIn.busy || code.sending || code.countdown) return
    error.value = findCodeProblem(entries.value)
    if (error.value) return
    const { account, region } = entries.value
    try {
      await code.send((signal) => sendLoginSmsCode({ phone: account, regionCode: region }, signal))
    } catch (failure) {
      error.value = errorText(failure)
      await picture.load()
    }
  }

  /**
   * The account of the current session, if there is one. After a reload, this is the remembered account, because each
   * sign-in replaces or removes it.
   */
  let signedInAs = remembered
  /**
   * Whether the previous try has signed the user in, and only the home page couldn't be opened. With an SMS code,
   * signing in again would fail, because each code works only once. But if the account is another one, a colleague has
   * taken over the phone and must not get into this session.
   */
  const isSignedIn = () => sessionStore.token !== '' && entries.value.account === signedInAs

  const signingIn = useWrite(
    async () => {
      const entered = { ...entries.value, captchaId: picture.answer?.captchaId }
      const regionCode = entered.method === 'sms' ? entered.region : ''
      if (!isSignedIn()) {
        await signIn({ ...entered, mode: entered.method, regionCode })
        signedInAs = entered.account
        rememberAccount(entered.account, entered.remember)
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
    error.value = isSignedIn() ? '' : findLoginProblem(entries.value)
    if (error.value || (await signingIn.run())) return
    error.value = signingIn.error
    form.captcha = ''
    await picture.load()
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
    if (!sessionStore.token && !signingIn.busy && !code.sending) await picture.load()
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
    refresh,
  }
}
