import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useGathered } from './useGathered'

let isVisible = true
vi.mock('@/platform/pages', () => ({ onPageHide: () => {}, useVisible: () => () => isVisible }))
beforeEach(() => void vi.useFakeTimers())

test('news that waits far down a list waits no longer once the reader is back at its start', () => {
  const answer = vi.fn()
  let delay = 60_000
  const hear = effectScope().run(() => useGathered(answer, () => delay))
  hear?.()
  vi.advanceTimersByTime(5000)
  expect(answer).not.toHaveBeenCalled()
  delay = 250
  vi.advanceTimersByTime(1000)
  expect(answer).toHaveBeenCalledOnce()
})

test('a response that arrives while the page is hidden starts no timer', () => {
  const answer = vi.fn()
  const hear = effectScope().run(() => useGathered(answer, () => 250))
  isVisible = false
  hear?.()
  vi.advanceTimersByTime(1000)
  isVisible = true
  expect(answer).not.toHaveBeenCalled()
  hear?.()
  vi.advanceTimersByTime(250)
  expect(answer).toHaveBeenCalledOnce()
})
