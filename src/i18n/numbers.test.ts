import { expect, it } from 'vitest'
import { formatMoney } from './numbers'

it.each([
  ['SGD', '2250.00', 'SGD 2,250.00'],
  ['SGD', '249.5', 'SGD 249.50'],
  ['SGD', '-1234567', 'SGD -1,234,567.00'],
  ['USD', '0.0782', 'USD 0.0782'],
  ['JPY', '12000', 'JPY 12,000'],
  ['SGD', '2,160.00', 'SGD 2,160.00'],
  ['', '180', '180.00'],
])('writes %s %s as "%s"', (currency, amount, text) => {
  expect(formatMoney(currency, amount)).toBe(text)
})
