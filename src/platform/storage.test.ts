import { beforeEach, expect, it } from 'vitest'
import { readStored, readStoredStrictly, removeStored, writeStored, writeStoredStrictly } from './storage'
import { holdStorage, storage, stored } from './testing'

beforeEach(() => {
  holdStorage()
})

it('keeps a preference for the running app when the storage is full, and an older one never comes back', () => {
  writeStored('theme', 'light')
  storage.isFull = true
  writeStored('theme', 'dark')
  expect(readStored('theme')).toBe('dark')
  expect(stored.has('theme')).toBe(false)
})

it('tells who must know that a record was not kept, and leaves the older one', () => {
  writeStoredStrictly('order', { orderNo: '1' })
  storage.isFull = true
  expect(() => writeStoredStrictly('order', { orderNo: '2' })).toThrow()
  expect(readStoredStrictly('order')).toEqual({ orderNo: '1' })
})

it('tells a broken record from none', () => {
  expect(readStoredStrictly('order')).toBeUndefined()
  stored.set('order', '{"orderNo":')
  expect(readStored('order')).toBeUndefined()
  expect(() => readStoredStrictly('order')).toThrow()
  removeStored('order')
  expect(readStoredStrictly('order')).toBeUndefined()
})
