import { effectScope, nextTick, shallowReactive } from 'vue'
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import { inboxApi } from '@/api/inbox'
import { RequestError } from '@/core/requestError'
import { type ChatMessage, normalizeChatMessage } from '@/domain/messages/message'
import type { Chat } from '../useChat'
import { UnconfirmedDelivery, useDelivery } from './useDelivery'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {}, onPageShow: () => {}, onPageHide: () => {} }))

const post = vi.spyOn(inboxApi, 'sendMessage')
const state = shallowReactive({ messages: [] as readonly ChatMessage[], detail: {} })
const chat = { id: 5, state, catchUp: async () => true } as unknown as Chat
const scope = effectScope()
const open = (isWords: boolean) => scope.run(() => useDelivery(chat, () => 42, isWords))!

const lost = new RequestError('lost', { requestDispatched: true })
const words = (content: string) => ({ conversationId: 5, content, msgType: 'text' }) as const
const list = async (...rows: object[]) => {
  state.messages = rows.map((row) =>
    normalizeChatMessage({ type: 'text', fromManager: 1, senderManagerId: 42, status: 'sent', ...row }),
  )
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
  const photo = { ID: 12, type: 'image', content: 'https://files.example/look.jpg' }
  await list({ ID: 11, content: 'ok' }, photo)
  expect(onArrival).not.toHaveBeenCalled()

  await list({ ID: 11, content: 'ok' }, photo, { ID: 13, content: 'ok' })
  expect(onArrival).toHaveBeenCalledOnce()
})

it('sends a template again only when it is filled with other words', async () => {
  const templates = open(false)
  const send = (day: string) =>
    templates.send({ conversationId: 5, content: '{}', msgType: 'template' }, '"code"', () => {}, day)
  post.mockRejectedValueOnce(lost).mockResolvedValue({ code: 0, data: {} })
  await expect(send('Friday')).rejects.toThrow(UnconfirmedDelivery)
  await list({ ID: 11, type: 'template', content: '{"code":1}', status: 'pending' })
  await send('Saturday')
  await send('Friday')
  expect(post).toHaveBeenCalledTimes(2)
})
