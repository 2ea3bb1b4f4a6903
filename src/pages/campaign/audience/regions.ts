import { sessionStore } from '@/core/session'

/** The name of a country or region by its code. Older rules name it themselves. */
export const regionName = (region: string): string =>
  /^[A-Z]{2}$/.test(region)
    ? (new Intl.DisplayNames(sessionStore.locale.replace('_', '-'), { type: 'region' }).of(region) ?? region)
    : region
