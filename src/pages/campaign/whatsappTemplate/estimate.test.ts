import { expect, it } from 'vitest'
import { estimateTemplatePoints } from './estimate'

const rule = (countryCode: string, marketingPoints: unknown) => ({
  countryCode,
  marketingPoints,
  currency: 'USD',
})
const rules = [
  rule('+1', '1.5'),
  rule('+1264', '2'),
  rule('44', 0.05),
  rule('+49', '1.234'),
  rule('any', '9'),
]
const people = (...phones: string[]) => phones.map((phone, id) => ({ id: id + 1, phone }))

it('adds up what each number costs, to the hundredth', () => {
  const estimate = estimateTemplatePoints(
    people('+1 (264) 555-0100', '0044 20 5550', '+1 212 555', '1212555'),
    rules,
    'MARKETING',
  )
  expect(estimate.points).toBe('5.05')
  expect(estimate.missing).toEqual([])
  expect(estimate.groups.map(({ country, count }) => [country, count])).toEqual([
    ['+1264', 1],
    ['44', 1],
    ['+1', 2],
  ])
  const many = Array.from({ length: 100_000 }, () => ({ phone: '44' }))
  expect(estimateTemplatePoints(many, rules, 'MARKETING').points).toBe('5000.00')
  expect(estimateTemplatePoints([], rules, 'MARKETING').points).toBe('0.00')
})

it('names those who have no price', () => {
  const found = (category: string) =>
    estimateTemplatePoints(people('+49 30 555', '', '44'), rules, category).missing
  expect(found('MARKETING')).toEqual(['1', '2'])
  expect(found('SERVICE')).toEqual(['1', '2', '3'])
})
