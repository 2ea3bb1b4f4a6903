import { beforeEach, expect, test, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { holdSession, serve } from '@/core/testing'
import { platformAssistantApi } from './platformAssistantApi'
import type { AssistantStreamEvent } from './records'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))
beforeEach(() => holdSession('token-1'))

const question = { query: 'Who waits?', pageContext: { route: 'mobile', title: undefined } } as const

async function chat(status: number, type: string, body: string) {
  const calls = await serve({ status, headers: { 'content-type': type }, body })
  const events: AssistantStreamEvent[] = []
  const ended = platformAssistantApi.chat('a/b', question, new AbortController().signal, (event) =>
    events.push(event),
  )
  return { calls, events, ended }
}

test('a question is sent with the session, and its reply arrives event by event', async () => {
  const stream = 'id: 1\nevent: message.delta\ndata: {"text":"Hi"}\n\n: still here\n\ndata: {}\n\n'
  const { calls, events, ended } = await chat(200, 'Text/Event-Stream ; charset=utf-8', stream)
  await ended
  expect(events).toEqual([
    { id: '1', type: 'message.delta', data: { text: 'Hi' } },
    { id: '', type: 'message', data: {} },
  ])
  expect(calls[0]).toMatchObject({
    method: 'POST',
    url: '/api/platform-assistant/sessions/a%2Fb/chat',
    headers: { accept: 'text/event-stream', 'x-token': 'token-1', 'x-lang': sessionStore.locale },
  })
  expect(JSON.parse(String(calls[0]?.body))).toEqual({
    query: 'Who waits?',
    pageContext: { route: 'mobile' },
  })
})

const stream = 'text/event-stream'
const json = 'application/json'

test.each<[string, number, string, string, string]>([
  ['a code in a short body wins', 200, json, '{"code":"insufficient_points"}', 'insufficient_points'],
  [
    'a longer body is a page of some proxy',
    503,
    json,
    `{"code":"conflict"}${' '.repeat(16_384)}`,
    'platform_assistant_unavailable',
  ],
  ['a page in place of a stream', 200, 'text/html', '<html>', 'invalid_event'],
  ['a type that only begins alike', 200, 'text/event-streams', 'data: {}\n\n', 'invalid_event'],
  ['a list in place of a record', 200, stream, 'data: {}\n\ndata: [1]\n\ndata: {}\n\n', 'invalid_event'],
  ['no event at all', 200, stream, ': comment\n\nevent: done\n\n', 'empty_response'],
])('a reply is refused: %s', async (_, status, type, body, code) => {
  const { events, ended } = await chat(status, type, body)
  await expect(ended).rejects.toMatchObject({ name: 'AssistantRequestError', code, status })
  expect(events.length).toBeLessThan(2)
})
