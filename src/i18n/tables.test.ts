import { expect, test } from 'vitest'
import { isRecord } from '@/core/records'
import type { TextTable } from './translate'

/** All text tables of the app, also those that stand beside their pages. */
const modules = import.meta.glob<Record<string, unknown>>(
  ['./tables/*.ts', '../**/texts.ts', '../**/*.texts.ts'],
  { eager: true },
)

const isTable = (value: unknown): value is TextTable =>
  isRecord(value) && Object.values(value).every((texts) => Array.isArray(texts) && texts.length === 3)

const tables = Object.entries(modules).flatMap(([file, exported]) =>
  Object.values(exported).flatMap((value) => {
    if (isTable(value)) return [{ file, table: value }]
    return isRecord(value)
      ? Object.values(value)
          .filter(isTable)
          .map((table) => ({ file, table }))
      : []
  }),
)
const entries = tables.flatMap(({ file, table }) =>
  Object.entries(table).map(([name, texts]) => ({ place: `${file}: ${name}`, name, texts })),
)

/** Chinese marks the parts of a date where English has no word for it. */
const withoutEnglish = /^calendar(Year|Month|Day|Hour|Minute)$/

test('no text is empty', () => {
  const empty = entries.filter(
    ({ name, texts }) => !texts.every((text, index) => text || (index === 2 && withoutEnglish.test(name))),
  )
  expect(empty.map(({ place }) => place)).toEqual([])
})

test('a text has the same placeholders in all languages', () => {
  const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join()
  const unequal = entries.filter(({ texts }) => new Set(texts.map(placeholders)).size > 1)
  expect(unequal.map(({ place }) => place)).toEqual([])
})
