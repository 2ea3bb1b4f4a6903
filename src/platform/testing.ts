/** Replaces `localStorage` in tests. A test can read what is stored, and can make the storage full. */
import { vi } from 'vitest'

export const stored = new Map<string, string>()
export const storage = { isFull: false }

/** Replaces the browser's storage with an empty one, until Vitest restores the globals. */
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
    key: (at: number) => [...stored.keys()][at],
    get length() {
      return stored.size
    },
  })
}
