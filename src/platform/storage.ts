/**
 * Synchronous key-value storage that survives a restart.
 *
 * Values keep their types: "13800138000" comes back as text, not as a number. Browsers refuse writes when
 * the storage is full and any access in some private modes; the value then lives in memory until the app
 * ends, so that an accepted write is never lost to the running app.
 */
const refused = new Map<string, unknown>()

export function readStored(key: string): unknown {
  if (refused.has(key)) return refused.get(key)
  try {
    const text = localStorage.getItem(key)
    return text === null ? undefined : JSON.parse(text)
  } catch {
    // No access, or a record that something else wrote: as good as absent.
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
    // An older value must not come back after a restart.
    removeStored(key)
    refused.set(key, JSON.parse(text))
  }
}

/**
 * For records that keep something from being done twice: undefined means that there is none. Fails where `readStored`
 * would take a broken or unreadable record for a missing one.
 */
export function readStoredStrictly(key: string): unknown {
  const text = localStorage.getItem(key)
  return text === null ? undefined : JSON.parse(text)
}

/** Fails unless the value will be there after a restart. */
export function writeStoredStrictly(key: string, value: unknown): void {
  localStorage.setItem(key, JSON.stringify(value))
  refused.delete(key)
}

export function removeStored(key: string): void {
  refused.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // Without access there is nothing to remove.
  }
}

/** Calls back when another tab has changed the value of the key. */
export function onStoredElsewhere(key: string, onChange: () => void): () => void {
  const listen = (event: StorageEvent) => {
    // Without a key all was cleared.
    if (event.key === key || event.key === null) onChange()
  }
  window.addEventListener('storage', listen)
  return () => window.removeEventListener('storage', listen)
}
