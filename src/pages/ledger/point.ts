import { firstGiven, firstText, type UnknownRecord } from '@/core/records'
import { ledgerOperatorLabel, ledgerTitleLabel } from '@/domain/billing/labels'
import { formatNumber } from '@/i18n/numbers'
import { translate } from '@/i18n/translate'
import { type Fact, shown } from './bill'
import { ledgerText } from './texts'

/** Numbers in the reader's way, with a minus as wide as the plus above it; texts as they came. */
const points = (value: unknown): string =>
  typeof value === 'number' ? formatNumber(value, 2).replace('-', '−') : shown(value)

const change = (value: unknown): string => (typeof value === 'number' && value > 0 ? '+' : '') + points(value)

/** The words and figures of a points transaction. */
export const describePoints = (row: UnknownRecord) => ({
  title: ledgerTitleLabel(firstText(row.transactionType, row.transactionTypeCode)),
  time: shown(row.transactionTime),
  direction: ledgerText(
    ['INCOME', '收入', 'Income'].includes(String(row.incomeExpenseType)) ? 'income' : 'expense',
  ),
  operator: ledgerOperatorLabel(row.operatorDisplay, row.extPayload),
  change: change(row.changeValue),
  actual: change(row.actualChangeValue),
  balance: points(row.balance),
})

export function pointFacts(row: UnknownRecord): Fact[] {
  const { title, time, operator, change: priced, balance } = describePoints(row)
  return [
    [ledgerText('transaction'), shown(row.transactionId)],
    [ledgerText('type'), title],
    [ledgerText('operator'), operator],
    [ledgerText('change'), priced],
    [ledgerText('actual'), change(firstGiven(row.actualChangeValue, row.changeValue))],
    [ledgerText('balance'), balance],
    [translate('mobile.createdAt'), time],
  ]
}
