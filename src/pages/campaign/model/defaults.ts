import { recordOf } from '@/core/records'

/** The stored settings over the defaults. Null, '' and 0 count as missing: so servers send what was never set. */
export function withDefaults<Settings extends object>(defaults: Settings, stored: unknown): Settings {
  const given = Object.entries(recordOf(stored)).filter(([, value]) => value || value === false)
  return { ...defaults, ...Object.fromEntries(given) }
}
