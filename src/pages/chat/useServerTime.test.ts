import { effectScope, shallowRef } from 'vue'
import { expect, it, vi } from 'vitest'
import { useServerTime } from './useServerTime'

vi.mock('@/platform/pages', () => ({ onPageShow: () => {} }))

it('changes at the deadline, also if the server names the same one again or another one', async () => {
  vi.useFakeTimers()
  const answer = shallowRef({ end: Date.now() + 10_000 })
  const { now } = effectScope().run(() => useServerTime(() => answer.value.end))!

  await vi.advanceTimersByTimeAsync(6000)
  answer.value = { ...answer.value }
  await vi.advanceTimersByTimeAsync(4000)
  expect(now.value).toBe(answer.value.end)

  answer.value = { end: Date.now() + 10_000 }
  await vi.advanceTimersByTimeAsync(10_000)
  expect(now.value).toBe(answer.value.end)
})
