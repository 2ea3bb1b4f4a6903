import { describe, expect, test } from 'vitest'
import { joinEarlierPage, joinSessionPage, readMessagePage, readSessionPage } from './pastPages'

const sessions = (total: unknown, ...rows: [id: string, time: number][]) =>
  readSessionPage({
    total,
    sessions: rows.map(([sessionId, updatedAtUnixMs]) => ({ sessionId, updatedAtUnixMs })),
  })
const idsOf = (page: ReturnType<typeof sessions>) => page.sessions.map(({ sessionId }) => sessionId).join('')

describe('the list of past conversations', () => {
  test('stands newest first, each once, and counts no fewer than it shows', () => {
    const first = sessions('3', ['a', 30], ['b', 20])
    const joined = joinSessionPage(first.sessions, sessions(2, ['b', 40], ['c', 10]))
    expect(idsOf(joined)).toBe('bac')
    expect(joined.total).toBe(3)
  })

  test('asks no further when a page brings nothing new', () => {
    const { sessions: loaded } = sessions(3, ['a', 30])
    expect(() => joinSessionPage(loaded, sessions(3, ['a', 30]))).toThrow()
    expect(() => joinSessionPage([], sessions(3))).toThrow()
    expect(joinSessionPage(loaded, sessions(1)).total).toBe(1)
  })

  test('may have none, and then no list either', () => {
    expect(readSessionPage({ sessions: null, total: '0' })).toEqual({ sessions: [], total: 0 })
  })

  test.each([
    {},
    { sessions: null, total: 2 },
    { sessions: [], total: -1 },
    { sessions: [], total: '' },
    { sessions: [{ sessionId: 5 }], total: 1 },
  ])('is refused as a whole when it is %j', (answer) => expect(() => readSessionPage(answer)).toThrow())
})

describe('a past conversation', () => {
  const row = (messageId: string, more: object = {}) => ({
    messageId,
    role: 'assistant',
    content: '',
    status: 'completed',
    ...more,
  })
  const read = (rows: unknown, nextBefore?: string) => {
    let number = 0
    return readMessagePage({ messages: rows, nextBefore }, () => ++number)
  }

  test('shows what was said, each message once and a reply that broke off as such', () => {
    const page = read([
      row('a'),
      row('t', { role: 'tool', content: null }),
      row('b', { status: 'streaming' }),
      row('a', { content: 'new' }),
    ])
    expect(page.messages).toEqual([
      { messageId: 'a', role: 'assistant', content: 'new', status: 'completed', anchor: 'history-3' },
      {
        messageId: 'b',
        role: 'assistant',
        content: '',
        status: 'interrupted',
        failure: 'assistantInterrupted',
        anchor: 'history-2',
      },
    ])
  })

  test.each([undefined, [row('')], [row('a', { content: undefined })]])(
    'is refused when a message is broken: %j',
    (rows) => {
      expect(() => read(rows)).toThrow()
    },
  )

  test('is paged back until there is nothing earlier, and never in circles', () => {
    const { messages: shown } = read([row('b'), row('c')])
    const join = (...page: Parameters<typeof read>) => joinEarlierPage(shown, read(...page), 'from-b')
    expect(
      join([row('a'), row('b')], 'from-a')
        .messages.map(({ messageId }) => messageId)
        .join(''),
    ).toBe('abc')
    expect(join([row('a')], 'from-a').nextBefore).toBe('from-a')
    // After a page with only tool messages, there may be earlier messages. An empty page is the end.
    expect(join([row('t', { role: 'tool' })], 'from-a').nextBefore).toBe('from-a')
    expect(join([], 'from-a').nextBefore).toBe('')
    expect(() => join([row('a')], 'from-b')).toThrow()
    expect(() => join([row('c')], 'from-a')).toThrow()
  })
})
