import { toListPage } from '@/core/answers'
import { customerApi } from '@/api/customers'
import { firstGiven, firstText, type UnknownRecord } from '@/core/records'
import type { PageRequest } from '@/components/usePagedList'
import { formatListTime } from '@/domain/conversations/item'
import { previewText } from '@/domain/conversations/preview'
import { originLabel } from '@/domain/customers/origin'

export type RecordKind = 'messages' | 'deals'

export async function readRecords(
  kind: RecordKind,
  customerId: number,
  { page, query, filter, signal }: PageRequest<string>,
) {
  const answer =
    kind === 'messages'
      ? customerApi.getConversationHistory({ customerId, page, keyword: query, date: filter }, { signal })
      : customerApi.getCustomerOrderHistory({ customerId, page }, { signal })
  return toListPage(await answer)
}

/** Deals may have none: an order with two products is two of them. */
export const idOfRecord = ({ messageId, id, ID }: UnknownRecord): string => firstText(messageId, id, ID)

/** How a chat or a deal stands in its row. */
export function describeRecord(record: UnknownRecord) {
  const { senderName, orderNo, orderNumber, channelType, currency, status } = record
  const content = record.content || record.productName || record.goodsName || record.name || status || '—'
  const amount = firstGiven(record.totalAmount, record.amount)
  return {
    title: firstText(senderName, orderNo, orderNumber) || originLabel(channelType),
    time: formatListTime(firstGiven(record.createdAt, record.CreatedAt), true),
    text: previewText({ ...record, content }),
    amount: amount === undefined ? '' : `${firstText(currency)} ${String(amount)}`.trim(),
    conversationId: Number(record.conversationId) || 0,
  }
}

/** The server doesn't search deals. `date` is a day in the user's own time. */
export function isWantedDeal(deal: UnknownRecord, words: string, date: string): boolean {
  const { title, text } = describeRecord(deal)
  const created = firstGiven(deal.createdAt, deal.CreatedAt)
  const day = new Date(typeof created === 'number' ? created : firstText(created)).toDateString()
  const isSameDay = !date || day === new Date(`${date}T00:00`).toDateString()
  return isSameDay && `${title}\n${text}`.toLocaleLowerCase().includes(words.trim().toLocaleLowerCase())
}
