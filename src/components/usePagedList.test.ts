import { effectScope } from 'vue'
import { beforeEach, expect, it } from 'vitest'
import { restoreSession, sessionStore } from '@/core/session'
import { holdSession } from '@/core/testing'
import { type PagedList, usePagedList } from './usePagedList'

interface Request {
  page: number
  query: string
  answer: (...names: string[]) => void
  fail: (message: string) => void
}

let requests: Request[]
let paged: PagedList

beforeEach(() => {
  restoreSession()
  holdSession('token')
  Object.assign(sessionStore, { permissionsLoaded: true, permissionMode: 'enforced', menuKeys: ['customer'] })
  requests = []
  paged = open('customer')
})

function open(menuKey: string): PagedList {
  const loader = (page: number, query: string) =>
    new Promise((resolve, reject) => {
      const answer = (...names: string[]) => resolve({ list: names.map((name) => ({ name })), total: 9 })
      requests.push({ page, query, answer, fail: (message) => reject(new Error(message)) })
    })
  return effectScope().run(() => usePagedList(loader, menuKey)) as PagedList
}

/** The request that the last load sent. */
async function sent(): Promise<Request> {
  await new Promise((resolve) => setTimeout(resolve))
  return requests.at(-1) as Request
}
const names = () => paged.list.map(({ name }) => name).join()

it('adds page after page, and repeats one that failed', async () => {
  paged.query = ' linen '
  let load = paged.load()
  expect(await sent()).toMatchObject({ page: 1, query: 'linen' })
  expect(paged).toMatchObject({ loading: true, query: ' linen ' })
  await paged.load(false)
  expect(requests).toHaveLength(1)
  ;(await sent()).answer('a', 'b')
  await load

  load = paged.load(false)
  ;(await sent()).fail('mobile.requestFailed')
  await load
  expect(paged).toMatchObject({ page: 1, total: 9, loading: false })
  expect(paged.error).not.toBe('')

  load = paged.load(false)
  expect((await sent()).page).toBe(2)
  ;(await sent()).answer('c')
  await load
  expect(paged).toMatchObject({ page: 2, error: '' })
  expect(names()).toBe('a,b,c')
})

it('adds no rows of another search to those that a failed one has left', async () => {
  let load = paged.load()
  ;(await sent()).answer('a')
  await load
  paged.query = 'linen'
  load = paged.load()
  ;(await sent()).fail('mobile.requestFailed')
  await load
  expect(names()).toBe('a')
  load = paged.load(false)
  expect(await sent()).toMatchObject({ page: 1, query: 'linen' })
  ;(await sent()).answer('b')
  await load
  expect(names()).toBe('b')
})

it('keeps the old rows until the newest first page is there', async () => {
  let load = paged.load()
  ;(await sent()).answer('a')
  await load
  load = paged.load()
  const older = await sent()
  const newest = paged.load()
  older.answer('older')
  await load
  expect([names(), paged.loading]).toEqual(['a', true])
  ;(await sent()).answer()
  await newest
  expect([names(), paged.loading]).toEqual(['', false])
})

it('forgets everything but the query when the session changes', async () => {
  paged.query = 'linen'
  let load = paged.load()
  ;(await sent()).answer('a')
  await load
  load = paged.load(false)
  sessionStore.authRevision++
  ;(await sent()).answer('b')
  await load
  expect(paged).toMatchObject({ list: [], total: 0, page: 0, query: 'linen', loading: false, error: '' })
})

it('asks for nothing that the user may not see', async () => {
  paged = open('marketing')
  await paged.load()
  expect(requests).toEqual([])
  expect(paged.error).not.toBe('')
})
