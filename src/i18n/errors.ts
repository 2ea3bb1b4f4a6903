import { recordOf } from '@/core/records'
import { commonText } from './firstTexts'
import { errorPhraseAliases, requestErrors, type RequestKind } from './tables/errors'
import {
  fillPlaceholders,
  inCurrentLocale,
  type TextParameters,
  type TextTable,
  type TextTriple,
  translate,
} from './translate'

/** The texts by their keys, such as "errors.request.conflict". */
const errorTexts = new Map<string, TextTriple>()

export function registerErrorTexts(section: string, table: TextTable): void {
  for (const [name, triple] of Object.entries(table)) errorTexts.set(`errors.${section}.${name}`, triple)
}
registerErrorTexts('request', requestErrors)

/** Maps messages of servers to kinds of failures. The app's own texts are included, because servers send them, too. */
const requestKinds = new Map<string, RequestKind>(
  (Object.entries(requestErrors) as [RequestKind, TextTriple][]).flatMap(([kind, triple]) =>
    [...triple.map(normalizePhrase), ...(errorPhraseAliases[kind] ?? [])].map(
      (phrase): [string, RequestKind] => [phrase, kind],
    ),
  ),
)

function normalizePhrase(text: string): string {
  return text
    .trim()
    .replace(/[。.!！]+$/, '')
    .toLowerCase()
}

/** For a key that begins with "errors.": its text in the current language. */
export function translateErrorKey(key: string, parameters: TextParameters = {}): string {
  const text = inCurrentLocale(errorTexts.get(key))
  if (text === undefined) return commonText('requestFailed')
  const given = Object.entries(parameters).filter(([, value]) => value !== null)
  return fillPlaceholders(text, Object.fromEntries(given))
}

const abortedCall = /(?:^|:\s*)rpc error:\s*code\s*=\s*Aborted\s+desc\s*=\s*(.+)$/
const quoteRefusal =
  /^(?:引用目标或渠道不可用|无权以该发送主体引用回复|引用回复操作编号无效|引用回复作用域无效)[。.]?$/
const stateChanged = /^当前状态已变化，请刷新后重试[。.]?$/

/**
 * In characters. Longer messages are cut: servers sometimes send a whole web page or stack trace, which doesn't help
 * the user and can freeze the phone.
 */
const longestMessage = 500
const shorten = (text: string) => (text.length > longestMessage ? `${text.slice(0, longestMessage)}…` : text)

/** The text to show for a message from the server or the browser. An unknown message is shown as it is. */
export function localizeServerMessage(sent: string): string {
  const message = shorten(sent)
  const reason = (abortedCall.exec(message)?.[1] ?? message).trim()
  if (quoteRefusal.test(reason)) return commonText('chatQuoteUnavailable')
  if (stateChanged.test(reason)) return translateErrorKey('errors.request.conflict')
  const kind = requestKinds.get(normalizePhrase(reason))
  return kind ? translateErrorKey(`errors.request.${kind}`) : translate(message)
}

const htmlPage = /<(?:!doctype|html|body|head)\b/i

/** The text to show for a failed request to a service beside the main server, such as the knowledge platform. */
export function describeError(error: unknown, defaultKey = 'errors.request.failed'): string {
  const failure = recordOf(error)
  const response = recordOf(failure.response)
  const data = recordOf(failure.data)

  if (failure.name === 'AbortError') return translateErrorKey('errors.request.cancelled')
  const status = Number(failure.statusCode || response.status || failure.status)
  if (status === 401) return translateErrorKey('errors.request.unauthorized')
  if (status === 403) return translateErrorKey('errors.request.forbidden')

  const message = shorten(
    String(data.msg || data.message || failure.message || (typeof error === 'string' ? error : '')),
  )
  return message && !htmlPage.test(message) ? localizeServerMessage(message) : translateErrorKey(defaultKey)
}
