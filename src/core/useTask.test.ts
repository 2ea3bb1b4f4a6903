import { effectScope, watchEffect } from 'vue'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { DismissedError, toasts } from '@/platform/prompts'
import { clearSession, sessionStore } from './session'
import { holdSession } from './testing'
import { type TaskOptions, useTask, useWrite } from './useTask'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {} }))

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
  const tasks = scope.run(() => ({
    read: useTask((signal, question: string) => {
      signals.push(signal)
      return ask(question)
    }, options),
    write: useWrite(ask, options),
  }))!
  return { ...tasks, answers, signals, close: () => scope.stop() }
}

beforeEach(() => {
  toasts.splice(0)
  holdSession('token-1')
})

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
    expect(toasts).toEqual([])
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

describe('a write', () => {
  test('starts once at a time and is never aborted', async () => {
    const { write, answers } = openPage()
    const first = write.run('a')
    expect(await write.run('b')).toBeUndefined()
    expect(write.busy).toBe(true)
    expect(answers).toHaveLength(1)
    answers[0]?.('done')
    expect(await first).toEqual({ text: 'a: done' })
    void write.run('c')
    expect(answers).toHaveLength(2)
  })

  test('that fails after its page has gone is still told, unless the user gave it up', async () => {
    for (const [failure, told] of [
      [new Error('Not saved'), ['Not saved']],
      [new DismissedError(), []],
    ] as const) {
      toasts.splice(0)
      const { write, answers, close } = openPage()
      const run = write.run('a')
      close()
      answers[0]?.(failure)
      expect(await run).toBeUndefined()
      expect(toasts.map(({ text }) => text)).toEqual(told)
    }
  })
})

describe('an answer counts within', () => {
  const changes: Record<string, () => void> = {
    'another session': () => holdSession('token-2'),
    'another tenant': () => Object.assign(sessionStore.user!, { tenantId: '4' }),
    'a renewed token': () => (sessionStore.token = 'token-2'),
  }

  test.each<[TaskOptions['within'], string, boolean]>([
    ['session', 'another session', false],
    ['session', 'another tenant', true],
    ['session', 'a renewed token', true],
    ['identity', 'another session', false],
    ['identity', 'another tenant', false],
    ['page', 'another session', true],
  ])('the same %s, with %s: %s', async (within, change, counts) => {
    const { read, write, answers } = openPage({ within })
    const runs = [read.run('a'), write.run('a')]
    changes[change]?.()
    for (const answer of answers) answer('done')
    const expected = counts ? { text: 'a: done' } : undefined
    expect(await Promise.all(runs)).toEqual([expected, expected])
    expect([read.busy, write.busy]).toEqual([false, false])
  })

  test('nobody stays nobody: a refused registration is told to its page', async () => {
    clearSession()
    const { write, answers } = openPage()
    const run = write.run('a')
    clearSession()
    answers[0]?.(new Error('Wrong code'))
    await expect(run).rejects.toThrow('Wrong code')
  })
})

test('a task whose answer could be taken for a late one does not compile', () => {
  effectScope().run(() => {
    // @ts-expect-error nothing
    useTask(async () => {})
    // @ts-expect-error an answer that nobody has looked at
    useTask(async (): Promise<unknown> => null)
    // @ts-expect-error an empty text
    useWrite(async (name: string) => name)
    // @ts-expect-error the caller must give what the task takes
    void useTask(async (_, id: number) => ({ id })).run('5')
    // While one that says so does.
    void (useWrite(async () => true).run() satisfies Promise<true | undefined>)
  })
})
