import { effectScope, nextTick, shallowReactive } from 'vue'
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import { inboxApi } from '@/api/inbox'
import { RequestError } from '@/core/requestError'
import { type ChatMessage, normalizeChatMessage } from '@/domain/messages/message'
import { holdStorage } from '@/platform/testing'
import type { Conversation } from '../conversation'
import type { Chat } from '../useChat'
import { buildReplyPayload } from './reply'
import { useComposer } from './useComposer'
import { UnconfirmedDelivery, useDelivery } from './useDelivery'

/** What happens when the page is shown. */
const shown = vi.hoisted(() => [] as (() => unknown)[])
vi.mock('@/platform/pages', () => ({
  onTopPageChange: () => {},
  onPageShow: (callback: () => unknown) => shown.push(callback),
  onPageHide: () => {},
}))

const post = vi.spyOn(inboxApi, 'sendMessage')
const state = shallowReactive({ messages: [] as readonly ChatMessage[], detail: {} })
let isOnline = true
/** What the next look at the server finds. */
let late: object[] = []
const chat = {
  id: 5,
  state,
  catchUp: async () => {
    if (isOnline && late.length) state.messages = late.map(sentRow)
    return isOnline
  },
} as unknown as Chat
const scope = effectScope()
const open = (isWords: boolean) => scope.run(() => useDelivery(chat, () => 42, isWords))!

const lost = new RequestError('lost', { requestDispatched: true })
const words = (content: string) => ({ conversationId: 5, content, msgType: 'text' }) as const
const sentRow = (row: object) =>
  normalizeChatMessage({ type: 'text', fromManager: 1, senderManagerId: 42, status: 'sent', ...row })
const list = async (...rows: object[]) => {
  state.messages = rows.map(sentRow)
  await nextTick()
}

beforeEach(async () => {
  post.mockReset()
  await list()
})
afterAll(() => scope.stop())

it('takes no other message for the one whose answer was lost', async () => {
  const replies = open(true)
  const onArrival = vi.fn()
  // The same words on purpose, before the chat lists the first ones.
  post.mockResolvedValueOnce({ code: 0, data: { message: { ID: 11 } } })
  await replies.send(words('ok'), 'ok', onArrival)
  post.mockRejectedValueOnce(lost)
  await expect(replies.send(words('ok'), 'ok', onArrival)).rejects.toThrow(UnconfirmedDelivery)
  const others = [
    { ID: 11, content: 'ok' },
    { ID: 12, type: 'image', content: 'https://files.example/look.jpg' },
    { ID: 13, content: 'ok', fromManager: 0, fromCustomer: 1 },
    { ID: 14, content: 'ok', fromManager: 0, fromRobot: 1 },
  ]
  await list(...others)
  expect(onArrival).not.toHaveBeenCalled()

  await list(...others, { ID: 15, content: 'ok' })
  expect(onArrival).toHaveBeenCalledOnce()
})

it('sends a template again only when it is filled with other words', async () => {
  const templates = open(false)
  const send = (day: string) =>
    templates.send({ conversationId: 5, content: '{}', msgType: 'template' }, '"code"', () => {}, {
      key: day,
    })
  post.mockRejectedValueOnce(lost).mockResolvedValue({ code: 0, data: {} })
  await expect(send('Friday')).rejects.toThrow(UnconfirmedDelivery)
  // While nobody can look whether it is there, it waits.
  isOnline = false
  await expect(send('Friday')).rejects.toThrow(UnconfirmedDelivery)
  isOnline = true
  await list({ ID: 11, type: 'template', content: '{"code":1}', status: 'pending' })
  await send('Saturday')
  await send('Friday')
  expect(post).toHaveBeenCalledTimes(2)
})

it('sends again what is there, but has failed', async () => {
  const replies = open(true)
  const send = () => replies.send(words('ok'), 'ok', () => {})
  post.mockRejectedValueOnce(lost).mockResolvedValue({ code: 0, data: {} })
  await expect(send()).rejects.toThrow(UnconfirmedDelivery)
  await list({ ID: 11, content: 'ok', status: 'fail' })
  await send()
  expect(post).toHaveBeenCalledTimes(2)
})

it('sends the rest alone of a text whose beginning has arrived', async () => {
  holdStorage()
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('navigator', {})
  const conversation = { channelType: 'whatsapp', mayReply: true } as Conversation
  const composer = scope.run(() =>
    useComposer({
      chat,
      conversation: () => conversation,
      staff: () => ({ id: 42, name: '', avatar: '' }),
      isOpen: () => true,
    }),
  )!
  isOnline = false
  vi.spyOn(inboxApi, 'getMessageList').mockRejectedValue(lost)
  post.mockRejectedValueOnce(lost).mockResolvedValue({ code: 0, data: {} })
  composer.draft = ' ok'
  await composer.sendText()
  composer.draft += 'thanks'
  isOnline = true
  late = [{ ID: 11, content: 'ok' }]
  await composer.sendText()
  expect(post.mock.lastCall?.[0]).toMatchObject({ content: 'thanks' })
  expect(composer.draft).toBe('')

  // What was entered before the first could be found follows it by itself.
  late = []
  post.mockRejectedValueOnce(lost)
  composer.draft = 'See you'
  const sending = composer.sendText()
  composer.draft += 'tomorrow'
  void composer.sendText()
  await sending
  expect(composer.text.error).toMatch(/^Delivery unconfirmed/)
  await list({ ID: 12, content: 'See you' })
  await vi.waitFor(() => expect(composer.draft).toBe(''))
  expect(post.mock.lastCall?.[0]).toMatchObject({ content: 'tomorrow' })

  // Words that were taken back on their way, and then failed, hold up no others.
  post.mockImplementationOnce(() => {
    composer.draft = 'On Friday'
    void composer.sendText()
    return Promise.reject(lost)
  })
  composer.draft = 'Hello'
  await composer.sendText()
  expect(post.mock.lastCall?.[0]).toMatchObject({ content: 'On Friday' })
  expect(composer.draft).toBe('')
})

it('takes no reply on a native account for a shorter one that got lost', async () => {
  holdStorage()
  vi.stubGlobal('window', new EventTarget())
  const conversation = { channelType: 'wechat-kf-native', isNative: true, mayReply: true } as Conversation
  shown.length = 0
  const composer = scope.run(() =>
    useComposer({
      chat,
      conversation: () => conversation,
      staff: () => ({ id: 42, name: '', avatar: '' }),
      isOpen: () => true,
    }),
  )!
  post.mockRejectedValueOnce(lost)
  composer.draft = 'Yes.'
  await composer.sendText()
  await Promise.all(shown.map((show) => show()))
  composer.draft = 'Yes. On Friday.'
  await list({ ID: 11, content: 'Yes. On Friday.' })
  expect(composer.draft).toBe('Yes. On Friday.')
})

it('answers the newest e-mail that came in', () => {
  const mail = (id: number, direction: string, hour: number) => ({
    ...normalizeChatMessage({ ID: id, createdAt: `2026-12-20T0${hour}:00:00Z` }),
    direction,
    sourceMessageId: id + 90,
  })
  const conversation = { isEmail: true, mayReply: true } as Conversation
  const mails = [mail(3, 'inbound', 7), mail(2, 'inbound', 8), mail(4, 'outbound', 9)] as ChatMessage[]
  expect(buildReplyPayload('5 < 6', conversation, mails, 5)).toMatchObject({
    content: '<p>5 &lt; 6</p>',
    emailReply: { sourceMessageId: 92 },
  })
})
