import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { restoreSession, sessionStore } from '@/core/session'
import { holdSession } from '@/core/testing'
import { type PagedList, type PageRequest, usePagedList } from './usePagedList'

const page = vi.hoisted(() => ({ show: () => {} }))
vi.mock('@/platform/pages', () => ({
  onPageShow: (hook: () => void) => (page.show = hook),
  onTopPageChange: () => {},
  relaunch: async () => {},
}))

interface Row {
  id?: number
  name: string
}

interface Request extends PageRequest<string> {
  answer: (names: string, total?: number, next?: string) => void
  fail: (message: string) => void
}

let requests: Request[]
let paged: PagedList<Row>
let filter: string

beforeEach(() => {
  restoreSession()
  holdSession('token')
  Object.assign(sessionStore, { permissionsLoaded: true, permissionMode: 'enforced', menuKeys: ['customer'] })
  requests = []
  filter = ''
  paged = open('customer')
})
afterEach(() => vi.useRealTimers())

function open(menu: string): PagedList<Row> {
  const read = (request: PageRequest<string>) =>
    new Promise<{ list: Row[]; total: number; next?: string }>((resolve, reject) => {
      const answer = (names: string, total = 9, next?: string) =>
        resolve({ list: names.split('').map(makeRow), total, ...(next !== undefined && { next }) })
      requests.push({ ...request, answer, fail: (message) => reject(new Error(message)) })
    })
  return effectScope().run(() => usePagedList(read, { menu, filter: () => filter }))!
}

/** "B" is a newer version of the row "b"; "?" stands for rows without an id. */
const makeRow = (name: string): Row =>
  name === '?' ? { name } : { id: name.toLowerCase().charCodeAt(0), name }

/** The latest request. */
async function sent(): Promise<Request> {
  await new Promise((resolve) => setTimeout(resolve))
  return requests.at(-1)!
}
async function finish(load: Promise<void>, ...answer: Parameters<Request['answer']>): Promise<void> {
  ;(await sent()).answer(...answer)
  await load
}
const names = () => paged.list.map(({ name }) => name).join('')

it('adds page after page, each row once, until nothing more comes', async () => {
  paged.query = ' linen '
  expect(paged.isEmpty).toBe(false)
  const load = paged.load()
  expect(await sent()).toMatchObject({ page: 1, query: 'linen' })
  expect(paged).toMatchObject({ loading: true, query: ' linen ', isEmpty: false })
  await paged.load(false)
  expect(requests).toHaveLength(1)
  await finish(load, 'ab?')

  const next = paged.load(false)
  expect((await sent()).page).toBe(2)
  // A new row on the server has pushed "b" down to this page.
  await finish(next, 'Bc?')
  expect([names(), paged.ended]).toEqual(['aB?c?', false])
  await finish(paged.load(false), '')
  expect(paged).toMatchObject({ page: 3, total: 9, ended: true, loading: false })
})

it('ends also if the server repeats a page and counts more rows than it sends', async () => {
  await finish(paged.load(), 'abc', 8)
  await finish(paged.load(false), 'abc', 8)
  expect(paged.ended).toBe(false)
  await finish(paged.load(false), 'abc', 8)
  expect([names(), paged.ended]).toEqual(['abc', true])
})

it('goes on from the mark of the page before', async () => {
  await finish(paged.load(), 'ab', 4, 'after b')
  const next = paged.load(false)
  expect(await sent()).toMatchObject({ cursor: 'after b' })
  await finish(next, '', 4, 'after c')
  expect(paged.ended).toBe(false)
  await finish(paged.load(false), 'd', 99, '')
  expect([names(), paged.ended]).toEqual(['abd', true])
})

it('repeats what failed', async () => {
  await finish(paged.load(), 'a')
  const next = paged.load(false)
  ;(await sent()).fail('no line')
  await next
  expect(paged).toMatchObject({ error: 'no line', failedAtEnd: true, loading: false })
  const again = paged.retry()
  expect((await sent()).page).toBe(2)
  await finish(again, 'b')
  expect([names(), paged.error]).toEqual(['ab', ''])
})

it('goes on by itself when the user comes back after the next page has failed', async () => {
  await finish(paged.load(), 'a')
  const next = paged.load(false)
  ;(await sent()).fail('no line')
  await next
  page.show()
  expect((await sent()).page).toBe(2)
  expect([requests.length, paged.error]).toEqual([3, ''])
})

it('lets the newest load win and keeps the rows until it has come', async () => {
  await finish(paged.load(), 'a')
  const first = paged.load()
  const older = await sent()
  const second = paged.load()
  older.answer('x')
  await first
  expect([names(), paged.loading, older.signal.aborted]).toEqual(['a', true, true])
  await finish(second, '')
  expect([names(), paged.isEmpty]).toEqual(['', true])
})

it('shows rows of another search no longer than a moment, and none when it fails', async () => {
  await finish(paged.load(), 'ab')
  filter = 'unread'
  let load = paged.load()
  expect(names()).toBe('ab')
  vi.useFakeTimers()
  load = paged.load()
  await vi.advanceTimersByTimeAsync(400)
  expect([names(), paged.isEmpty]).toEqual(['', false])
  vi.useRealTimers()
  await finish(load, 'c')

  paged.query = 'silk'
  load = paged.load(false)
  ;(await sent()).fail('no line')
  await load
  expect([names(), paged.error, paged.failedAtEnd]).toEqual(['', 'no line', false])
  // Without any rows, the next page is the first one.
  load = paged.load(false)
  expect(await sent()).toMatchObject({ page: 1, query: 'silk' })
})

it('reads all loaded pages again and swaps them at once', async () => {
  await finish(paged.load(), 'ab')
  await finish(paged.load(false), 'cd')
  const reload = paged.reload()
  expect(await sent()).toMatchObject({ page: 1 })
  expect(paged.loading).toBe(false)
  requests.at(-1)?.answer('na')
  expect(await sent()).toMatchObject({ page: 2 })
  expect(names()).toBe('abcd')
  await finish(reload, 'Ac')
  expect(names()).toBe('nAc')

  paged.query = 'silk'
  void paged.reload()
  expect(await sent()).toMatchObject({ page: 1, query: 'silk' })
  expect(paged.loading).toBe(true)
})

it('drops rows far below the reader when it reads the others again', async () => {
  for (const page of ['ab', 'cd', 'ef']) await finish(paged.load(page === 'ab'), page)
  let seen = paged.list[0]
  const reload = paged.reload(() => seen)
  const first = await sent()
  seen = paged.list[3]
  first.answer('na')
  expect(await sent()).toMatchObject({ page: 2 })
  await finish(reload, 'bc')
  expect([names(), paged.page, paged.ended]).toEqual(['nabc', 2, false])
})

it('puts a reload off while the user waits for rows, and then makes up for it', async () => {
  await finish(paged.load(), 'ab')
  const next = paged.load(false)
  await sent()
  void paged.reload()
  expect(requests).toHaveLength(2)
  requests[1]?.answer('c')
  expect(await sent()).toMatchObject({ page: 1 })

  // The user scrolls on during the reload: the next page is loaded first.
  void paged.load(false)
  expect(requests[2]?.signal.aborted).toBe(true)
  expect(await sent()).toMatchObject({ page: 3 })
  requests.at(-1)?.answer('d')
  expect(await sent()).toMatchObject({ page: 1 })
  void next
})

it('waits for no reload whose answer may be lost, unless news come one after another', async () => {
  await finish(paged.load(), 'a')
  void paged.reload()
  const { signal } = await sent()
  void paged.reload(undefined, true)
  expect(signal.aborted).toBe(false)
  const reload = paged.reload()
  expect(signal.aborted).toBe(true)
  await finish(reload, 'b')
  expect(names()).toBe('b')
})

it('doesn’t wait for a load from before the user came back to the page', async () => {
  void paged.load()
  const { signal } = await sent()
  page.show()
  const reload = paged.reload()
  expect(signal.aborted).toBe(true)
  await finish(reload, 'a')
  expect([names(), paged.loading]).toEqual(['a', false])
})

it('ends a reload even if news keep coming', async () => {
  await finish(paged.load(), 'a')
  const reload = paged.reload()
  const first = await sent()
  const second = paged.reload(undefined, true)
  first.answer('b')
  await reload
  const next = await sent()
  void paged.reload(undefined, true)
  next.answer('c')
  await second
  expect(names()).toBe('c')
})

it('forgets everything but the query when somebody else signs in', async () => {
  paged.query = 'linen'
  await finish(paged.load(), 'a')
  const load = paged.load(false)
  const late = await sent()
  sessionStore.authRevision++
  late.answer('b')
  await load
  expect(paged).toMatchObject({ list: [], total: 0, page: 0, query: 'linen', loading: false, error: '' })
})

it('asks for nothing that the user may not see', async () => {
  paged = open('marketing')
  await paged.load()
  expect(requests).toEqual([])
  expect(paged.error).not.toBe('')
})
