import { firstText, isRecord, recordsOf } from '@/core/records'
import { sessionStore } from '@/core/session'

/** The regions by which customers can be sought. */
export const readRegions = (answer: unknown) =>
  recordsOf(isRecord(answer) ? answer.regions : answer).map(({ code, name, nameEn, nameZh }) => ({
    code: firstText(code, name),
    nameEn: firstText(nameEn, name),
    nameZh: firstText(nameZh, name),
  }))

/** The name of a country or region by its code. Older rules name it themselves. */
export const regionName = (region: string): string =>
  /^[A-Z]{2}$/.test(region)
    ? (new Intl.DisplayNames(sessionStore.locale.replace('_', '-'), { type: 'region' }).of(region) ?? region)
    : region
