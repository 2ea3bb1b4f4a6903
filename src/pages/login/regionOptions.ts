import { normalizeRegion } from '@/core/accountRules'
import { firstGiven, firstText, isRecord } from '@/core/records'
import type { Locale } from '@/core/session'

export interface RegionOption {
  /** A dialling code with its plus sign. */
  value: string
  names: Record<Locale, string>
}

/**
 * The dialling codes from the server's list. If the list lacks `current`, this code is added without a name. An empty
 * list stays empty.
 */
export function readRegionOptions(data: unknown, current: string): RegionOption[] {
  const codes = isRecord(data) && isRecord(data.code) ? Object.values(data.code) : data
  const options = (Array.isArray(codes) ? codes : []).filter(isRecord).flatMap((entry): RegionOption[] => {
    const { code, regionCode, areaCode, dialCode, zhcn, zhtw, en, label } = entry
    const value = normalizeRegion(String(firstGiven(code, regionCode, areaCode, dialCode) ?? ''))
    const names = {
      zh_cn: firstText(zhcn, label),
      zh_tw: firstText(zhtw, zhcn, label),
      en: firstText(en, label),
    }
    return value ? [{ value, names }] : []
  })
  if (!options.length || options.some(({ value }) => value === current)) return options
  return [{ value: current, names: { zh_cn: '', zh_tw: '', en: '' } }, ...options]
}
