import { effectScope, watchEffect } from 'vue'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { clearSession, sessionStore } from './session'
import { holdSession } from './testing'
import { type TaskOptions, useTask } from './useTask'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {}, relaunch: async () => {} }))

type Answer = (text: string | Error) => void

/** A page whose requests the test answers by hand, in any order. */
function openPage(options?: TaskOptions) {
  const answers: Answer[] = []
  const signals: AbortSignal[] = []
  const ask = (question: string) =>
    new Promise<{ text: string }>((resolve, reject) => {
      answers.push((text) =>
        text instanceof Error ? reject(text) : resolve({ text: `${question}: ${text}` }),
      )
    })
  const scope = effectScope()
  const read = scope.run(() =>
    useTask((signal, question: string) => {
      signals.push(signal)
      return ask(question)
    }, options),
  )!
  return { read, answers, signals, close: () => scope.stop() }
}

beforeEach(() => holdSession('token-1'))

describe('a read', () => {
  test('gives its answer while it is the newest, and only that one clears busy', async () => {
    const { read, answers, signals } = openPage()
    const first = read.run('a')
    const second = read.run('b')
    expect(signals.map(({ aborted }) => aborted)).toEqual([true, false])

    answers[0]?.('late')
    expect(await first).toBeUndefined()
    expect(read.busy).toBe(true)
    answers[1]?.('in time')
    expect(await second).toEqual({ text: 'b: in time' })
    expect(read.busy).toBe(false)
  })

  test('fails only where someone waits for it', async () => {
    const { read, answers } = openPage()
    const first = read.run('a')
    const second = read.run('b')
    answers[0]?.(new Error('late'))
    answers[1]?.(new Error('in time'))
    expect(await first).toBeUndefined()
    await expect(second).rejects.toThrow('in time')
    expect(read.busy).toBe(false)
  })

  test('ends when it is cancelled and with its page, which starts no other', async () => {
    const { read, answers, signals, close } = openPage()
    const cancelled = read.run('a')
    read.cancel()
    expect(read.busy).toBe(false)
    const left = read.run('b')
    close()
    for (const answer of answers) answer('late')
    expect(await Promise.all([cancelled, left, read.run('c')])).toEqual([undefined, undefined, undefined])
    expect(signals.map(({ aborted }) => aborted)).toEqual([true, true])
  })

  test('busy can be watched', () => {
    const { read } = openPage()
    const seen: boolean[] = []
    watchEffect(() => void seen.push(read.busy), { flush: 'sync' })
    void read.run('a')
    read.cancel()
    expect(seen).toEqual([false, true, false])
  })
})

describe('an answer counts within', () => {
  const changes: Record<string, () => void> = {
    'another session': () => holdSession('token-2'),
    'another tenant': () => Object.assign(sessionStore.user!, { tenantId: '4' }),
    'a renewed token': () => (sessionStore.token = 'token-2'),
  }

  test.each<[string, TaskOptions['within'], string, boolean]>([
    ['the same user', undefined, 'another session', false],
    ['the same user', undefined, 'another tenant', false],
    ['the same user', undefined, 'a renewed token', true],
    ['the page', 'page', 'another session', true],
  ])('%s, with %s: %s', async (_, within, change, counts) => {
    const { read, answers } = openPage({ within })
    const run = read.run('a')
    changes[change]?.()
    answers[0]?.('done')
    expect(await run).toEqual(counts ? { text: 'a: done' } : undefined)
    expect(read.busy).toBe(false)
  })

  test('nobody stays nobody: a refused request before signing in is told to its page', async () => {
    clearSession()
    const { read, answers } = openPage()
    const run = read.run('a')
    clearSession()
    answers[0]?.(new Error('Wrong code'))
    await expect(run).rejects.toThrow('Wrong code')
  })

  test('a user whose tenant becomes known on the way is still the same', async () => {
    holdSession('token-1', { ID: '7' })
    const { read, answers } = openPage()
    const run = read.run('a')
    Object.assign(sessionStore.user!, { tenantId: '3' })
    answers[0]?.('done')
    expect(await run).toEqual({ text: 'a: done' })
  })
})

describe('a menu', () => {
  test.each([
    ['that the user has', 'customer', 'token', 'asked'],
    ['that the user lacks', 'marketing', 'token', 'refused'],
    ['without a session', 'customer', '', 'dropped'],
  ])('%s', async (_, menu, token, outcome) => {
    holdSession('token-1')
    Object.assign(sessionStore, { permissionsLoaded: true, menuKeys: ['customer'], token })
    const { read, answers } = openPage({ menu })
    const run = read.run('a').catch((failure: Error) => failure.message)
    await new Promise((resolve) => setTimeout(resolve))
    answers[0]?.('done')
    expect(answers).toHaveLength(outcome === 'asked' ? 1 : 0)
    const expected = { asked: { text: 'a: done' }, refused: 'mobile.noPermission', dropped: undefined }
    expect(await run).toEqual(expected[outcome as keyof typeof expected])
  })
})

test('a task whose answer could be taken for a late one does not compile', () => {
  effectScope().run(() => {
    // @ts-expect-error returns nothing
    useTask(async () => {})
    // @ts-expect-error returns an unchecked answer
    useTask(async (): Promise<unknown> => null)
    // @ts-expect-error returns a text: in an `if`, an empty text would look like `undefined`, which means a late answer
    useTask(async (_, name: string) => name)
    // @ts-expect-error called with a value of the wrong type
    void useTask(async (_, id: number) => ({ id })).run('5')
    // This task compiles.
    void (useTask(async () => true).run() satisfies Promise<true | undefined>)
  })
})
