import { effectScope, nextTick, shallowReactive } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { inboxApi } from '@/api/inbox'
import { RequestError } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import type { TemplateSendPayload } from '@/domain/whatsappTemplates/rendering'
import { holdStorage, stored } from '@/platform/testing'
import type { Conversation } from '../conversation'
import { type ChatMessage, normalizeChatMessage } from '../messages/message'
import type { Chat } from '../useChat'
import { draftKeyOf } from './outbox'
import { buildReplyPayload } from './reply'
import { extractSentMessageId } from './sendAnswer'
import { useComposer } from './useComposer'

vi.mock('@/platform/pages', () => ({
  onTopPageChange: () => {},
  onPageShow: () => {},
  onPageHide: () => {},
}))

const post = vi.spyOn(inboxApi, 'sendMessage')
vi.spyOn(inboxApi, 'getMessageList').mockImplementation(() => Promise.reject(lost))
const state = shallowReactive({ messages: [] as readonly ChatMessage[], detail: {}, opened: true })
let isOnline = true
let isOpen = true
/** Ends when the chat has been read again. */
let reading: Promise<void> | undefined
let stop = () => {}
/** The id of the conversation. Each test uses another one. */
let id = 0

function open(fields: Partial<Conversation> = {}) {
  stop()
  const scope = effectScope()
  stop = () => scope.stop()
  const chat = { id, state, catchUp: async () => reading?.then(() => true) ?? isOnline } as unknown as Chat
  const conversation = { channelType: 'whatsapp', mayReply: true, ...fields } as Conversation
  return scope.run(() =>
    useComposer({
      chat,
      conversation: () => conversation,
      staff: () => ({ id: 42, name: '', avatar: '' }),
      isOpen: () => isOpen,
    }),
  )!
}

const lost = new RequestError('lost', { requestDispatched: true })
const answer = (ID = 0) => ({ code: 0, data: { message: { ID } } })
const sentRow = (row: object) =>
  normalizeChatMessage({ type: 'text', fromManager: 1, senderManagerId: 42, status: 'sent', ...row })
const list = async (...rows: object[]) => {
  state.messages = rows.map(sentRow)
  await nextTick()
}
const listSent = () => post.mock.calls.map(([{ content }]) => content)

beforeEach(() => {
  vi.useFakeTimers()
  holdStorage()
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('navigator', {})
  post.mockReset().mockResolvedValue(answer())
  state.messages = []
  isOnline = isOpen = true
  reading = undefined
  id++
})
afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

type Composer = ReturnType<typeof open>
/** Waits until the app has stopped looking for a lost reply. */
const settle = () => vi.advanceTimersByTimeAsync(7000)
async function write(composer: Composer, ...texts: string[]) {
  for (const text of texts) {
    composer.draft = text
    composer.sendText()
  }
  await settle()
}
const waiting = (composer: Composer) => composer.replies.map(({ text }) => text)

it('takes no other message for the one whose answer was lost, and lets nothing overtake it', async () => {
  const composer = open()
  // The user sends "ok" twice on purpose, the second time before the chat shows the first message.
  post.mockResolvedValueOnce(answer(11)).mockRejectedValueOnce(lost)
  await write(composer, 'ok', 'ok', 'thanks')
  expect(composer.error).toMatch(/^Delivery unconfirmed/)
  const others = [
    { ID: 11, content: 'ok' },
    { ID: 12, type: 'image', content: 'https://files.example/look.jpg' },
    { ID: 13, content: 'ok', fromManager: 0, fromCustomer: 1 },
    { ID: 14, content: 'ok', fromManager: 0, fromRobot: 1 },
    { ID: 15, content: 'ok', senderManagerId: 7 },
  ]
  await list(...others)
  expect(waiting(composer)).toEqual(['ok', 'thanks'])

  await list(...others, { ID: 16, content: 'ok', status: 'pending' })
  await vi.waitFor(() => expect(waiting(composer)).toEqual([]))
  expect(listSent()).toEqual(['ok', 'ok', 'thanks'])
  expect(composer.error).toBe('')
})

it('shows a reply only once while the chat is being read again', async () => {
  let end = () => {}
  reading = new Promise((resolve) => (end = resolve))
  post.mockResolvedValueOnce(answer(51))
  const composer = open()
  await write(composer, 'ok')
  expect(waiting(composer)).toEqual(['ok'])
  await list({ ID: 51, content: 'ok', status: 'pending' })
  expect(waiting(composer)).toEqual([])
  end()
  await settle()
})

it('knows a reply by its id if the server has changed its words', async () => {
  const composer = open()
  post.mockImplementationOnce(async () => {
    await list({ ID: 52, content: 'Tea &amp; cake', status: 'pending' })
    return { code: 0, data: { message: { ID: 52, status: 'pending' } } }
  })
  await write(composer, 'Tea & cake', 'At four?')
  expect(listSent()).toEqual(['Tea & cake', 'At four?'])
  expect(composer.error).toBe('')
})

it('stops looking for a lost reply although the clock was set back', async () => {
  const composer = open()
  post.mockRejectedValueOnce(lost)
  composer.draft = 'On Friday?'
  composer.sendText()
  await vi.advanceTimersByTimeAsync(1000)
  vi.setSystemTime(Date.now() - 3_600_000)
  await settle()
  expect(composer.sending).toBe(false)
  expect(composer.error).toMatch(/^Delivery unconfirmed/)
})

it('sends again only by a tap, and after a look', async () => {
  const composer = open()
  post.mockRejectedValueOnce(lost)
  await write(composer, 'On Friday?')
  // Sending another text must not send the lost reply again.
  await write(composer, 'Hello?')
  expect(listSent()).toEqual(['On Friday?'])
  isOnline = false
  await composer.repeatFirst()
  expect(listSent()).toEqual(['On Friday?'])

  // A colleague has taken over the chat. The lost reply must not return to the composer as if it wasn't sent.
  isOnline = true
  isOpen = false
  await composer.repeatFirst()
  expect([waiting(composer), composer.draft]).toEqual([['On Friday?', 'Hello?'], ''])

  isOpen = true
  await list({ ID: 11, content: 'On Friday?', status: 'fail' })
  await composer.repeatFirst()
  expect(listSent()).toEqual(['On Friday?', 'On Friday?', 'Hello?'])
})

it('gives back what was surely not sent, before what was typed meanwhile', async () => {
  const composer = open()
  await list({ ID: 9, content: 'Both', fromManager: 0, fromCustomer: 1 })
  composer.quoted = state.messages[0]
  post.mockImplementationOnce(() => {
    composer.draft = 'How wi'
    return Promise.reject(new RequestError('Forbidden word', { requestDispatched: true, statusCode: 400 }))
  })
  await write(composer, 'I refuse', 'On Friday')
  expect([composer.draft, composer.quoted?.id]).toEqual(['I refuse\nOn Friday\nHow wi', 9])
  expect(composer.error).toBe('Not sent. Draft saved.: Forbidden word')
})

it('no longer says why something was not sent after the user has deleted it', async () => {
  const composer = open()
  const refusal = new RequestError('Forbidden', { requestDispatched: true, statusCode: 400 })
  post.mockRejectedValue(refusal)
  await write(composer, 'I refuse')
  expect(composer.error).toContain('Forbidden')
  composer.draft = ''
  expect(composer.error).toBe('')

  composer.sendReply({ id: 'a', msgType: 'image', text: 'https://files.example/look.jpg' })
  await settle()
  expect(composer.error).toContain('Forbidden')
  composer.dropFile('a')
  expect(composer.error).toBe('')
})

it('sends nothing by itself that the app was closed with', async () => {
  const left = { id: 'a', msgType: 'text', text: 'Yes', after: 10 }
  const unsent = [
    { id: 'b', msgType: 'text', text: 'On Friday' },
    { id: 'c', msgType: 'image', text: 'https://files.example/look.jpg' },
  ]
  for (const reply of [left, ...unsent])
    stored.set(`${draftKeyOf(id)}:outbox:${reply.id}`, JSON.stringify(reply))
  const composer = open()
  await settle()
  expect(composer.error).toMatch(/^Delivery unconfirmed/)
  expect([waiting(composer), composer.draft]).toEqual([['Yes'], 'On Friday'])
  expect(composer.files).toEqual([unsent[1]])
  await list({ ID: 31, content: 'Yes' })
  expect([waiting(composer), composer.error]).toEqual([[], ''])
  expect(post).not.toHaveBeenCalled()
})

it('sends nothing by itself that waited when the user signed out, and still tells what was refused', async () => {
  Object.assign(sessionStore, { token: 'a', user: { ID: 42 } })
  const composer = open()
  const refusal = new RequestError('Forbidden word', { requestDispatched: true, statusCode: 400 })
  post.mockReturnValueOnce(new Promise((_, reject) => setTimeout(() => reject(refusal), 10_000)))
  await write(composer, 'Yes', 'On Friday')
  Object.assign(sessionStore, { token: '', user: null })
  await settle()
  Object.assign(sessionStore, { token: 'b', user: { ID: 42 }, authRevision: 1 })
  const next = open()
  await settle()
  expect([listSent(), waiting(next), next.draft]).toEqual([['Yes'], [], 'Yes\nOn Friday'])
  expect(next.error).toContain('Forbidden word')
})

it('lets another tab send for as long as it needs, unless that tab sleeps', async () => {
  const request = (_: string, { signal }: { signal: AbortSignal }) =>
    new Promise((_, reject) => signal.addEventListener('abort', reject))
  vi.stubGlobal('navigator', { locks: { request } })
  const sendElsewhere = () => {
    stored.delete([...stored.keys()][0]!)
    window.dispatchEvent(Object.assign(new Event('storage'), { key: null }))
  }
  const composer = open()
  await write(composer, 'Yes', 'On Friday')
  sendElsewhere()
  await vi.advanceTimersByTimeAsync(30_000)
  expect([listSent(), waiting(composer)]).toEqual([[], ['On Friday']])
  await vi.advanceTimersByTimeAsync(30_000)
  expect([listSent(), composer.sending]).toEqual([['On Friday'], false])

  // The chat is opened while another tab is sending. What waits there must not move to the composer.
  id++
  const left = [
    { id: 'a', msgType: 'text', text: 'Yes', after: 10 },
    { id: 'b', msgType: 'text', text: 'On Friday' },
  ]
  for (const reply of left) stored.set(`${draftKeyOf(id)}:outbox:${reply.id}`, JSON.stringify(reply))
  const next = open()
  await settle()
  sendElsewhere()
  await vi.advanceTimersByTimeAsync(30_000)
  expect([waiting(next), next.draft]).toEqual([['On Friday'], ''])
})

it('looks for a lost template before it sends it again, and sends another one at once', async () => {
  const composer = open()
  const send = async (day: string, templateCode = 'c') => {
    const template = { templateCode, templateParamsJson: day }
    void composer.template.run({ content: '{}', template } as TemplateSendPayload)
    await settle()
  }
  post.mockRejectedValueOnce(lost)
  await send('Friday')
  // Without a connection, the app can't check whether the first template has arrived, so it sends nothing.
  isOnline = false
  await send('Friday')
  expect(composer.template.error).toMatch(/^Delivery unconfirmed/)
  isOnline = true
  const arrive = (ID: number) =>
    list({ ID, type: 'template', content: '{"templateCode":"c"}', status: 'pending' })
  await arrive(41)
  await send('Friday')
  expect([composer.template.error, post.mock.calls.length]).toEqual(['', 1])

  const others = [
    ['Saturday', 'c'],
    ['Friday', 'd'],
  ] as const
  for (const [index, [day, code]] of others.entries()) {
    post.mockReset().mockRejectedValueOnce(lost).mockResolvedValue(answer())
    await send('Friday')
    await arrive(42 + index)
    await send(day, code)
    expect(post).toHaveBeenCalledTimes(2)
  }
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

it('finds the id of a sent message in answers and failures', () => {
  const answers = [
    { data: { message: { ID: 12 } } },
    { data: { data: { msgId: '12' }, messageId: 0 } },
    Object.assign(new Error('late'), { data: { data: { retryMessageId: 12 } } }),
    { response: { data: { data: { message: { ID: 12 } } } } },
  ]
  expect(answers.map(extractSentMessageId)).toEqual([12, 12, 12, 12])
  expect(extractSentMessageId({ ID: -1, data: { messageId: 'x' } })).toBeUndefined()
})
