import { expect, test } from 'vitest'
import { readAllPages } from './allPages'

test('a count that is too high hides no rows, except in lists that must be complete', async () => {
  const read = (page: number) => Promise.resolve({ list: page === 1 ? [{ id: 5 }] : null, total: 3 })
  expect(await readAllPages(read, ({ id }) => id)).toEqual([5])
  await expect(readAllPages(read, ({ id }) => id, { changed: 'rows are missing' })).rejects.toThrow('missing')
})
