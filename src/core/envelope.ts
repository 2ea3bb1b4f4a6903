import { localizeServerMessage } from '@/i18n/errors'
import { translate } from '@/i18n/translate'
import type { HttpReply } from '@/platform/http'
import { showToast } from '@/platform/prompts'
import { isRecord } from './records'
import { RequestError } from './requestError'
import { sessionStore } from './session'
import { expireSession } from './sessionEnd'
import { renewToken } from './tokenRenewal'

/** The body of the server's JSON replies: `code` 0 or 200 is success, also as digit text. */
export interface ResponseEnvelope {
  code: unknown
  msg?: unknown
  message?: unknown
  data?: unknown
}

export interface ReplyOptions {
  /** Answer with the whole body in place of its `data`. */
  returnFullResponse?: boolean
  /** Answer with the server's message in place of the payload. */
  returnMsg?: boolean
  /** Tell the success in a toast: `successMessage`, else the server's words, else "Done". */
  showMsg?: boolean
  successMessage?: string
}

function serverMessage(body: unknown): string {
  const { msg, message } = isRecord(body) ? body : {}
  return [msg, message].find((text): text is string => typeof text === 'string' && text !== '') ?? ''
}

/** The payload of a reply's body. Fails with the server's message, which is not yet in the user's language. */
export function unwrapEnvelope(body: unknown, full = false): unknown {
  if (body == null) throw new Error('mobile.emptyResponse')
  if (!isRecord(body) || !('code' in body)) return body
  if (![0, 200].includes(Number(body.code))) throw new Error(serverMessage(body) || 'mobile.requestFailed')
  return !full && 'data' in body ? body.data : body
}

/** Turns a reply into its payload or a failure. `token` is the one that was held when the request began. */
export function handleResponse(reply: HttpReply, options: ReplyOptions, token: string): unknown {
  const { status, headers, body } = reply
  const fail = (message: string, isUnconfirmed?: boolean) =>
    new RequestError(message, { requestDispatched: true, isUnconfirmed, statusCode: status, data: body })

  if (status === 401) {
    // A late refusal of an older session says nothing about the current one.
    if (sessionStore.token === token) expireSession()
    throw fail(translate('mobile.sessionExpired'))
  }
  if (status < 200 || status > 299) {
    throw fail(localizeServerMessage(serverMessage(body) || 'mobile.requestFailed'))
  }

  renewToken(headers, token)
  let payload: unknown
  try {
    payload = unwrapEnvelope(isWebPage(reply) ? undefined : body, options.returnFullResponse)
  } catch (error) {
    // Only an envelope refuses plainly here.
    throw fail(localizeServerMessage((error as Error).message), !(isRecord(body) && body.code))
  }
  if (options.showMsg) {
    showToast(localizeServerMessage(options.successMessage || serverMessage(body) || 'mobile.success'))
  }
  return options.returnMsg ? serverMessage(body) : payload
}

/** Something between the app and its server answered in its place: a proxy, or the sign-in page of a hotel's network. */
function isWebPage({ headers, body }: HttpReply): boolean {
  if (typeof body !== 'string') return false
  const declared = /^text\/html/i.test(headers.get('content-type') ?? '')
  return declared ? /^\s*</.test(body) : /^\s*<(!doctype\s+html|html)\b/i.test(body)
}
