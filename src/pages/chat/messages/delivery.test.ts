import { expect, test } from 'vitest'
import {
  applyDeliveryStatus,
  canChangeDeliveryStatus,
  type DeliveryStatus,
  getDeliveryHintKey,
  getDeliveryLabelKey,
  getDeliveryReasonKey,
} from './delivery'
import { normalizeChatMessage } from './message'

const statuses: DeliveryStatus[] = ['pending', 'success', 'read', 'fail', 'revoked']

test.each<[DeliveryStatus | undefined, string]>([
  [undefined, 'pending success read fail revoked'],
  ['pending', 'pending success read fail revoked'],
  ['success', 'success read fail revoked'],
  ['read', 'read fail revoked'],
  ['fail', 'success read fail revoked'],
  ['revoked', 'revoked'],
])('late news change nothing back: from %s', (current, next) => {
  expect(statuses.filter((status) => canChangeDeliveryStatus(current, status)).join(' ')).toBe(next)
})

test('nobody reads what was withdrawn', () => {
  const message = normalizeChatMessage({ ID: 5, content: 'Sorry', status: 'sent', translateContent: '抱歉' })
  expect(applyDeliveryStatus(message, 'revoked', 8)).toBe(true)
  expect(message).toMatchObject({
    text: '',
    translateContent: '',
    deliveryStatus: 'revoked',
    statusUpdatedAt: 8,
  })
  expect(applyDeliveryStatus(message, 'read', 9)).toBe(false)
  expect(message.statusUpdatedAt).toBe(8)
})

const outcome = {
  version: 1,
  state: 'rejected',
  reasonCode: 'CHANNEL_NOT_FOUND',
  source: 'pre_dispatch_rejection',
}
const rawData = JSON.stringify({ qorvikDeliveryOutcome: outcome })
const [unconfirmed, notFound, unknown] = [
  'mobile.chatDeliveryUnconfirmed',
  'mobile.chatDeliveryChannelNotFound',
  'mobile.chatDeliveryFailureReasonUnavailable',
]

test.each([
  ['without a receipt', {}, [unconfirmed, `${unconfirmed}Hint`, '']],
  ['a status that nobody knows', { status: 'queued' }, [unconfirmed, `${unconfirmed}Hint`, '']],
  ['read', { status: ' READ ' }, ['mobile.cvRead', '', '']],
  ['withdrawn', { status: 'revoked' }, ['', '', '']],
  ['never sent', { status: false }, ['mobile.chatDeliveryFailed', '', unknown]],
  [
    'refused',
    { status: 'fail', deliveryOutcome: { ...outcome, more: 1 } },
    ['mobile.chatDeliveryFailed', '', notFound],
  ],
  ['refused, told in the extras', { status: 'fail', rawData }, ['mobile.chatDeliveryFailed', '', notFound]],
  [
    'an unreadable reason',
    { status: 'fail', deliveryOutcome: null, rawData },
    ['mobile.chatDeliveryFailed', '', unknown],
  ],
  [
    'extras too long to read',
    { status: 'fail', rawData: rawData + ' '.repeat(70_000) },
    ['mobile.chatDeliveryFailed', '', unknown],
  ],
])('a message %s', (_, row, keys) => {
  const message = normalizeChatMessage({ ID: 1, content: 'a', ...row })
  expect(
    [getDeliveryLabelKey, getDeliveryHintKey, getDeliveryReasonKey].map((read) => read(message)),
  ).toEqual(keys)
})
