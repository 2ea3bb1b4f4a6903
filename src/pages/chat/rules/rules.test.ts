import { beforeEach, describe, expect, it } from 'vitest'
import { RequestError } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import { normalizeChatMessage } from '../messages/message'
import '../texts'
import { getSendAvailability } from './availability'
import { replaceEmoticons } from './emoticons'
import { findLinks } from './links'
import { classifyQuoteSendOutcome, isChannelNotFoundError, isSendOutcomeUnknown } from './outcomes'
import { messageParts } from './parts'
import { buildQuoteReference, canQuoteMessage } from './quoting'
import { readSpeakers, resolveMessageSender } from './sender'
import { formatMessageTimestamp } from './times'

beforeEach(() => {
  sessionStore.locale = 'en'
})

const may = { permissions: { canReply: true } }
const account = (replyCapability: object) => ({
  ...may,
  channelType: 'wechat_service_account',
  replyCapability,
})
const now = Date.parse('2026-05-04T09:00:00Z')

describe('whether something can be sent', () => {
  it.each([
    ['nothing known', {}, {}, 'noPermission'],
    ['one record forbids', may, { permissions: { canReply: false } }, 'noPermission'],
    ['completed on a removed channel', { ...may, completedAt: 'x', channelRemoved: 1 }, {}, 'channelRemoved'],
    [
      'a blocked contact',
      { ...may, sendDisabled: true },
      { disabledReason: ' blocked_contact ' },
      'blockedContact',
    ],
    [
      'a window that is over',
      account({ expiresAt: '2026-05-04T08:59:00Z' }),
      {},
      'serviceAccount_window_closed',
    ],
    ['no replies left', account({ remaining_replies: 0 }), {}, 'serviceAccount_quota_exhausted'],
    ['a count that is not there', account({ remaining_replies: null, remainingReplies: '' }), {}, ''],
    ['an old reason on an open window', account({ canReply: true, blockedReason: 'window_closed' }), {}, ''],
  ])('%s', (_, detail, record, reason) => {
    expect(getSendAvailability(detail, record, now).reason).toBe(reason)
  })

  it('leaves templates for whoever wrote long ago', () => {
    const detail = { ...may, channelType: 'ali_whatsapp', lastCustomerMessage24Tip: 'late' }
    expect(getSendAvailability(detail, {})).toEqual({
      reason: '',
      windowExpired: true,
      templateAllowed: true,
    })
    expect(getSendAvailability({ ...detail, lastCustomerMessage24Tip: '  ' }, {}).windowExpired).toBe(false)
  })
})

const message = (fields: object) => normalizeChatMessage({ ID: 7, content: 'Hello', type: 'text', ...fields })

it('lets only messages be quoted that the channel can point at', () => {
  const customers = { fromCustomer: 1, status: 'fail' }
  const own = { fromManager: 1, status: 'pending' }
  const can = (fields: object, channel: string, isGroup = false) =>
    canQuoteMessage(message(fields), channel, isGroup)
  expect(can(customers, 'whatsapp')).toBe(true)
  expect(can(customers, 'whatsapp', true)).toBe(false)
  expect(can(own, 'whatsapp')).toBe(false)
  expect(can({ ...customers, type: 'image' }, 'meta_instagram')).toBe(true)
  expect(can({ ...customers, type: 'image' }, 'meta_messenger')).toBe(false)
  expect(can(customers, 'wechatapi')).toBe(false)
  expect(can({ ...customers, quoteAvailable: true }, 'wechatapi', true)).toBe(true)
  const withdrawn = message({ fromCustomer: 1, status: 'revoked' })
  expect(() => buildQuoteReference(7, [withdrawn], 'text', 'whatsapp')).toThrow('mobile.chatQuoteUnavailable')
})

const failure = (statusCode: number | undefined, data?: unknown, requestDispatched = true) =>
  new RequestError('x', {
    requestDispatched,
    ...(statusCode && { statusCode }),
    // With status 200, the server has answered, and the code in the body says that it refused the request.
    ...(statusCode === 200 && { isUnconfirmed: false }),
    data,
  })

it('knows which failed replies may have arrived', () => {
  const isOpen = (...marks: Parameters<typeof failure>) => isSendOutcomeUnknown(failure(...marks))
  expect([
    isOpen(undefined),
    isOpen(503),
    isOpen(408),
    isOpen(200, { errorCode: 'SEND_OUTCOME_UNKNOWN' }),
  ]).not.toContain(false)
  expect([isOpen(undefined, undefined, false), isOpen(404), isOpen(200, { code: 400 })]).not.toContain(true)
  expect(classifyQuoteSendOutcome({ code: 0, data: { message: { status: 'sent' } } })).toBe('success')
  expect(classifyQuoteSendOutcome({ code: 10001, data: {} })).toBe('unknown')
  expect(classifyQuoteSendOutcome(failure(502, { code: 400 }))).toBe('unknown')
  expect(classifyQuoteSendOutcome(failure(200, { code: 400 }))).toBe('failed')
  expect(isChannelNotFoundError(failure(200, { code: 10001, msg: 'channel_not_found ' }))).toBe(true)
})

it('names a sender as the staff knows them', () => {
  const group = {
    groupMembers: [
      { channelMemberKey: 'k', remarkName: ' Ann ' },
      { customerId: 5, displayName: 'Bo' },
    ],
  }
  const nobody = { id: 0, name: '', avatar: '' }
  const nameIn = (fields: object, detail = {}, staff = nobody) =>
    resolveMessageSender(message(fields), readSpeakers(detail, {}, 'groupMembers' in detail), staff).name
  expect(nameIn({ fromCustomer: 1, senderChannelMemberKey: 'k' }, group)).toBe('Ann')
  expect(nameIn({ fromCustomer: 1, senderCustomerId: '5' }, group)).toBe('Bo')
  expect(nameIn({ fromCustomer: 1, senderDisplayName: 'Cy' }, group)).toBe('Cy')
  expect(nameIn({ fromManager: 1, senderManagerId: 42 })).toBe('Account #42')
  expect(nameIn({ fromManager: 1, senderManagerId: 42 }, {}, { id: 42, name: 'Mia', avatar: '' })).toBe('Mia')
  expect(nameIn({ fromRobot: 1 }, { chatChannel: { tenantBot: { name: 'Loom' } } })).toBe('Loom')
})

it.each([
  ['2026-02-30 10:00', '10:00', '10:00'],
  ['2026-05-04T09:30:00+99:00', '', '—'],
  ['2026-05-04T09:30:00+0800', '', /^2026-05-0\d \d\d:\d\d:00$/],
  ['', '', '—'],
])('tells when a message of %j was written', (createdAt, time, shown) => {
  expect(formatMessageTimestamp({ createdAt, time })).toMatch(shown)
})

describe('what a message is made of', () => {
  const partsOf = (text: string, type: 'text' | 'image' = 'text') =>
    messageParts({ type, text }).map((part) => `${part.type}:${part.label ?? part.content}`)

  it.each([
    ['https://a.example/b.PNG', ['image:https://a.example/b.PNG']],
    ['See\nhttps://a.example/b.pdf\nplease', ['text:See', 'file:https://a.example/b.pdf', 'text:please']],
    ['(http://a.example/x).', ['text:(', 'link:a.example/x', 'text:).']],
    ['[here](https://a.example/x(1)) now', ['text:[here](', 'link:a.example/x(1)', 'text:) now']],
    ['https://evil@a.example/', ['text:https://evil@a.example/']],
    ['https://a.example/\u202egnp.exe', ['text:https://a.example/\u202egnp.exe']],
  ])('%s', (text, parts) => {
    expect(partsOf(text)).toEqual(parts)
  })

  it('shows a picture from an insecure address as a link', () => {
    expect(partsOf('http://a.example/b.png', 'image')).toEqual(['link:a.example/b.png'])
  })

  it('reads hostile texts in no time', () => {
    const started = process.cpuUsage()
    for (const piece of [')', '[x](http://a', 'http://a)', '(', 'http://'])
      findLinks(`http://a.example/${piece.repeat(60_000 / piece.length)}`)
    // Measure processor time, because other programs on the machine can't increase it.
    expect(process.cpuUsage(started).user / 1000).toBeLessThan(1000)
  })
})

it('turns the stickers of chat apps into pictures', () => {
  expect(replaceEmoticons('[微笑][摳鼻][abc]')).toBe('🙂👃[abc]')
})
