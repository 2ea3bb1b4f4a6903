import { customerApi } from '@/api/customers'
import type { PageAnswer, PageRequest } from '@/components/usePagedList'
import { toListPage } from '@/core/answers'
import { matchesSearch } from '@/core/matchesSearch'
import { firstGiven, firstText, type UnknownRecord } from '@/core/records'
import { readMoment } from '@/domain/calendar/dateTime'
import { formatListTime } from '@/domain/conversations/item'
import { getMessagePreview } from '@/domain/conversations/preview'
import { originLabel } from '@/domain/customers/origin'
import { formatMoney } from '@/i18n/numbers'
import { translate } from '@/i18n/translate'

export type RecordKind = 'messages' | 'deals'

/** A message from a chat with the customer, or a deal. */
interface PastRecord {
  /**
   * Empty for deals without an id. The order number can't be used as the id: an order with two products is listed as
   * two deals.
   */
  id: string
  /** The sender's name, or the order number; empty if unknown. */
  name: string
  /** The kind of channel, such as "whatsapp". */
  origin: string
  /** A timestamp in milliseconds; 0 if there is none. */
  time: number
  /** The text to show, or its key. */
  text: string
  amount: string
  /** 0 if there is none. */
  conversationId: number
}

export function readRecord(raw: UnknownRecord): PastRecord {
  const { senderName, orderNo, orderNumber, currency } = raw
  const content = raw.content || raw.productName || raw.goodsName || raw.name || raw.status || '—'
  const amount = firstGiven(raw.totalAmount, raw.amount)
  return {
    id: firstText(raw.messageId, raw.id, raw.ID),
    name: firstText(senderName, orderNo, orderNumber),
    origin: firstText(raw.channelType),
    time: Number(readMoment(firstGiven(raw.createdAt, raw.CreatedAt))) || 0,
    text: getMessagePreview({ ...raw, content }),
    amount: amount === undefined ? '' : formatMoney(firstText(currency), String(amount)),
    conversationId: Number(raw.conversationId) || 0,
  }
}

export async function readRecords(
  kind: RecordKind,
  customerId: number,
  { page, query, filter, signal }: PageRequest<string>,
): Promise<PageAnswer<PastRecord>> {
  const answer =
    kind === 'messages'
      ? customerApi.getConversationHistory({ customerId, page, keyword: query, date: filter }, { signal })
      : customerApi.getCustomerOrderHistory({ customerId, page }, { signal })
  const { list, total } = toListPage(await answer)
  return { list: list.map(readRecord), total }
}

/** The texts in a record's row. */
export const describeRecord = ({ name, origin, time, text }: PastRecord) => ({
  title: name || originLabel(origin),
  time: formatListTime(time, true),
  text: translate(text),
})

/**
 * Whether a deal matches the user's search. `day` is a date in the user's time zone, such as "2026-12-03"; empty for
 * all days.
 */
export function isWantedDeal(deal: PastRecord, words: string, day: string): boolean {
  const { title, text } = describeRecord(deal)
  const isSameDay = !day || new Date(deal.time).toDateString() === new Date(`${day}T00:00`).toDateString()
  return isSameDay && matchesSearch(words, `${title}\n${text}`)
}
