import type { Locale } from '@/core/session'

/** Stands in the place of a figure that there is none of. */
export const noFigure = '—'

/** What browsers call the language. */
export const languageTag = (locale: Locale) => locale.replaceAll('_', '-')

/**
 * A number as all three languages write it, with at most that many digits after the point; an em dash for none. Without
 * `Intl`: a browser's first use of it takes as long as several frames, just when the first rows have come.
 */
export function formatNumber(value: number | undefined, digits: number): string {
  if (value === undefined) return noFigure
  const size = Math.abs(value)
  // Nothing that anybody counted, and wider than any phone.
  if (size >= 1e15) return value.toExponential(1)
  // What is rounded away leaves no sign behind.
  if (size < 0.5 / 10 ** digits) return '0'
  const [whole = '', rest] = String(Math.round(Number(`${size}e${digits}`)) / 10 ** digits).split('.')
  return (value < 0 ? '-' : '') + partThousands(whole) + (rest ? `.${rest}` : '')
}

const partThousands = (whole: string) => whole.replace(/\B(?=(\d{3})+$)/g, ',')

/** A count for a badge. */
export const shortCount = (count: number): string => (count > 99 ? '99+' : String(count))

/** They have no cents. */
const wholeCurrencies = ['JPY', 'KRW', 'VND', 'IDR', 'TWD']

/** An amount as "SGD 2,160.00". All digits after the point stay: a message costs fractions of a cent. */
export function formatMoney(currency: string, amount: string): string {
  const [, whole, cents = ''] = /^(-?\d+)(?:\.(\d+))?$/.exec(amount) ?? []
  if (!whole) return `${currency} ${amount}`.trim()
  const hasCents = cents || !wholeCurrencies.includes(currency)
  return `${currency} ${partThousands(whole)}${hasCents ? `.${cents.padEnd(2, '0')}` : ''}`.trim()
}
