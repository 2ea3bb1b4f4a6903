import { nextTick } from 'vue'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { relaunch } from '@/platform/pages'
import { connectMessageSocket, type SocketFrame } from './messageSocket'
import { clearSession, sessionStore } from './session'
import { holdSession } from './testing'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

const sockets: FakeSocket[] = []

class FakeSocket extends EventTarget {
  static readonly OPEN = 1
  readyState = 0
  closedWith = 0
  readonly sent: SocketFrame[] = []

  constructor(readonly url: string) {
    super()
    sockets.push(this)
  }

  send(text: string) {
    this.sent.push(JSON.parse(text) as SocketFrame)
  }

  close(code: number) {
    this.readyState = 3
    this.closedWith = code
  }

  open() {
    this.readyState = FakeSocket.OPEN
    this.dispatchEvent(new Event('open'))
  }

  receive(frame: unknown) {
    const data = typeof frame === 'string' ? frame : JSON.stringify(frame)
    this.dispatchEvent(new MessageEvent('message', { data }))
  }

  fail() {
    this.readyState = 3
    this.dispatchEvent(new Event('close'))
  }
}

const latest = () => sockets.at(-1)!
const sentTypes = ({ sent }: FakeSocket) => sent.map(({ type, content }) => `${type} ${String(content)}`)

let stop = () => {}
const seen: SocketFrame[] = []
const onGivenUp = vi.fn()

async function connect(conversationId?: unknown) {
  stop = connectMessageSocket((frame) => seen.push(frame), conversationId, onGivenUp)
  await nextTick()
}

async function signIn() {
  latest().open()
  latest().receive({ type: 'auth_success' })
  await nextTick()
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeSocket)
  vi.stubGlobal('window', new EventTarget())
  vi.mocked(relaunch).mockClear()
  sockets.length = 0
  seen.length = 0
  holdSession('token-1')
  Object.assign(sessionStore, { apiBase: 'https://api.example.com', wsBase: '' })
})

afterEach(() => {
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

describe('frames', () => {
  test('reach the page from the sign-in on, with their content read', async () => {
    await connect()
    latest().open()
    latest().receive({ type: 'new_message', content: 'too early' })
    const frames = [
      { type: 'auth_success', content: null },
      { type: 'new_message', content: '{"id":5}', timestamp: 1 },
      { type: 'conversation_stat', content: 'plain text' },
    ]
    for (const frame of [...frames, 'not JSON', '[1]', 'null', '"text"']) latest().receive(frame)
    expect(latest().url).toBe('wss://api.example.com/ws/message/connect')
    expect(sentTypes(latest())).toEqual(['auth token-1'])
    expect(seen).toEqual([frames[0], { ...frames[1], content: { id: 5 } }, frames[2]])
  })

  test.each([
    [9, ['auth token-1', 'enterConversation 9']],
    ['9', ['auth token-1']],
    [0, ['auth token-1']],
    [1.5, ['auth token-1']],
  ])('the conversation %j is entered once', async (conversationId, sent) => {
    await connect(conversationId)
    await signIn()
    latest().receive({ type: 'auth_success' })
    expect(sentTypes(latest())).toEqual(sent)
  })

  test('a refusal ends the session and leaves nothing running', async () => {
    await connect()
    latest().open()
    latest().receive({ type: 'unauthorized' })
    await nextTick()
    expect(sessionStore.token).toBe('')
    expect(relaunch).toHaveBeenCalledTimes(1)
    // The timer of the toast ends after this time.
    vi.advanceTimersByTime(5000)
    expect(latest().closedWith).toBe(1000)
    expect(vi.getTimerCount()).toBe(0)
  })
})

describe('a lost connection', () => {
  /** Lets every new connection fail. Returns how many seconds passed before each of them was opened. */
  async function retryDelays() {
    const delays: number[] = []
    for (let seconds = 0, before = sockets.length; vi.getTimerCount(); before = sockets.length) {
      for (seconds = 0; sockets.length === before; seconds++) await vi.advanceTimersByTimeAsync(1000)
      delays.push(seconds)
      latest().fail()
    }
    return delays
  }

  test('is tried again ever more slowly, five times, and anew when the network returns', async () => {
    await connect()
    latest().fail()
    expect(onGivenUp).not.toHaveBeenCalled()
    expect(await retryDelays()).toEqual([2, 4, 8, 16, 30])
    expect(onGivenUp).toHaveBeenCalled()
    window.dispatchEvent(new Event('online'))
    await nextTick()
    expect(sockets).toHaveLength(7)
    latest().fail()
    expect(await retryDelays()).toEqual([2, 4, 8, 16, 30])
  })

  test('that had signed in starts with the shortest delay again', async () => {
    await connect()
    latest().fail()
    await vi.advanceTimersByTimeAsync(2000)
    latest().fail()
    await vi.advanceTimersByTimeAsync(4000)
    await signIn()
    latest().fail()
    await vi.advanceTimersByTimeAsync(2000)
    expect(sockets).toHaveLength(4)
  })

  test('that nobody told of is found by its silence', async () => {
    await connect()
    await signIn()
    await vi.advanceTimersByTimeAsync(100_000)
    latest().receive({ type: 'new_message' })
    await vi.advanceTimersByTimeAsync(121_000)
    // The old socket still delivers frames until a new one replaces it.
    latest().receive({ type: 'new_message' })
    expect([seen.length, sockets.length]).toEqual([3, 1])
    await vi.advanceTimersByTimeAsync(1000)
    expect([sockets[0]?.closedWith, sockets.length]).toEqual([1000, 2])
  })

  test('is not tried again while the network is away', async () => {
    await connect()
    window.dispatchEvent(new Event('offline'))
    expect(latest().closedWith).toBe(1000)
    latest().fail()
    expect(vi.getTimerCount()).toBe(0)
  })
})

describe('the session', () => {
  test('that changes gets a socket of its own, and the old one is not heard any more', async () => {
    await connect()
    await signIn()
    const [old] = sockets
    sessionStore.wsBase = 'wss://live.example.com'
    await nextTick()
    expect(old?.closedWith).toBe(1000)
    expect(latest().url).toBe('wss://live.example.com')
    old?.receive({ type: 'new_message' })
    old?.fail()
    expect(seen).toHaveLength(1)
    await vi.advanceTimersByTimeAsync(30_000)
    expect(sockets).toHaveLength(2)
  })

  test('that is missing opens nothing until someone signs in', async () => {
    clearSession()
    await connect()
    expect(sockets).toHaveLength(0)
    sessionStore.token = 'token-2'
    await nextTick()
    latest().open()
    expect(sentTypes(latest())).toEqual(['auth token-2'])
  })
})

describe('stopping', () => {
  test('says goodbye to the conversation before it closes, and is final', async () => {
    await connect(9)
    await signIn()
    stop()
    await vi.advanceTimersByTimeAsync(0)
    expect(sentTypes(latest()).at(-1)).toBe('exitConversation 9')
    expect(latest().closedWith).toBe(1000)
    stop()
    sessionStore.token = 'token-2'
    await nextTick()
    expect(sockets).toHaveLength(1)
  })

  test('while the socket is still opening closes it', async () => {
    stop = connectMessageSocket(() => {})
    stop()
    await nextTick()
    expect(latest().closedWith).toBe(1000)
  })
})
