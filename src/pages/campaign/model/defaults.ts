import { recordOf } from '@/core/records'

/**
 * The stored settings, with defaults for the missing ones. Null, '' and 0 count as missing, because servers send them
 * for settings that were never set.
 */
export function withDefaults<Settings extends object>(defaults: Settings, stored: unknown): Settings {
  const given = Object.entries(recordOf(stored)).filter(([, value]) => value || value === false)
  return { ...defaults, ...Object.fromEntries(given) }
}
