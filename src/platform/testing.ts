/** What the tests that keep something share: a storage that they can look into, and fill up. */
import { vi } from 'vitest'

export const stored = new Map<string, string>()
export const storage = { isFull: false }

/** Stands in for the browser's storage, empty, until globals are restored. */
export function holdStorage(): void {
  stored.clear()
  storage.isFull = false
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => {
      if (storage.isFull) throw new DOMException('full', 'QuotaExceededError')
      stored.set(key, text)
    },
    removeItem: (key: string) => stored.delete(key),
  })
}
