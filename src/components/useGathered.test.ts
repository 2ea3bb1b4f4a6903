import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useGathered } from './useGathered'

vi.mock('@/platform/pages', () => ({ onPageHide: () => {} }))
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
