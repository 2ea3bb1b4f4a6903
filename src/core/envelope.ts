import { localizeServerMessage } from '@/i18n/errors'
import { commonText } from '@/i18n/firstTexts'
import type { HttpReply } from '@/platform/http'
import { showToast } from '@/platform/prompts'
import { isRecord, recordOf, type UnknownRecord } from './records'
import { RequestError } from './requestError'
import { refuseToken } from './sessionEnd'
import { renewToken } from './tokenRenewal'

export interface ReplyOptions {
  method?: string
  /** Return the whole body, not only its `data`. */
  returnFullResponse?: boolean
  /**
   * Called with the answer before the success toast. To make the request fail, it throws an error with the text to show
   * or the key of this text.
   */
  check?: (answer: unknown) => void
  /** Show a toast on success, with the server's message or, if there is none, "Done". */
  showMsg?: boolean
}

function serverMessage(body: unknown): string {
  const { msg, message } = recordOf(body)
  return [msg, message].find((text): text is string => typeof text === 'string' && text !== '') ?? ''
}

/** Most bodies are envelopes: objects with `code`, `msg` and `data`. Some servers answer with the payload alone. */
const isEnvelope = (body: unknown): body is UnknownRecord => isRecord(body) && 'code' in body

/** Servers send `code` as a number or as text. 0, 200 and an empty `code` mean success. */
const isRefusal = (body: unknown) =>
  isEnvelope(body) ? ![0, 200].includes(Number(body.code)) : recordOf(body).success === false

/** Returns the payload of a reply's body, or throws the server's message, not yet translated. */
function unwrapEnvelope(body: unknown, full = false): unknown {
  if (body == null) throw new Error('mobile.emptyResponse')
  if (isRefusal(body)) throw new Error(serverMessage(body) || 'mobile.requestFailed')
  return isEnvelope(body) && !full && 'data' in body ? body.data : body
}

export const isRead = (method = 'GET') => method.toUpperCase() === 'GET'

/** Returns the payload of a reply, or throws a `RequestError`. `token` is the token that the request was sent with. */
export function handleResponse(reply: HttpReply, options: ReplyOptions, token: string): unknown {
  const { status, headers, body } = reply
  const fail = (message: string, isUnconfirmed?: boolean) =>
    new RequestError(message, { requestDispatched: true, isUnconfirmed, statusCode: status, data: body })

  if (status === 401) {
    refuseToken(token)
    throw fail(commonText('sessionExpired'))
  }
  if (status < 200 || status > 299) {
    throw fail(localizeServerMessage(serverMessage(body) || 'mobile.requestFailed'))
  }

  renewToken(headers, token)
  const isWrite = !isRead(options.method)
  // The server never answers a write with plain text: such a reply comes from a proxy or was cut off.
  const isStrange = isWebPage(reply) || (isWrite && typeof body === 'string')
  let answer: unknown
  try {
    answer = unwrapEnvelope(isStrange ? undefined : body, options.returnFullResponse)
    options.check?.(answer)
  } catch (error) {
    if (error instanceof RequestError) throw error
    throw fail(localizeServerMessage((error as Error).message), !isRefusal(body))
  }
  if (options.showMsg) showToast(localizeServerMessage(serverMessage(body) || 'mobile.success'))
  return answer
}

/** Whether the reply is a web page. Then it doesn't come from the server, but for example from a hotel's network. */
function isWebPage({ headers, body }: HttpReply): boolean {
  if (typeof body !== 'string') return false
  const declared = /^text\/html/i.test(headers.get('content-type') ?? '')
  return declared ? /^\s*</.test(body) : /^\s*<(!doctype\s+html|html)\b/i.test(body)
}
