import { firstText, isRecord, recordsOf } from '@/core/records'
import { sessionStore } from '@/core/session'

/** Reads the regions by which the user can filter the customers. */
export const readRegions = (answer: unknown) =>
  recordsOf(isRecord(answer) ? answer.regions : answer).map(({ code, name, nameEn, nameZh }) => ({
    code: firstText(code, name),
    nameEn: firstText(nameEn, name),
    nameZh: firstText(nameZh, name),
  }))

/**
 * The name of a country in the user's language. `region` is a code such as "CN". Older data contain a name instead,
 * which is returned unchanged.
 */
export const regionName = (region: string): string =>
  /^[A-Z]{2}$/.test(region)
    ? (new Intl.DisplayNames(sessionStore.locale.replace('_', '-'), { type: 'region' }).of(region) ?? region)
    : region
