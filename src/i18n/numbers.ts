import type { Locale } from '@/core/session'

/** Shown instead of a missing number. */
export const noFigure = '—'

/** The language in the form that browsers expect, such as "zh-cn". */
export const languageTag = (locale: Locale) => locale.replaceAll('_', '-')

/**
 * Formats a number with at most `digits` digits after the point. All three languages write numbers in the same way.
 *
 * `Intl` isn't used, because its first call takes the browser as long as several frames, just when the first rows are
 * drawn.
 */
export function formatNumber(value: number | undefined, digits: number): string {
  if (value === undefined) return noFigure
  const size = Math.abs(value)
  // Such a large number isn't a real count, and its digits wouldn't fit on the screen.
  if (size >= 1e15) return value.toExponential(1)
  // Without this line, small negative numbers would be rounded to "-0".
  if (size < 0.5 / 10 ** digits) return '0'
  const [whole = '', rest] = String(Math.round(Number(`${size}e${digits}`)) / 10 ** digits).split('.')
  return (value < 0 ? '-' : '') + partThousands(whole) + (rest ? `.${rest}` : '')
}

const partThousands = (whole: string) => whole.replace(/\B(?=(\d{3})+$)/g, ',')

/** A count for a badge. */
export const shortCount = (count: number): string => (count > 99 ? '99+' : String(count))

/** Currencies without cents. */
const wholeCurrencies = ['JPY', 'KRW', 'VND', 'IDR', 'TWD']

/**
 * Formats an amount like "SGD 2,160.00". All digits after the point stay, because a message can cost less than a cent.
 */
export function formatMoney(currency: string, amount: string): string {
  const [, whole, cents = ''] = /^(-?\d+)(?:\.(\d+))?$/.exec(amount) ?? []
  if (!whole) return `${currency} ${amount}`.trim()
  const hasCents = cents || !wholeCurrencies.includes(currency)
  return `${currency} ${partThousands(whole)}${hasCents ? `.${cents.padEnd(2, '0')}` : ''}`.trim()
}
