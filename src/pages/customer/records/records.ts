import { customerApi } from '@/api/customers'
import type { PageAnswer, PageRequest } from '@/components/usePagedList'
import { toListPage } from '@/core/answers'
import { firstGiven, firstText, type UnknownRecord } from '@/core/records'
import { readMoment } from '@/domain/calendar/dateTime'
import { formatListTime } from '@/domain/conversations/item'
import { getMessagePreview } from '@/domain/conversations/preview'
import { originLabel } from '@/domain/customers/origin'
import { formatMoney } from '@/i18n/numbers'
import { translate } from '@/i18n/translate'

export type RecordKind = 'messages' | 'deals'

/** Something that a customer wrote or bought. */
interface PastRecord {
  /** Deals may have none: an order with two products is two of them. */
  id: string
  /** Who wrote, or the number of the order; empty when nobody knows. */
  name: string
  /** The kind of the channel. */
  origin: string
  /** Milliseconds; 0 for none. */
  time: number
  /** As it is shown, or the key of a text. */
  text: string
  amount: string
  /** 0 for none. */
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

/** How a record stands in its row. */
export const describeRecord = ({ name, origin, time, text }: PastRecord) => ({
  title: name || originLabel(origin),
  time: formatListTime(time, true),
  text: translate(text),
})

/** The server doesn't search deals. `day` is one in the user's own time, as "2026-12-03". */
export function isWantedDeal(deal: PastRecord, words: string, day: string): boolean {
  const { title, text } = describeRecord(deal)
  const isSameDay = !day || new Date(deal.time).toDateString() === new Date(`${day}T00:00`).toDateString()
  return isSameDay && `${title}\n${text}`.toLocaleLowerCase().includes(words.trim().toLocaleLowerCase())
}
