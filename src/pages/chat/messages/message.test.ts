import { describe, expect, test } from 'vitest'
import { getDeliveryStatus } from './delivery'
import { mergeChatMessages } from './merge'
import { normalizeChatMessage, normalizeMessageType } from './message'

const operation = '0b6e3c1a-58c2-4a37-9df1-7a1f0c6f9b11'

test('the customer’s name above a group message is no part of it', () => {
  const textOf = (content: string, fromCustomer = 1) =>
    normalizeChatMessage({ ID: 1, content, fromCustomer, conversationType: 'Group' }).text
  expect(textOf('Wei Ling：\n  Do you have linen?')).toBe('Do you have linen?')
  expect(['One line:', '\nSecond', 'No colon\nhere'].map((content) => textOf(content))).toEqual([
    'One line:',
    '\nSecond',
    'No colon\nhere',
  ])
  expect(textOf('Mia:\nHello', 0)).toBe('Mia:\nHello')
})

test('types that the chat can’t show are text', () => {
  expect(['IMAGE ', 'Document', 'link', 'sticker', null].map(normalizeMessageType)).toEqual([
    'image',
    'file',
    'text',
    'text',
    'text',
  ])
})

test('who wrote, and by which operation', () => {
  const row = { ID: 1, type: 'text', channelType: 'wechat-kf-native', fromManager: 1, operationId: operation }
  expect(normalizeChatMessage({ ...row, platformSenderId: '42', senderManagerId: ' ' })).toMatchObject({
    senderManagerId: 42,
    operationId: operation,
    isUser: false,
  })
  const otherwise = [
    { rawData: '{"nativeKfOperationId":null}' },
    { fromRobot: 1 },
    { senderRole: 'customer' },
    { channelType: 'whatsapp' },
  ]
  for (const change of otherwise)
    expect(normalizeChatMessage({ ...row, ...change }).operationId).toBeUndefined()
  expect(normalizeChatMessage({ ...row, rawData: '{broken' }).operationId).toBe(operation)
})

test('something that can’t be an e-mail fails the whole list', () => {
  const rows = [{ id: 3, direction: 'inbound', subject: 'Blinds', contentText: 'Hi', sourceMessageId: 9 }]
  expect(mergeChatMessages([], rows, 'email')).toMatchObject({
    messages: [{ id: 3, text: 'Blinds\nHi', isUser: true, direction: 'inbound', sourceMessageId: 9 }],
    minimumId: 0,
  })
  expect(() => mergeChatMessages([], [{ id: 0, direction: 'inbound' }], 'email')).toThrow(
    'mobile.requestFailed',
  )
})

describe('fetched messages', () => {
  const row = (ID: number, more: object = {}) => ({
    ID,
    type: 'text',
    content: `m${ID}`,
    fromManager: 1,
    ...more,
  })
  const merge = (...pages: [rows: object[], channelType?: string][]) =>
    pages.reduce(
      (before, [rows, channelType = 'whatsapp']) =>
        mergeChatMessages(before.messages, rows as Record<string, unknown>[], channelType),
      { messages: [], minimumId: 0, maximumId: 0 } as ReturnType<typeof mergeChatMessages>,
    )

  test('join the shown ones, each once, by time and then by id', () => {
    const at = (second: number) => ({ createdAt: `2026-12-20T08:00:0${second}Z` })
    const { messages, ...range } = merge(
      [[row(7, at(2)), row(5, at(2))]],
      [[row(5, { ...at(2), content: 'edited' }), row(9, at(1)), row(3)]],
    )
    expect(messages.map(({ id, text }) => `${id} ${text}`)).toEqual(['3 m3', '9 m9', '5 edited', '7 m7'])
    expect(range).toEqual({ minimumId: 3, maximumId: 9 })
  })

  test.each([
    ['read', 'sent', 'read'],
    ['sent', undefined, 'success'],
    ['fail', 'sent', 'success'],
    ['pending', 'read', 'read'],
    ['fail', 'pending', 'pending'],
    ['pending', false, 'fail'],
  ])('that were %s and come as %s', (shown, fetched, status) => {
    const { messages } = merge([[row(1, { status: shown })]], [[row(1, { status: fetched })]])
    expect(messages.map(getDeliveryStatus)).toEqual([status])
  })

  test('that had failed are on their way once they are sent again', () => {
    const failed = row(1, { status: 'fail', updateTime: 5 })
    const comeAs = (updateTime: number) =>
      merge([[failed]], [[row(1, { status: 'pending', updateTime })]]).messages[0]
    expect(comeAs(9)).toMatchObject({ deliveryStatus: 'pending', sendFailed: false })
    expect(comeAs(4)).toMatchObject({ deliveryStatus: 'fail', sendFailed: true })
  })

  test('don’t bring back withdrawn words', () => {
    const { messages } = merge(
      [[row(1, { status: 'revoked', updateTime: 9 })]],
      [[row(1, { status: 'sent', translateContent: '抱歉' })]],
    )
    expect(messages).toMatchObject([{ text: '', translateContent: '', deliveryStatus: 'revoked' }])
  })

  test('of the native customer service are being sent until it tells more', () => {
    const rows = [row(1), row(2, { fromManager: 0, fromCustomer: 1 })]
    const { messages } = merge([rows, 'wechat-kf-native'])
    expect(messages.map(({ deliveryStatus }) => deliveryStatus)).toEqual(['pending', undefined])
  })

  test('of the native customer service stay failed, also if the list doesn’t say so', () => {
    const { messages } = merge(
      [[row(1, { status: 'fail' })], 'wechat-kf-native'],
      [[row(1)], 'wechat-kf-native'],
    )
    expect(messages[0]?.deliveryStatus).toBe('fail')
  })
})
