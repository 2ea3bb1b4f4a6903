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

export function removeStored(key: string): void {
  refused.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // Without access there is nothing to remove.
  }
}

/** The keys in use that begin with `prefix`. */
export function storedKeys(prefix = ''): string[] {
  const keys = new Set(refused.keys())
  try {
    for (let at = 0; at < localStorage.length; at++) keys.add(localStorage.key(at) ?? '')
  } catch {
    // Without access only the values in memory exist.
  }
  return [...keys].filter((key) => key.startsWith(prefix))
}
