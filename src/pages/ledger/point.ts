import { firstText, type UnknownRecord } from '@/core/records'
import { commonText } from '@/i18n/firstTexts'
import { formatNumber } from '@/i18n/numbers'
import type { Fact } from './bill'
import { ledgerOperatorLabel, ledgerTitleLabel } from './labels'
import { ledgerText } from './texts'

/** A number, or a text as the server sent it; empty if it sent none. */
type Points = number | string

/** A transaction that changed the tenant's points. */
export interface PointTransaction {
  /** Unique within the list. */
  id: string
  /** Empty for old transactions. */
  transactionId: string
  /** The reason for the transaction: a code or a Chinese phrase. `ledgerTitleLabel` translates it. */
  type: string
  time: string
  isIncome: boolean
  /** The person who caused the transaction, or a phrase for "automatic", which `ledgerOperatorLabel` translates. */
  operator: string
  extPayload: unknown
  change: Points
  /** The change that was really booked. It may differ from `change`, and is empty if the server sent none. */
  actual: Points
  balance: Points
}

const readPoints = (value: unknown): Points => (typeof value === 'number' ? value : firstText(value))

/** `place` is the transaction's position in the list. It becomes the `id` if the transaction has none. */
export function readPointTransaction(raw: UnknownRecord, place: string): PointTransaction {
  const transactionId = firstText(raw.transactionId)
  return {
    id: transactionId || place,
    transactionId,
    type: firstText(raw.transactionType, raw.transactionTypeCode),
    time: firstText(raw.transactionTime),
    isIncome: ['INCOME', '收入', 'Income'].includes(String(raw.incomeExpenseType)),
    operator: firstText(raw.operatorDisplay),
    extPayload: raw.extPayload,
    change: readPoints(raw.changeValue),
    actual: readPoints(raw.actualChangeValue),
    balance: readPoints(raw.balance),
  }
}

/** Formats a number in the user's language, with a real minus sign, which is as wide as a plus. */
export const pointsText = (points: Points): string =>
  typeof points === 'number' ? formatNumber(points, 2).replace('-', '−') : points || '—'

export const changeText = (points: Points): string =>
  (typeof points === 'number' && points > 0 ? '+' : '') + pointsText(points)

export const pointFacts = (transaction: PointTransaction): Fact[] => {
  const { transactionId, type, operator, extPayload, change, actual, balance, time } = transaction
  return [
    [ledgerText('transaction'), transactionId],
    [ledgerText('type'), ledgerTitleLabel(type)],
    [ledgerText('operator'), ledgerOperatorLabel(operator, extPayload)],
    [ledgerText('change'), changeText(change)],
    [ledgerText('actual'), changeText(actual === '' ? change : actual)],
    [ledgerText('balance'), pointsText(balance)],
    [commonText('createdAt'), time],
  ]
}
