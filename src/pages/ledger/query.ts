import { findList, rowsOf, toListPage } from '@/core/answers'
import { recordOf, type UnknownRecord } from '@/core/records'
import type { ResourceField } from '@/domain/resources/fields'
import '@/i18n/sharedTexts'
import { translate } from '@/i18n/translate'
import { ledgerPaymentStatuses, ledgerTransactionTypes } from './labels'
import type { LedgerText } from './texts'

/** The chosen filters: the names of the server's query parameters, with their values. An empty value doesn't filter. */
export type LedgerFilter = Readonly<Record<string, string>>

const dates: readonly ResourceField[] = [
  { key: 'startDate', label: 'mobile.ledger.startDate', kind: 'date' },
  { key: 'endDate', label: 'mobile.ledger.endDate', kind: 'date' },
]

const choice = (
  key: string,
  label: string,
  codes: readonly (readonly [string, LedgerText])[],
): ResourceField => ({
  key,
  label,
  kind: 'select',
  options: [
    { value: '', label: 'mobile.all' },
    ...codes.map(([value, name]) => ({ value, label: `mobile.ledger.${name}` })),
  ],
})
const named = (codes: readonly LedgerText[]) => codes.map((code) => [code, code] as const)

export const billFilters: readonly ResourceField[] = [
  { key: 'subscriptionId', label: 'mobile.ledger.subscription' },
  { key: 'planName', label: 'mobile.ledger.plan' },
  ...dates,
  choice('status', 'mobile.status', named(ledgerPaymentStatuses)),
]

export const pointFilters: readonly ResourceField[] = [
  ...dates,
  choice('incomeExpenseType', 'mobile.ledger.direction', [
    ['INCOME', 'income'],
    ['EXPENSE', 'expense'],
  ]),
  choice('transactionType', 'mobile.ledger.type', named(ledgerTransactionTypes)),
]

/** The chosen filters as texts for the user. */
export const filterWords = (filter: LedgerFilter, fields: readonly ResourceField[]): string[] =>
  fields.flatMap(({ key, options }) => {
    const value = filter[key]
    if (!value) return []
    const label = options?.find((option) => option.value === value)?.label
    return [label ? translate(label) : value]
  })

/**
 * Removes the empty values from a filter, because they must not be sent, and the space that phone keyboards add after a
 * suggested word.
 */
export const givenFilter = (filter: LedgerFilter): LedgerFilter =>
  Object.fromEntries(
    Object.entries(filter)
      .map(([name, value]) => [name, value.trim()] as const)
      .filter(([, value]) => value),
  )

export const pageSize = 10

/** Reads a page of rows. The server may leave out an empty list, but not one that should have rows. */
export function readLedgerPage<Row>(answer: unknown, readRow: (raw: UnknownRecord, at: number) => Row) {
  if (!rowsOf(findList(answer), recordOf(answer).total ?? 0)) throw new Error('mobile.emptyResponse')
  const { list, total } = toListPage(answer)
  return { list: list.map(readRow), total }
}
