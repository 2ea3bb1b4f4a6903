import { firstText, type UnknownRecord } from '@/core/records'
import { formatNumber } from '@/i18n/numbers'
import { translate } from '@/i18n/translate'
import type { Fact } from './bill'
import { ledgerOperatorLabel, ledgerTitleLabel } from './labels'
import { ledgerText } from './texts'

/** A number, or a text as the server wrote it; empty where it sent none. */
type Points = number | string

/** What came to the tenant's points, or went. */
export interface PointTransaction {
  /** Tells rows of a list apart. */
  id: string
  /** Empty for old ones. */
  transactionId: string
  /** What it was for, as a code or in the server's words: see `ledgerTitleLabel`. */
  type: string
  time: string
  isIncome: boolean
  /** Who did it: see `ledgerOperatorLabel`. */
  operator: string
  extPayload: unknown
  change: Points
  /** What was really booked, where that is told. */
  actual: Points
  balance: Points
}

const readPoints = (value: unknown): Points => (typeof value === 'number' ? value : firstText(value))

/** `place` stands for the number of a transaction that has none. */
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

/** Numbers in the reader's way, with a minus as wide as the plus above it. */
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
    [translate('mobile.createdAt'), time],
  ]
}
