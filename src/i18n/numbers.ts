import type { Locale } from '@/core/session'

/** Stands in the place of a figure that there is none of. */
export const noFigure = '—'

/** What browsers call the language. */
export const languageTag = (locale: Locale) => locale.replaceAll('_', '-')

/** Making one takes longer than a hundred uses of it. */
const numberFormats = new Map<string, Intl.NumberFormat>()

/** A number in the reader's language, with at most that many digits after the point; an em dash for none. */
export function formatNumber(value: number | undefined, locale: Locale, digits: number): string {
  if (value === undefined) return noFigure
  // Nothing that anybody counted, and wider than any phone.
  if (Math.abs(value) >= 1e15) return value.toExponential(1)
  const key = `${locale} ${digits}`
  let format = numberFormats.get(key)
  if (!format) {
    format = new Intl.NumberFormat(languageTag(locale), { maximumFractionDigits: digits })
    numberFormats.set(key, format)
  }
  // What is rounded away leaves no sign behind.
  return format.format(Math.abs(value) < 0.5 / 10 ** digits ? 0 : value)
}
