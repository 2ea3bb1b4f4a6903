import { effectScope, nextTick, shallowReactive } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { inboxApi } from '@/api/inbox'
import { sessionStore } from '@/core/session'
import { holdStorage, storage, stored } from '@/platform/testing'
import { type ChatMessage, normalizeChatMessage } from '../messages/message'
import type { Chat } from '../useChat'
import { readNativeResult } from './outcome'
import { applyNativeStatusUpdate } from './statusUpdate'
import { useNativeSend } from './useNativeSend'

vi.mock('@/platform/pages', () => ({
  onTopPageChange: () => {},
  relaunch: async () => {},
  onPageShow: () => {},
  onPageHide: () => {},
}))

const send = vi.spyOn(inboxApi, 'sendMessage')
const ask = vi.spyOn(inboxApi, 'getNativeKfSendResult')
const state = shallowReactive({ messages: [] as readonly ChatMessage[] })
const onSettled = vi.fn()
const isOnItsWay = vi.fn(() => false)
let stop = () => {}

function open() {
  stop()
  const scope = effectScope()
  stop = () => scope.stop()
  const chat = {
    id: 5,
    state,
    catchUp: async () => true,
    change: (change: (message: ChatMessage) => ChatMessage | undefined) => {
      state.messages = state.messages.map((message) => change(message) ?? message)
    },
  } as unknown as Chat
  return scope.run(() =>
    useNativeSend({
      chat,
      isEnabled: () => true,
      draftKey: () => 'draft',
      onSettled,
      isOnItsWay,
      staffId: () => 42,
    }),
  )!
}

const first = '11111111-1111-4111-8111-111111111111'
const other = '22222222-2222-4222-8222-222222222222'
const reply = (operationId: string, content = 'Hello') =>
  ({ conversationId: 5, content, msgType: 'text', operationId }) as const
const message = (operationId: string, fields: object = {}) =>
  normalizeChatMessage({
    ID: 9,
    content: 'Hello',
    type: 'text',
    channelType: 'wechat-kf-native',
    fromManager: 1,
    operationId,
    ...fields,
  })
const pending = () => JSON.parse(stored.get('draft:native-send') ?? '[]') as object[]

beforeEach(() => {
  vi.useFakeTimers()
  holdStorage()
  sessionStore.locale = 'en'
  state.messages = []
  for (const mock of [send, ask, onSettled]) mock.mockReset()
})
afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('asks about a reply instead of sending it again, until its result is known', async () => {
  const native = open()
  send.mockResolvedValue({ code: 0, data: { status: 'success' } })
  ask.mockResolvedValue({ code: 0, data: { status: 'success', operationId: other } })
  // An answer only confirms the reply whose operation id it contains.
  await expect(native.post(reply(first))).rejects.toThrow(/^Delivery unconfirmed/)
  expect(pending()).toEqual([{ body: 'Hello', operationId: first }])
  await expect(native.post(reply(other))).rejects.toThrow(/^Send result unknown/)
  expect([send.mock.calls.length, ask.mock.calls.length]).toEqual([1, 1])

  // If the server refuses to tell the result, the result of the reply is still unknown.
  ask.mockResolvedValue({ code: 404, data: {} })
  await vi.advanceTimersByTimeAsync(2000)
  expect(pending()).toHaveLength(1)
  ask.mockResolvedValue({ operationId: first, status: 'accepted' })
  await vi.advanceTimersByTimeAsync(2000)
  expect(pending()).toEqual([])
  expect(onSettled).toHaveBeenCalledExactlyOnceWith(first, undefined)
})

it('gives up asking after half a minute, and begins again when there is reason to', async () => {
  const native = open()
  send.mockRejectedValue(new Error('lost'))
  ask.mockRejectedValue(new Error('lost'))
  await native.post(reply(first)).catch(() => {})
  await vi.advanceTimersByTimeAsync(120_000)
  expect(ask).toHaveBeenCalledTimes(15)
  await native.check()
  expect(ask).toHaveBeenCalledTimes(16)
})

it('asks even if the messages of the chat are read again and again', async () => {
  const native = open()
  send.mockRejectedValue(new Error('lost'))
  ask.mockRejectedValue(new Error('lost'))
  await native.post(reply(first)).catch(() => {})
  for (let second = 0; second < 3; second++) {
    state.messages = [...state.messages]
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(ask).toHaveBeenCalled()
})

it('keeps what another page of the chat has sent while this one waits for an answer', async () => {
  let answer: (value: unknown) => void = () => {}
  send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const sent = open().post(reply(first))
  send.mockRejectedValueOnce(new Error('lost'))
  ask.mockRejectedValue(new Error('lost'))
  await open()
    .post(reply(other, 'Are you there?'))
    .catch(() => {})
  answer({ code: 0, data: { status: 'success', operationId: first } })
  await sent
  expect(pending()).toEqual([{ body: 'Are you there?', operationId: other }])
})

it('takes no reply for refused that the server does not have yet', async () => {
  let answer: (value: unknown) => void = () => {}
  send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const native = open()
  const sending = native.post(reply(first))
  isOnItsWay.mockReturnValueOnce(true)
  ask.mockResolvedValue({ operationId: first, status: 'failed', errorCode: 'NATIVE_KF_NOT_SENT' })
  await native.check()
  expect(pending()).toHaveLength(1)
  answer({ operationId: first, status: 'success' })
  await sending
  expect(pending()).toEqual([])
  expect(onSettled).toHaveBeenCalledExactlyOnceWith(first, undefined)
})

it('tells a plain refusal, also one that comes after the chat was left', async () => {
  const native = open()
  send.mockResolvedValueOnce({ code: 400, data: { errorCode: 'NATIVE_KF_WINDOW_EXPIRED' } })
  await native.post(reply(first))
  expect(onSettled).toHaveBeenLastCalledWith(first, expect.stringMatching(/^The 48-hour window has closed/))
  expect(pending()).toEqual([])

  send.mockResolvedValue({ code: 0, data: { status: 'pending' } })
  await native.post(reply(other)).catch(() => {})
  stop()
  ask.mockResolvedValue({ operationId: other, status: 'failed' })
  await vi.advanceTimersByTimeAsync(6000)
  expect(onSettled).toHaveBeenLastCalledWith(other, expect.stringMatching(/^Not sent/))
})

it('sends nothing that it could not remember', async () => {
  stored.set('draft:native-send', JSON.stringify([{ operationId: first, body: ' ' }]))
  await expect(open().post(reply(other))).rejects.toThrow(/^Original operation unavailable/)

  stored.clear()
  storage.isFull = true
  const full = open()
  await expect(full.post(reply(first))).rejects.toThrow('mobile.requestFailed')
  storage.isFull = false
  await expect(full.post(reply(first, '布'.repeat(683)))).rejects.toThrow('Maximum: 2048 UTF-8 bytes.')
  expect(send).not.toHaveBeenCalled()
})

it('learns from the messages what became of a stored reply', async () => {
  stored.set('draft:native-send', JSON.stringify({ operationId: first, body: 'Hello' }))
  open()
  state.messages = [message(first, { status: 'read' })]
  await nextTick()
  expect(pending()).toEqual([])
  expect(onSettled).toHaveBeenCalledWith(first, undefined)

  // Ignore a colleague's reply, and a withdrawn reply, which has no text.
  state.messages = [message(other, { senderManagerId: 7 }), message(other, { ID: 10, status: 'revoked' })]
  await nextTick()
  expect(pending()).toEqual([])
  state.messages = [message(other, { senderManagerId: 42 })]
  await nextTick()
  expect(pending()).toEqual([{ operationId: other, body: 'Hello' }])
})

it.each([
  [{ code: 0, data: { status: 'ACCEPTED' } }, 'success'],
  [{ code: 200, data: {} }, 'unknown'],
  [{ code: 429, data: {} }, 'failed'],
  [{ code: 503, data: {} }, 'unknown'],
  [{ code: 503, data: { errorCode: 'NATIVE_KF_NOT_SENT' } }, 'failed'],
  [{ code: 0, data: { status: 'unknown', errorCode: 'NATIVE_KF_NOT_SENT' } }, 'unknown'],
  [{ status: 'failed', operationId: first }, 'failed'],
  [new Error('lost'), 'unknown'],
])('reads %j as %s', (answer, outcome) => {
  expect(readNativeResult(answer).outcome).toBe(outcome)
})

it('takes only news of this conversation, and none that is older than what is known', () => {
  const news = {
    channelType: 'wechat-kf-native',
    source: 'wechat-kf-native',
    conversationId: '5',
    tenantId: 3,
    msgId: 9,
    status: 'read',
    updateTime: 20,
  }
  const messages = [message(first, { status: 'success', updateTime: 10 })]
  const apply = (change: object) => applyNativeStatusUpdate(messages, { ...news, ...change }, 5, '3')
  expect(apply({})?.[0]).toMatchObject({ deliveryStatus: 'read', statusUpdatedAt: 20 })
  for (const change of [
    { tenantId: 4 },
    { conversationId: 6 },
    { updateTime: 9 },
    { status: 'pending' },
    { msgId: 8 },
  ])
    expect(apply(change)).toBeUndefined()
})
