import { expect, test } from 'vitest'
import {
  ledgerCodeLabel,
  ledgerExpiryLabel,
  ledgerOperatorLabel,
  ledgerTitleLabel,
  paymentMethodLabel,
} from './labels'

test.each([
  ['AI 智能聊天客服', 'AI customer service'],
  ['Linnea - AI 智能聊天客服', 'Linnea - AI customer service'],
  ['积分购买 - 1,000.50 pts 资源包', 'Points purchase — 1,000.50 pts package'],
  ['积分购买 - 1,000.505 pts 资源包', '积分购买 - 1,000.505 pts 资源包'],
  ['订单支付 - 1,200 pts', 'Order payment — 1,200 pts'],
  ['AI_INFERENCE', 'AI Consumption'],
  ['PAY_SUCCESS', 'PAY_SUCCESS'],
  ['订单支付 ', '订单支付 '],
  ['', '—'],
])('a transaction titled %s is called %s', (title, label) => {
  expect(ledgerTitleLabel(title)).toBe(label)
})

const automatic = '系统自动执行'
const person = { operator: { type: 'user', name: 'Mia' } }

test.each([
  ['nothing', undefined, 'Automatic'],
  ['a person', person, automatic],
  ['a person as JSON', JSON.stringify(person), automatic],
  ['the system', { operator: { type: ' SYSTEM ', name: 'Mia' } }, 'Automatic'],
  ['nobody', { operator: { type: 'user', name: ' ' } }, 'Automatic'],
  ['plain words', 'Mia', automatic],
  ['a word as JSON', '"Mia"', automatic],
  ['broken JSON', '{"operator"', 'Automatic'],
  ['a list', '["Mia"]', 'Automatic'],
])('what the system did is automatic, unless its record tells of somebody: %s', (_, payload, label) => {
  expect(ledgerOperatorLabel(automatic, payload)).toBe(label)
})

test('a person keeps the name, and blanks around the phrase for the system change nothing', () => {
  expect(ledgerOperatorLabel('Mia Chen', { operator: { type: 'system' } })).toBe('Mia Chen')
  expect(ledgerOperatorLabel(` ${automatic} `)).toBe('Automatic')
  expect(ledgerOperatorLabel('')).toBe('—')
})

test.each([
  ['支付寶', 'Alipay'],
  ['Visa 尾号 4242', 'Visa ending in 4242'],
  ['銀行卡 尾號 4242', 'Card ending in 4242'],
  ['Visa 尾号 424', 'Visa 尾号 424'],
  ['', '—'],
])('the payment method %s is called %s', (method, label) => {
  expect(paymentMethodLabel(method)).toBe(label)
})

test('codes and periods that nobody knows are shown as they came', () => {
  expect(['REFUND_SUCCESS', 'PAY_LATER', ''].map(ledgerCodeLabel)).toEqual(['Refunded', 'PAY_LATER', '—'])
  expect(['长期有效', '2026-05-09 – 2027-05-08'].map(ledgerExpiryLabel)).toEqual([
    'No expiry',
    '2026-05-09 – 2027-05-08',
  ])
})
