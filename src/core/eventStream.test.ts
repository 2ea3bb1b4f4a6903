import { beforeEach, describe, expect, test, vi } from 'vitest'
import { relaunch } from '@/platform/pages'
import { writeStored } from '@/platform/storage'
import { createSseParser, openEventStream, type ProxyStreamEvent } from './eventStream'
import { sessionStore } from './session'
import { holdSession, serve } from './testing'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

/** Feeds the chunks to a new parser, and returns the events. */
function parse(...chunks: (string | Uint8Array)[]): ProxyStreamEvent[] {
  const events: ProxyStreamEvent[] = []
  const parser = createSseParser((event) => events.push(event))
  for (const chunk of chunks) parser.feed(chunk)
  parser.finish()
  return events
}

const bytes = (text: string) => new TextEncoder().encode(text)
const message = (data: string) => ({ event: 'message', data })

describe('a stream is cut into events', () => {
  test.each<[string, string, ProxyStreamEvent[]]>([
    ['one after the other', 'data: a\n\ndata:b\n\n', [message('a'), message('b')]],
    ['lines joined, one blank dropped', 'data:  a\ndata: b\n\n', [message(' a\nb')]],
    [
      'with name and id',
      'id: 7\nevent:  tool.call \ndata: a\n\n',
      [{ id: '7', event: 'tool.call', data: 'a' }],
    ],
    ['which inherit nothing', 'id: 7\nevent: x\n\ndata: a\n\n', [message('a')]],
    ['an empty or broken id counts as none', 'id: \0\nid:\ndata: a\n\n', [message('a')]],
    ['nothing without data', ': comment\nevent: x\nretry: 5\n\n', []],
    ['the last one may lack its blank line', 'data: a', [message('a')]],
    ['an empty stream', '', []],
  ])('%s', (_, text, events) => {
    expect(parse(text)).toEqual(events)
    // The network may split the text after any byte.
    const crlf = bytes(text.replaceAll('\n', '\r\n'))
    expect(parse(...Array.from(crlf, (_, at) => crlf.slice(at, at + 1)))).toEqual(events)
  })

  test('a character split between two chunks arrives whole, and one that is cut off fails', () => {
    const character = bytes('张')
    expect(parse('data: ', character.slice(0, 1), character.slice(1))).toEqual([message('张')])
    expect(() => parse('data: ', character.slice(0, 2))).toThrow('mobile.emptyResponse')
    expect(() => parse(character.slice(1))).toThrow(TypeError)
  })
})

describe('an open stream', () => {
  beforeEach(() => {
    vi.mocked(relaunch).mockClear()
    holdSession('token-1')
  })

  const open = (options: Partial<Parameters<typeof openEventStream>[1]> = {}) =>
    openEventStream(`${sessionStore.apiBase}/chat`, {
      method: 'POST',
      body: '{}',
      onmessage: () => {},
      ...options,
    })

  test('hands over each event as it arrives, after the reply was accepted', async () => {
    let finish = () => {}
    await serve(({ method, body }, response) => {
      response.writeHead(200, { 'content-type': 'text/event-stream', 'new-token': 'token-2' })
      response.write(`data: ${method} ${body.toString()}\n\n`)
      finish = () => response.end('data: last')
      return undefined
    })
    const seen: string[] = []
    await open({
      onopen: async (reply) => void seen.push(`${reply.status} ${reply.headers.get('Content-Type')}`),
      onmessage: ({ data }) => {
        seen.push(data)
        finish()
      },
    })
    expect(seen).toEqual(['200 text/event-stream', 'POST {}', 'last'])
    expect(sessionStore.token).toBe('token-2')
  })

  test('ends with the first failure, and closes the connection', async () => {
    const closed = vi.fn()
    await serve((_, response) => {
      response.on('close', closed)
      response.write('data: a\n\n')
      return undefined
    })
    const failing = () => {
      throw new Error('not JSON')
    }
    await expect(open({ onmessage: failing })).rejects.toThrow('not JSON')
    await vi.waitUntil(() => closed.mock.calls.length === 1, 30_000)

    const controller = new AbortController()
    const aborted = open({ signal: controller.signal, onmessage: () => controller.abort() })
    await expect(aborted).rejects.toMatchObject({ name: 'AbortError' })
    await vi.waitUntil(() => closed.mock.calls.length === 2, 30_000)
  })

  test('ends when its line falls silent, before the reply or within it', async () => {
    await serve((call, response) => {
      if (call.body.toString() === 'answer') response.write('data: a\n\n')
      return undefined
    })
    for (const body of ['answer', 'nothing'])
      await expect(open({ body, silence: 50 })).rejects.toMatchObject({ name: 'TimeoutError' })
  })

  test('may be silent while the server waits for the user', async () => {
    await serve((_, response) => {
      setTimeout(() => response.end('data: a'), 500)
      return undefined
    })
    const onmessage = vi.fn()
    await open({ silence: 200, isPaused: () => true, onmessage })
    expect(onmessage).toHaveBeenCalledOnce()
  })

  test('that the server refuses ends the session, unless it is another one by now', async () => {
    await serve({ status: 401, body: { code: 'unauthorized' } })
    const refuse = async (reply: { text: () => Promise<string> }) => {
      throw new Error(await reply.text())
    }
    const late = open({ onopen: refuse })
    holdSession('token-2')
    await expect(late).rejects.toThrow('unauthorized')
    expect(sessionStore.token).toBe('token-2')
    // Another tab has renewed the session.
    writeStored('vizozedar:mobile:session', { token: 'token-3', user: { ID: '7', tenantId: '3' } })
    await expect(open({ onopen: refuse })).rejects.toThrow('unauthorized')
    expect(sessionStore.token).toBe('token-3')
    await expect(open({ onopen: refuse })).rejects.toThrow('unauthorized')
    expect(sessionStore.token).toBe('')
    expect(relaunch).toHaveBeenCalledTimes(1)
  })
})
