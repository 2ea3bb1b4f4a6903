import { expect, test } from 'vitest'
import { isEmailAddress, isPhoneNumber, isValidPassword, normalizeRegion } from './accountRules'

const sorted = (test: (text: string) => boolean, texts: string[]) => texts.filter(test)

test('which passwords, numbers and addresses are worth a request', () => {
  const passwords = [
    'linen-7',
    'linen-77',
    'linenlinen',
    '12345678',
    'a1'.repeat(32),
    `${'a1'.repeat(32)}b`,
    '密码密码密码密1',
  ]
  expect(sorted(isValidPassword, passwords)).toEqual(['linen-77', 'a1'.repeat(32)])

  const phones = ['1234', '12345', '1'.repeat(20), '1'.repeat(21), '+6580000142', '8000 0142', '１２３４５']
  expect(sorted(isPhoneNumber, phones)).toEqual(['12345', '1'.repeat(20)])

  const addresses = [
    ' mia@a.b ',
    'mia@a',
    'mia@.b',
    'mia@a.',
    'm ia@a.b',
    'mia@a@b.c',
    '@a.b',
    'mia.chen@a.b.c',
  ]
  expect(sorted(isEmailAddress, addresses)).toEqual([' mia@a.b ', 'mia.chen@a.b.c'])
})

test('a dialling code gets its plus sign', () => {
  const typed = ['86', '+86', ' +852 ', '12345', '123456', '+', '', '8 6', '++86']
  expect(typed.map(normalizeRegion)).toEqual(['+86', '+86', '+852', '+12345', '', '', '', '', ''])
})
