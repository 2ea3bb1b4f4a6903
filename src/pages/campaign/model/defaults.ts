import { recordOf } from '@/core/records'

/** What a record says of some settings, and the defaults for the rest: servers send what was never set as null, '' or 0. */
export function withDefaults<Settings extends object>(defaults: Settings, stored: unknown): Settings {
  const given = Object.entries(recordOf(stored)).filter(([, value]) => value || value === false)
  return { ...defaults, ...Object.fromEntries(given) }
}
