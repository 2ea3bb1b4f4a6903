import { reactive, ref, watch } from 'vue'
import { userApi } from '@/api/user'
import { useVerificationCode } from '@/components/forms/useVerificationCode'
import { isEmailAddress } from '@/core/accountRules'
import { errorText } from '@/core/answers'
import { type EmailTarget, type PhoneTarget, sendAccountVerificationCode } from '@/core/captcha/codes'
import { sessionStore } from '@/core/session'
import { useWrite } from '@/core/useWrite'
import { findPasswordProblem } from './newPassword'

type ResetMethod = 'phone' | 'email'

interface PasswordReset {
  /** The account that the user typed on the login page. */
  account: string
  complete: (account: string) => void
  close: () => void
}

const emptyForm = { identity: '', region: '+86', password: '', confirmation: '' }

export function usePasswordReset({ account, complete, close }: PasswordReset) {
  const method = ref<ResetMethod>('phone')
  const form = reactive({ ...emptyForm, identity: /^\d+$/.test(account) ? account : '' })
  const shown = reactive({ password: false, confirmation: false })
  const code = useVerificationCode()
  /** The error to show, as a text or its key; empty if there is none. */
  const error = ref('')

  watch(() => [form.identity, form.region], code.forget, { flush: 'sync' })
  // The user has signed in or out in another tab: close the form.
  watch(() => sessionStore.authRevision, close, { flush: 'sync' })

  const target = (): EmailTarget | PhoneTarget => {
    const identity = form.identity.trim()
    return method.value === 'email'
      ? { email: identity }
      : { phone: identity, regionCode: form.region.trim() }
  }

  function choose(wanted: ResetMethod) {
    if (wanted === method.value || submitting.busy || code.sending) return
    method.value = wanted
    Object.assign(form, emptyForm)
    Object.assign(shown, { password: false, confirmation: false })
    code.reset()
    error.value = ''
  }

  async function sendCode(): Promise<void> {
    if (submitting.busy || code.sending || code.countdown) return
    error.value = ''
    try {
      await code.send((signal) => sendAccountVerificationCode(target(), 'reset_pwd', signal))
    } catch (failure) {
      error.value = errorText(failure)
    }
  }

  function findProblem(): string {
    if (method.value === 'email' && !isEmailAddress(form.identity)) return 'mobile.accessEmailInvalid'
    const problem = findPasswordProblem(form.password, form.confirmation)
    return problem || (/^\d{6}$/.test(code.text) && code.id ? '' : 'mobile.required')
  }

  const submitting = useWrite(
    async () => {
      const proof = { password: form.password, code: code.text, codeId: code.id }
      const to = target()
      if ('email' in to) await userApi.forgetWithEmail({ ...to, ...proof })
      else await userApi.forgetWithSms({ ...to, ...proof })
      return true
    },
    // If the user closes the sheet while it is sending, don't report a failure.
    { within: 'page', lateFailure: 'drop', takesCode: true },
  )

  async function submit(): Promise<void> {
    if (submitting.busy || code.sending) return
    error.value = findProblem()
    if (error.value) return
    if (await submitting.run()) complete(form.identity.trim())
    else error.value = submitting.error
  }

  return { method, form, shown, code, error, submitting, choose, sendCode, submit }
}
