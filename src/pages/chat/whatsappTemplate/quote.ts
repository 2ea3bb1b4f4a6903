import { recordOf } from '@/core/records'
import { serverNow } from '@/core/serverClock'
import './texts'

/** What sending a template costs, and whether it can be sent. */
interface TemplateQuote {
  canSend: boolean
  /** Sent along with the message, so that the server knows which price was agreed. */
  requestId: string
  /** A timestamp in milliseconds; undefined if the price doesn't expire. */
  expiresAt: number | undefined
  region: string
  category: string
  availablePoints: string
  estimatedPoints: string
  denyMessage: string
  /** True if the message can't be sent because the tenant has too few points. */
  lacksPoints: boolean
}

const text = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
const points = (value: string) => Number(value.replaceAll(',', ''))

const lackWords = /point|balance|insufficient|积分|餘額|余额|不足/i

/** Fails if the answer is about another template, or has expired already. */
export function readQuote(
  answer: unknown,
  template: { templateCode: string; language: string; requestId: string },
): TemplateQuote {
  const quote = recordOf(answer)
  const expiresAt = quote.expiresAt ? Date.parse(text(quote.expiresAt)) : undefined
  const isOther = quote.templateCode !== template.templateCode || quote.language !== template.language
  if (typeof quote.canSend !== 'boolean' || isOther || Number.isNaN(expiresAt))
    throw new Error('mobile.chatTemplateQuote')
  if (expiresAt !== undefined && expiresAt <= serverNow()) throw new Error('mobile.chatTemplateExpired')
  const [availablePoints, estimatedPoints] = [text(quote.availablePoints), text(quote.estimatedPoints)]
  const denyMessage = text(quote.denyMessage)
  const country = text(quote.countryCode)
  const categories: Record<string, string> = {
    MARKETING: 'mobile.chatTemplateMarketing',
    AUTHENTICATION: 'mobile.chatTemplateAuthentication',
  }
  return {
    canSend: quote.canSend,
    requestId: text(quote.requestId) || template.requestId,
    expiresAt,
    region: [text(quote.countryRegion) || '—', country && `(${country})`].filter(Boolean).join(' '),
    category: categories[text(quote.templateCategory)] ?? 'mobile.chatTemplateTransaction',
    availablePoints,
    estimatedPoints,
    denyMessage,
    lacksPoints:
      !quote.canSend &&
      (points(estimatedPoints) > points(availablePoints) ||
        lackWords.test(`${text(quote.denyCode)} ${denyMessage}`)),
  }
}
