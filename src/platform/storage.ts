/**
 * Synchronous key-value storage that survives a restart.
 *
 * Values keep their types: "13800138000" comes back as text, not as a number. Browsers refuse writes if the storage is
 * full, and any access in some private modes. The value is then kept in memory until the app ends.
 */

/** The values that the browser refused to store. */
const refused = new Map<string, unknown>()

export function readStored(key: string): unknown {
  if (refused.has(key)) return refused.get(key)
  try {
    const text = localStorage.getItem(key)
    return text === null ? undefined : JSON.parse(text)
  } catch {
    // The browser refuses access, or the value isn't JSON: treat it as missing.
    return undefined
  }
}

export function writeStored(key: string, value: unknown): void {
  if (value === undefined) return removeStored(key)
  const text = JSON.stringify(value)
  try {
    localStorage.setItem(key, text)
    refused.delete(key)
  } catch {
    // Remove the older value, or it would come back after a restart.
    removeStored(key)
    refused.set(key, JSON.parse(text))
  }
}

/**
 * Like `readStored`, but fails if the value can't be read. Use this for values that prevent an action from being
 * carried out twice, such as an order: `readStored` would return undefined, as if the user hadn't ordered yet.
 */
export function readStoredStrictly(key: string): unknown {
  const text = localStorage.getItem(key)
  return text === null ? undefined : JSON.parse(text)
}

/** Fails if the value wouldn't survive a restart. */
export function writeStoredStrictly(key: string, value: unknown): void {
  localStorage.setItem(key, JSON.stringify(value))
  refused.delete(key)
}

export function removeStored(key: string): void {
  refused.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // The browser refuses all access, so nothing was stored.
  }
}

/** Calls back when another tab has changed the value of the key. */
export function onStoredElsewhere(key: string, onChange: () => void): () => void {
  const listen = (event: StorageEvent) => {
    // The key is null when the other tab has cleared the whole storage.
    if (event.key === key || event.key === null) onChange()
  }
  window.addEventListener('storage', listen)
  return () => window.removeEventListener('storage', listen)
}
