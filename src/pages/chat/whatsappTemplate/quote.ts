import { recordOf } from '@/core/records'

/** What sending a template costs, and whether it may be sent. */
interface TemplateQuote {
  canSend: boolean
  /** By which the server recognises the message that was paid for. */
  requestId: string
  /** Milliseconds; missing for a price that holds. */
  expiresAt: number | undefined
  region: string
  category: string
  availablePoints: string
  estimatedPoints: string
  denyMessage: string
  /** It is points that are missing, not a right. */
  lacksPoints: boolean
}

const text = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
const points = (value: string) => Number(value.replaceAll(',', ''))

const lackWords = /point|balance|insufficient|积分|餘額|余额|不足/i

/** Fails for an answer that isn't about this template, and for one that has expired on its way. */
export function readQuote(
  answer: unknown,
  template: { templateCode: string; language: string; requestId: string },
): TemplateQuote {
  const quote = recordOf(answer)
  const expiresAt = quote.expiresAt ? Date.parse(text(quote.expiresAt)) : undefined
  const isOther = quote.templateCode !== template.templateCode || quote.language !== template.language
  if (typeof quote.canSend !== 'boolean' || isOther || Number.isNaN(expiresAt))
    throw new Error('mobile.chatTemplateQuote')
  if (expiresAt !== undefined && expiresAt <= Date.now()) throw new Error('mobile.chatTemplateExpired')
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
