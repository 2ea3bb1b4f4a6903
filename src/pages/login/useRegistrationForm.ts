import { computed, reactive, ref, toRef, watch } from 'vue'
import { authApi } from '@/api/auth'
import { useVerificationCode } from '@/components/forms/useVerificationCode'
import { isEmailAddress, isPhoneNumber, normalizeRegion } from '@/core/accountRules'
import { errorText } from '@/core/answers'
import { type EmailTarget, type PhoneTarget, sendAccountVerificationCode } from '@/core/captcha/codes'
import { isRecord, isUuid } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useWrite } from '@/core/useWrite'
import { findPasswordProblem } from './newPassword'

type RegistrationMode = 'email' | 'phone'

/** How long the server accepts a verification code, in milliseconds. */
const codeLife = 300_000

/**
 * After the registration, calls `registered` with the new account and its dialling code, which is empty for an e-mail
 * address.
 */
export function useRegistrationForm(registered: (account: string, region: string) => void) {
  const mode = ref<RegistrationMode>('email')
  const identity = ref('')
  const region = ref('+86')
  const password = ref('')
  const confirm = ref('')
  const visible = ref(false)
  const confirmVisible = ref(false)
  const agreed = ref(false)
  /** The error to show, as a text or its key; empty if there is none. */
  const error = ref('')
  const proof = useVerificationCode()
  let codeDeadline = 0
  let active = true

  const account = computed(() => identity.value.trim())
  const dialling = computed(() => (mode.value === 'phone' ? normalizeRegion(region.value) : ''))

  const target = (): EmailTarget | PhoneTarget =>
    mode.value === 'email' ? { email: account.value } : { phone: account.value, regionCode: dialling.value }

  const registering = useWrite(
    async () => {
      const to = target()
      const secrets = { password: password.value, code: proof.text, codeId: proof.id }
      const reply =
        'email' in to
          ? await authApi.signinWithEmail({ ...to, ...secrets })
          : await authApi.signinWithSms({ ...to, ...secrets })
      if (!isConfirmed(reply)) throw new Error('mobile.registrationUnconfirmed')
      return true
    },
    { within: 'page', lateFailure: 'drop', unconfirmedText: 'mobile.registrationUnconfirmed' },
  )

  const mayAct = () => active && !sessionStore.token && !registering.busy && !proof.sending

  watch(
    [mode, identity, region],
    () => {
      proof.reset()
      error.value = ''
    },
    { flush: 'sync' },
  )
  // If the server changes or a user signs in or out, clear the password and the code, so that they aren't sent to the
  // wrong server or for the wrong user.
  watch(
    () => [sessionStore.authRevision, sessionStore.apiBase, sessionStore.productCode, sessionStore.token],
    clearSensitive,
    { flush: 'sync' },
  )

  /** Clears password and code, and ignores the answer to a request that was sent with them. */
  function clearSensitive(): void {
    registering.drop()
    proof.reset()
    password.value = ''
    confirm.value = ''
    visible.value = false
    confirmVisible.value = false
    error.value = ''
  }

  function activate(): void {
    active = true
  }

  function deactivate(): void {
    active = false
    clearSensitive()
  }

  function setMode(wanted: RegistrationMode): void {
    if (wanted === mode.value || registering.busy || proof.sending) return
    mode.value = wanted
    identity.value = ''
    clearSensitive()
  }

  function findTargetProblem(): string {
    if (mode.value === 'email') return isEmailAddress(account.value) ? '' : 'mobile.accessEmailInvalid'
    return isPhoneNumber(account.value) && dialling.value ? '' : 'mobile.registrationPhoneInvalid'
  }

  async function sendCode(): Promise<void> {
    if (!mayAct() || proof.countdown) return
    error.value = findTargetProblem()
    if (error.value) return
    proof.reset()
    try {
      await proof.send(async (signal) => {
        const sent = await sendAccountVerificationCode(target(), 'register', signal)
        if (!isUuid(sent.codeId)) throw new Error('mobile.captchaFailed')
        codeDeadline = Date.now() + codeLife
        return sent
      })
    } catch (failure) {
      error.value = errorText(failure)
    }
  }

  function findProblem(): string {
    const problem = findTargetProblem() || findPasswordProblem(password.value, confirm.value)
    if (problem) return problem
    if (!agreed.value) return 'mobile.loginAgreementRequired'
    if (!/^\d{6}$/.test(proof.text) || !proof.id) return 'mobile.required'
    return Date.now() < codeDeadline ? '' : 'mobile.registrationCodeExpired'
  }

  async function submit(): Promise<void> {
    if (!mayAct()) return
    const problem = findProblem()
    if (problem === 'mobile.registrationCodeExpired') proof.reset()
    error.value = problem
    if (problem) return
    if (await registering.run()) {
      clearSensitive()
      registered(account.value, dialling.value)
    } else if (registering.error) {
      // The server may have used up the code, so the user needs a new one.
      proof.reset()
      error.value = registering.error
    }
  }

  return reactive({
    mode,
    identity,
    region,
    password,
    confirm,
    code: toRef(proof, 'text'),
    visible,
    confirmVisible,
    agreed,
    error,
    get busy() {
      return registering.busy
    },
    get sendingCode() {
      return proof.sending
    },
    get countdown() {
      return proof.countdown
    },
    setMode,
    sendCode,
    submit,
    activate,
    deactivate,
  })
}

/**
 * Whether the answer proves that the account was created: it must contain a session. The app doesn't use this session.
 */
const isConfirmed = (data: unknown): boolean =>
  isRecord(data) && typeof data.token === 'string' && data.token.trim() !== '' && isRecord(data.manager)
