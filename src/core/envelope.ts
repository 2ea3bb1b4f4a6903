import { localizeServerMessage } from '@/i18n/errors'
import { translate } from '@/i18n/translate'
import type { HttpReply } from '@/platform/http'
import { showToast } from '@/platform/prompts'
import { isRecord, recordOf } from './records'
import { RequestError } from './requestError'
import { refuseToken } from './sessionEnd'
import { renewToken } from './tokenRenewal'

export interface ReplyOptions {
  method?: string
  /**
   * The address answers a write with the payload alone, without the envelope. Whether it was done the caller has to
   * read from the payload, in `check` or afterwards.
   */
  bareAnswer?: boolean
  /** Answer with the whole body in place of its `data`. */
  returnFullResponse?: boolean
  /** Looks at the answer before a success is told. What it throws is the request's failure, as a text or its key. */
  check?: (answer: unknown) => void
  /** Tell the success in a toast, in the server's words, else as "Done". */
  showMsg?: boolean
}

function serverMessage(body: unknown): string {
  const { msg, message } = recordOf(body)
  return [msg, message].find((text): text is string => typeof text === 'string' && text !== '') ?? ''
}

/** The `code` in the body of the server's JSON replies, which comes as digit text as well. */
const isSuccess = (code: unknown) => [0, 200, '0', '200'].includes(code as string | number)

/**
 * The payload of a reply's body. Fails with the server's message, which is not yet in the user's language. `enveloped`
 * replies are nothing without their envelope: a proxy in between may have written them, or a refusal was cut in half.
 */
function unwrapEnvelope(body: unknown, { full = false, enveloped = false } = {}): unknown {
  if (body == null) throw new Error('mobile.emptyResponse')
  const isEnvelope = isRecord(body) && 'code' in body
  if (isEnvelope ? !isSuccess(body.code) : enveloped)
    throw new Error(serverMessage(body) || 'mobile.requestFailed')
  return isEnvelope && !full && 'data' in body ? body.data : body
}

export const isRead = (method = 'GET') => method.toUpperCase() === 'GET'

/** Turns a reply into its payload or a failure. `token` is the one that was held when the request began. */
export function handleResponse(reply: HttpReply, options: ReplyOptions, token: string): unknown {
  const { status, headers, body } = reply
  const fail = (message: string, isUnconfirmed?: boolean) =>
    new RequestError(message, { requestDispatched: true, isUnconfirmed, statusCode: status, data: body })

  if (status === 401) {
    refuseToken(token)
    throw fail(translate('mobile.sessionExpired'))
  }
  if (status < 200 || status > 299) {
    throw fail(localizeServerMessage(serverMessage(body) || 'mobile.requestFailed'))
  }

  renewToken(headers, token)
  const isWrite = !isRead(options.method)
  // No write is answered in plain words.
  const isStrange = isWebPage(reply) || (isWrite && typeof body === 'string')
  let answer: unknown
  try {
    answer = unwrapEnvelope(isStrange ? undefined : body, {
      full: options.returnFullResponse,
      enveloped: isWrite && !options.bareAnswer,
    })
    options.check?.(answer)
  } catch (error) {
    if (error instanceof RequestError) throw error
    throw fail(localizeServerMessage((error as Error).message), !isPlainRefusal(body))
  }
  if (options.showMsg) showToast(localizeServerMessage(serverMessage(body) || 'mobile.success'))
  return answer
}

/** The envelope names a reason, in whatever form. Without one nobody knows what the server did. */
const isPlainRefusal = (body: unknown) =>
  isRecord(body) &&
  ['number', 'string'].includes(typeof body.code) &&
  body.code !== '' &&
  !isSuccess(body.code)

/** Something between the app and its server answered in its place: a proxy, or the sign-in page of a hotel's network. */
function isWebPage({ headers, body }: HttpReply): boolean {
  if (typeof body !== 'string') return false
  const declared = /^text\/html/i.test(headers.get('content-type') ?? '')
  return declared ? /^\s*</.test(body) : /^\s*<(!doctype\s+html|html)\b/i.test(body)
}
