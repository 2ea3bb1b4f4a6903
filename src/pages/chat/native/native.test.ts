import { effectScope, nextTick, shallowReactive } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { inboxApi } from '@/api/inbox'
import { sessionStore } from '@/core/session'
import { type ChatMessage, normalizeChatMessage } from '@/domain/messages/message'
import { toasts } from '@/platform/prompts'
import { holdStorage, storage, stored } from '@/platform/testing'
import type { SentWords } from '../sending/useDraft'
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
const dropDraft = vi.fn()
/** With what the composer's text begins that may have gone out. */
let sent: SentWords | undefined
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
      draft: () => ({ drop: dropDraft, mark: () => {}, sent: () => sent, unmark: () => {} }),
      onArrival: () => {},
      staffId: () => 42,
      about: () => '王芳',
    }),
  )!
}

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
const first = '11111111-1111-4111-8111-111111111111'
const pending = () =>
  JSON.parse(stored.get('draft:native-send') ?? '[]') as { body: string; operationId: string }[]

beforeEach(() => {
  vi.useFakeTimers()
  holdStorage()
  sessionStore.locale = 'en'
  state.messages = []
  sent = undefined
  for (const mock of [send, ask, dropDraft]) mock.mockReset()
})
afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('asks about a reply instead of sending it again, until its result is known', async () => {
  const native = open()
  send.mockResolvedValue({ code: 0, data: { status: 'success' } })
  ask.mockResolvedValue({ code: 0, data: { status: 'success', operationId: first } })
  await native.send(' Hello ')
  // A success counts only for the operation that it names.
  expect(pending()).toEqual([{ body: 'Hello', operationId: expect.any(String) as string }])
  expect(native.notice).toMatch(/^Send result unknown/)

  await native.send('Hello')
  // Nor does it go out with what was typed on since.
  sent = { typed: 'Hello', after: 0 }
  await native.send('Hello Hana')
  expect([send.mock.calls.length, ask.mock.calls.length]).toEqual([1, 2])

  const [{ operationId } = { operationId: '' }] = pending()
  // A question that is refused says nothing about the reply.
  ask.mockResolvedValue({ code: 404, data: {} })
  await vi.advanceTimersByTimeAsync(2000)
  expect(pending()).toHaveLength(1)
  ask.mockResolvedValue({ operationId, status: 'accepted' })
  await vi.advanceTimersByTimeAsync(2000)
  expect(pending()).toEqual([])
  expect(dropDraft).toHaveBeenCalledWith('Hello')
  expect([native.notice, native.error]).toEqual(['', ''])
})

it('gives up asking after half a minute, and begins again when there is reason to', async () => {
  const native = open()
  send.mockRejectedValue(new Error('lost'))
  ask.mockRejectedValue(new Error('lost'))
  await native.send('Hello')
  await vi.advanceTimersByTimeAsync(120_000)
  expect(ask).toHaveBeenCalledTimes(15)
  await native.check()
  expect(ask).toHaveBeenCalledTimes(16)

  // What follows goes out alone once the reply stands in the chat, and not before.
  sent = { typed: 'Hello', after: 0 }
  dropDraft.mockImplementation(() => (sent = undefined))
  await native.send('Hello Hana')
  expect(send).toHaveBeenCalledOnce()
  state.messages = [message(pending()[0]?.operationId ?? '', { status: 'pending' })]
  await native.send('Hello Hana')
  expect(send.mock.lastCall?.[0]).toMatchObject({ content: 'Hana' })
})

it('keeps what another page of the chat has sent while this one waits for an answer', async () => {
  let answer: (value: unknown) => void = () => {}
  send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const left = open()
  const sent = left.send('Hello')
  const [operation] = pending()
  send.mockRejectedValueOnce(new Error('lost'))
  ask.mockRejectedValue(new Error('lost'))
  const next = open()
  await next.send('Hello')
  await next.send('Are you there?')
  expect(send).toHaveBeenCalledTimes(2)
  answer({ code: 0, data: { status: 'success', operationId: operation?.operationId } })
  await sent
  expect(pending().map(({ body }) => body)).toEqual(['Are you there?'])
})

it('takes no reply for refused that the server does not have yet', async () => {
  let answer: (value: unknown) => void = () => {}
  send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const native = open()
  const sending = native.send('Hello')
  const [{ operationId } = { operationId: '' }] = pending()
  ask.mockResolvedValue({ operationId, status: 'failed', errorCode: 'NATIVE_KF_NOT_SENT' })
  await native.check()
  expect([pending().length, native.error]).toEqual([1, ''])
  answer({ operationId, status: 'success' })
  await sending
  expect(pending()).toEqual([])
})

it('tells a plain refusal, and lets the text be sent anew', async () => {
  const native = open()
  send.mockResolvedValue({ code: 400, data: { errorCode: 'NATIVE_KF_WINDOW_EXPIRED' } })
  await native.send('Hello')
  expect(native.error).toMatch(/^The 48-hour window has closed/)
  expect(pending()).toEqual([])
  expect(dropDraft).not.toHaveBeenCalled()
})

it('tells of a refusal that comes after the chat was left', async () => {
  send.mockResolvedValue({ code: 0, data: { status: 'pending' } })
  await open().send('Hello')
  stop()
  const [{ operationId } = { operationId: '' }] = pending()
  ask.mockResolvedValue({ operationId, status: 'failed' })
  await vi.advanceTimersByTimeAsync(6000)
  expect(toasts.at(-1)?.text).toMatch(/^王芳: Not sent/)
})

it('sends nothing that it could not remember', async () => {
  stored.set('draft:native-send', JSON.stringify([{ operationId: first, body: ' ' }]))
  const refused = open()
  await refused.send('Hello')
  expect(refused.error).toMatch(/^Original operation unavailable/)

  stored.clear()
  storage.isFull = true
  const full = open()
  await full.send('Hello')
  expect(full.error).toBe('mobile.requestFailed')
  storage.isFull = false
  await full.send('布'.repeat(683))
  expect(full.error).toBe('Maximum: 2048 UTF-8 bytes.')
  expect(send).not.toHaveBeenCalled()
})

it('learns from the messages what became of a stored reply', async () => {
  stored.set('draft:native-send', JSON.stringify({ operationId: first, body: 'Hello' }))
  const native = open()
  state.messages = [message(first, { status: 'read' })]
  await nextTick()
  expect(pending()).toEqual([])
  expect(dropDraft).toHaveBeenCalledWith('Hello')

  // A colleague's reply is none of ours, and a withdrawn one has no text that could be asked about.
  const other = '22222222-2222-4222-8222-222222222222'
  state.messages = [message(other, { senderManagerId: 7 }), message(other, { ID: 10, status: 'revoked' })]
  await nextTick()
  expect(pending()).toEqual([])
  state.messages = [message(other, { senderManagerId: 42 })]
  await nextTick()
  expect(pending()).toEqual([{ operationId: other, body: 'Hello' }])
  expect(native.error).toBe('')

  // The next one needn't wait for an answer that may never come.
  send.mockReturnValueOnce(new Promise(() => {}))
  void native.send('Are you there?')
  expect(native.sending).toBe(true)
  state.messages = [message(pending().at(-1)?.operationId ?? '', { status: 'read' })]
  await nextTick()
  expect(native.sending).toBe(false)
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
