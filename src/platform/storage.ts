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

/** Reads all values whose keys begin with `prefix`. */
export function readAllStored(prefix: string): unknown[] {
  const keys = new Set(refused.keys())
  try {
    for (let at = 0; at < localStorage.length; at++) keys.add(localStorage.key(at) ?? '')
  } catch {
    // The browser refuses access.
  }
  return [...keys].filter((key) => key.startsWith(prefix)).map(readStored)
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

/** Calls back when another tab has changed a value whose key begins with `prefix`. */
export function onStoredElsewhere(prefix: string, onChange: () => void): () => void {
  const listen = (event: StorageEvent) => {
    // The key is null when the other tab has cleared the whole storage.
    if (event.key === null || event.key.startsWith(prefix)) onChange()
  }
  window.addEventListener('storage', listen)
  return () => window.removeEventListener('storage', listen)
}
