import { effectScope } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { showToast } from '@/platform/prompts'
import { type RefreshHandlers, useRefreshRun } from './useRefreshRun'

const page = vi.hoisted(() => ({ hide: () => {} }))
vi.mock('@/platform/pages', () => ({
  beginRefresh: () => {},
  onPageHide: (hook: () => void) => (page.hide = hook),
}))
vi.mock('@/platform/prompts', () => ({ showToast: vi.fn() }))

beforeEach(() => vi.clearAllMocks())

const use = (handlers: RefreshHandlers) => {
  const run = effectScope().run(() => useRefreshRun(handlers, () => true))
  if (!run) throw new Error('The scope has ended')
  return run
}

/** A promise that the test resolves or rejects. */
function work() {
  let finish = () => {}
  let fail = () => {}
  const done = new Promise<void>((resolve, reject) => {
    finish = resolve
    fail = () => reject(new Error('offline'))
  })
  return { done, finish, fail }
}

it('runs what was registered last, else what the page itself names', async () => {
  const calls: string[] = []
  const log = (name: string) => () => void calls.push(name)
  const { register, runRefresh } = use({ refreshAction: log('page') })
  const removeFirst = register(log('first'))
  const removeSecond = register(log('second'))
  await runRefresh()
  removeSecond()
  await runRefresh()
  removeFirst()
  await runRefresh()
  expect(calls).toEqual(['second', 'first', 'page'])
})

it('runs once at a time, after the step that started it, and tells a failure', async () => {
  const answer = work()
  const refreshAction = vi.fn(() => answer.done)
  const { refreshing, runRefresh } = use({ refreshAction })
  const run = runRefresh()
  expect(refreshAction).not.toHaveBeenCalled()
  expect(refreshing.value).toBe(true)
  expect(runRefresh()).toBe(run)
  answer.fail()
  await run
  expect(refreshAction).toHaveBeenCalledTimes(1)
  expect(refreshing.value).toBe(false)
  expect(showToast).toHaveBeenCalledTimes(1)
})

it('changes nothing any more once the page was hidden, not even for the run that follows', async () => {
  const [early, late] = [work(), work()]
  const refreshAction = vi.fn().mockReturnValueOnce(early.done).mockReturnValueOnce(late.done)
  const { refreshing, runRefresh } = use({ refreshAction })
  const first = runRefresh()
  await Promise.resolve()
  page.hide()
  expect(refreshing.value).toBe(false)
  const second = runRefresh()
  early.fail()
  await first
  expect(showToast).not.toHaveBeenCalled()
  expect(refreshing.value).toBe(true)
  late.finish()
  await second
  expect(refreshing.value).toBe(false)
})

it('does nothing where refreshing is off', async () => {
  const refreshAction = vi.fn()
  await use({ refreshAction, refreshDisabled: true }).runRefresh()
  expect(refreshAction).not.toHaveBeenCalled()
})
