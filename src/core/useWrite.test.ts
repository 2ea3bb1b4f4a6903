import { effectScope, nextTick, ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { commonText } from '@/i18n/firstTexts'
import { readPageAnew } from '@/platform/pages'
import { DismissedError, toasts } from '@/platform/prompts'
import { RequestError } from './requestError'
import { clearSession, sessionStore } from './session'
import { holdSession } from './testing'
import { useWrite, type WriteOptions } from './useWrite'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {}, readPageAnew: vi.fn() }))

const lost = new RequestError('Connection failed', { requestDispatched: true, code: 'ERR_NETWORK' })
const unreachable = Object.assign(new RequestError('Connection failed', { code: 'ERR_NETWORK' }), {
  isRead: true,
})
const refused = new RequestError('Name taken', { requestDispatched: true, statusCode: 400 })

/** A page with one write, which the test answers by hand. */
function openPage(options?: WriteOptions<[string], { id: string }>) {
  const answers: ((result: string | Error) => void)[] = []
  const scope = effectScope()
  const write = scope.run(() =>
    useWrite(
      (name: string) =>
        new Promise<{ id: string }>((resolve, reject) => {
          answers.push((result) =>
            result instanceof Error ? reject(result) : resolve({ id: `${name}: ${result}` }),
          )
        }),
      options,
    ),
  )!
  return { write, answers, close: () => scope.stop() }
}

beforeEach(() => {
  toasts.splice(0)
  holdSession('token-1')
})

test('runs once at a time and gives its result', async () => {
  const { write, answers } = openPage()
  const first = write.run('a')
  expect(await write.run('b')).toBeUndefined()
  expect([write.busy, answers.length]).toEqual([true, 1])
  answers[0]?.('done')
  expect(await first).toEqual({ id: 'a: done' })
  expect(write.busy).toBe(false)
})

test('shows why it failed until the next try', async () => {
  const { write, answers } = openPage()
  const first = write.run('a')
  answers[0]?.(refused)
  expect(await first).toBeUndefined()
  expect(write).toMatchObject({ error: 'Name taken', busy: false, unconfirmed: false })
  void write.run('b')
  expect(write.error).toBe('')
})

const doubt = commonText('writeUnconfirmed')

test('keeps the doubt when a spent code is refused', async () => {
  const { write, answers } = openPage({ takesCode: true })
  const errors: string[] = []
  for (const answer of [lost, refused, refused]) {
    const running = write.run('a')
    await nextTick()
    answers.at(-1)?.(answer)
    await running
    errors.push(write.error)
  }
  expect(errors).toEqual([doubt, `Name taken ${doubt}`, `Name taken ${doubt}`])
})

test('looks for a record whose answer was lost before it makes another one', async () => {
  const findLost = vi.fn()
  const { write, answers } = openPage({ findLost })
  findLost.mockRejectedValueOnce(unreachable)
  const first = write.run('a')
  answers[0]?.(lost)
  expect(await first).toBeUndefined()
  expect(write.unconfirmed).toBe(true)
  expect(write.error).toBe(doubt)

  // The check for the lost record fails again, so nothing is sent.
  findLost.mockRejectedValueOnce(unreachable)
  expect(await write.run('a')).toBeUndefined()
  expect([write.unconfirmed, write.error, answers.length]).toEqual([true, doubt, 1])
  // The record isn't on the server, so the write is sent again.
  findLost.mockResolvedValueOnce(undefined)
  const second = write.run('a')
  await vi.waitFor(() => expect(answers).toHaveLength(2), 30_000)
  findLost.mockResolvedValueOnce({ id: 'there' })
  answers[1]?.(lost)
  expect(await second).toEqual({ id: 'there' })
  expect(write).toMatchObject({ error: '', unconfirmed: false })

  // The record is found only at the next try, which then sends nothing.
  findLost.mockRejectedValueOnce(unreachable).mockResolvedValueOnce({ id: 'late' })
  const third = write.run('a')
  answers[2]?.(lost)
  await third
  void write.run('a')
  await vi.waitFor(() => expect(write.busy).toBe(false))
  expect(answers).toHaveLength(3)
})

test('lets whoever closes its sheet to look find the newest data', async () => {
  for (const [answer, looks] of [
    ['done', 0],
    [refused, 1],
    [lost, 2],
  ] as const) {
    const { write, answers, close } = openPage()
    const run = write.run('a')
    answers[0]?.(answer)
    await run
    close()
    await nextTick()
    expect(readPageAnew).toHaveBeenCalledTimes(looks)
  }
})

test('whose page has gone is never aborted: the page in front shows what came of it, and a failure is told', async () => {
  sessionStore.permissionsLoaded = true
  const cases: [Error, WriteOptions<[string], { id: string }>, string[]][] = [
    [refused, {}, ['Name taken']],
    [refused, { menu: '', about: () => 'Weekend' }, ['Weekend: Name taken']],
    [refused, { lateFailure: 'drop' }, []],
    [new DismissedError(), {}, []],
  ]
  for (const [failure, options, told] of cases) {
    toasts.splice(0)
    vi.mocked(readPageAnew).mockClear()
    const { write, answers, close } = openPage(options)
    const run = write.run('a')
    close()
    await vi.waitFor(() => expect(answers).toHaveLength(1))
    answers[0]?.(failure)
    expect(await run).toBeUndefined()
    expect(toasts.map(({ text }) => text)).toEqual(told)
    expect(readPageAnew).toHaveBeenCalledOnce()
  }
})

test.each(['stored', 'new'])(
  'keeps others from writing to the same %s record, also once its page has gone',
  async (kind) => {
    const id = ref(kind === 'new' ? '' : '1')
    const left = openPage({ record: () => [kind, id.value] })
    const [same, other] = ['1', '2'].map((one) => openPage({ record: () => [kind, one] }))
    const run = left.write.run('a')
    left.close()
    // The server has created the record, and the page goes on to save its other settings.
    id.value = '1'
    expect([same!.write.busy, other!.write.busy]).toEqual([true, false])
    expect(await same!.write.run('b')).toBeUndefined()
    left.answers[0]?.(lost)
    await run
    void same!.write.run('c')
    expect(same!.answers).toHaveLength(1)
  },
)

test('belongs to the user who began it, except before signing in', async () => {
  const { write, answers } = openPage()
  const run = write.run('a')
  holdSession('token-2', { ID: '8', tenantId: '3' })
  answers[0]?.('done')
  expect(await run).toBeUndefined()

  clearSession()
  const guest = openPage({ within: 'page' })
  const registration = guest.write.run('a')
  holdSession('token-3')
  guest.answers[0]?.('done')
  expect(await registration).toEqual({ id: 'a: done' })
})

test('that nobody waits for any more makes way for the next', async () => {
  const { write, answers } = openPage({ lateFailure: 'drop' })
  const first = write.run('a')
  write.drop()
  const second = write.run('b')
  answers[0]?.('late')
  answers[1]?.('done')
  expect(await Promise.all([first, second])).toEqual([undefined, { id: 'b: done' }])
})
