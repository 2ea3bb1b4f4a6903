import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useCountdown } from './useCountdown'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-05-20T10:00:00Z') }))
afterEach(() => void vi.useRealTimers())

it('counts on through sleep and through a clock that is set back', () => {
  const { seconds, start } = effectScope().run(useCountdown) as ReturnType<typeof useCountdown>
  start(60)
  vi.advanceTimersByTime(1000)
  expect(seconds.value).toBe(59)
  vi.setSystemTime('2025-05-19T10:00:00Z')
  vi.advanceTimersByTime(1000)
  expect(seconds.value).toBe(58)
  // While the phone sleeps, only the clock goes on.
  vi.setSystemTime('2025-05-20T10:00:39Z')
  vi.advanceTimersByTime(1000)
  expect(seconds.value).toBe(20)
  vi.advanceTimersByTime(20_000)
  expect(seconds.value).toBe(0)
})
