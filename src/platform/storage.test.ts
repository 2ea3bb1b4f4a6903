import { beforeEach, expect, it, vi } from 'vitest'
import { readStored, readStoredStrictly, removeStored, writeStored, writeStoredStrictly } from './storage'

const stored = new Map<string, string>()
let isFull = false

beforeEach(() => {
  stored.clear()
  isFull = false
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => {
      if (isFull) throw new DOMException('full', 'QuotaExceededError')
      stored.set(key, text)
    },
    removeItem: (key: string) => stored.delete(key),
  })
})

it('keeps a preference for the running app when the storage is full, and an older one never comes back', () => {
  writeStored('theme', 'light')
  isFull = true
  writeStored('theme', 'dark')
  expect(readStored('theme')).toBe('dark')
  expect(stored.has('theme')).toBe(false)
})

it('tells who must know that a record was not kept, and leaves the older one', () => {
  writeStoredStrictly('order', { orderNo: '1' })
  isFull = true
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
