import { emailApi } from '@/api/email'
import { type CodeType, smsApi } from '@/api/sms'
import { useVerificationCode } from '@/components/forms/useVerificationCode'
import { errorText } from '@/core/answers'
import { firstText, isRecord } from '@/core/records'
import type { CodeTarget } from './profile'
import './texts'

interface ProofOptions {
  type: () => CodeType
  /** Throws an error if the address or number is invalid. */
  target: () => CodeTarget
  /** The change that needs the code. If the code can't be sent, `error` is set to the reason. */
  change: { readonly busy: boolean; error: string }
}

export type Proof = ReturnType<typeof useProof>

/** Requests the verification code for a change of the account. The user is signed in, so no captcha is needed. */
export function useProof({ type, target, change }: ProofOptions) {
  const code = useVerificationCode()

  async function send() {
    if (change.busy || code.sending || code.countdown) return
    change.error = ''
    try {
      const to = target()
      await code.send(async (signal) => {
        const options = { signal, check: readCodeId }
        const answer =
          'email' in to
            ? await emailApi.send({ ...to, type: type() }, options)
            : await smsApi.send({ ...to, type: type() }, options)
        return { codeId: readCodeId(answer) }
      })
    } catch (failure) {
      change.error = errorText(failure)
    }
  }

  /**
   * Returns the code to send with the change. Throws an error if the target is invalid, or if the user hasn't requested
   * or entered a code.
   */
  function take() {
    target()
    const text = code.text.trim()
    if (!code.id || !/^\d{4,8}$/.test(text)) throw new Error('mobile.profile.codeRequired')
    return { code: text, codeId: code.id }
  }

  return { code, send, take }
}

function readCodeId(answer: unknown): string {
  const id = isRecord(answer) ? firstText(answer.codeId) : ''
  if (!id) throw new Error('mobile.emptyResponse')
  return id
}
