import { expect, test } from 'vitest'
import { translate } from '@/i18n/translate'
import { displayName, errorText, recordId, toListPage } from './answers'

const rows = (count: number) => Array.from({ length: count }, (_, id) => ({ id }))

test.each<[string, unknown, number, number]>([
  ['a record', { list: rows(3), total: 40 }, 3, 40],
  ['a bare list', rows(5), 5, 5],
  ['another name and a total as text', { rows: rows(2), totalCount: '7' }, 2, 7],
  ['a total of 0', { items: rows(2), total: 0 }, 2, 0],
  ['a total that is no number', { list: rows(2), total: 'many' }, 2, 2],
  ['an empty list before others', { list: [], items: rows(2) }, 0, 0],
  ['a list that is a record', { list: { id: 1 } }, 0, 0],
  ['rows that are no records', [null, { id: 1 }, 'x'], 1, 1],
  ['a text', 'nothing', 0, 0],
  ['nothing', undefined, 0, 0],
])('a page is read from %s', (_, answer, length, total) => {
  const page = toListPage(answer)
  expect(page.list).toHaveLength(length)
  expect(page.total).toBe(total)
})

test('ids and names are taken from the first field that holds one', () => {
  expect(recordId({ ID: 0, id: '5' })).toBe(5)
  expect(recordId({})).toBe(0)
  expect(displayName({ name: '', nickName: 'Li' })).toBe('Li')
  expect(displayName({ lastName: 'Chan', title: 'Ms' })).toBe('Chan')
  expect(displayName({ ID: 12 })).toBe('12')
  expect(displayName({})).toBe('—')
})

test('a failure is shown by its message, which may be a key, unless the message is for developers', () => {
  expect(errorText(new Error('mobile.cancelled'))).toBe(translate('mobile.cancelled'))
  expect(errorText(new Error('Name taken'))).toBe('Name taken')
  expect(errorText('thrown text')).toBe(translate('mobile.requestFailed'))
  const missingCode = new TypeError('Failed to fetch dynamically imported module')
  expect(errorText(missingCode)).toBe(translate('mobile.requestFailed'))
})
