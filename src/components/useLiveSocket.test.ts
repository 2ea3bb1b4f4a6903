import { effectScope } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { connectMessageSocket } from '@/core/messageSocket'
import { useLiveSocket } from './useLiveSocket'

let hide = () => {}
let isVisible = true
vi.mock('@/platform/pages', () => ({
  onPageHide: (hook: () => void) => (hide = hook),
  useVisible: () => () => isVisible,
}))
vi.mock('@/core/messageSocket', () => ({ connectMessageSocket: vi.fn(() => () => {}) }))

afterEach(() => vi.useRealTimers())

it('looks for a server that was given up as long as the page can be seen', () => {
  vi.useFakeTimers()
  const connect = vi.mocked(connectMessageSocket)
  const giveUp = () => connect.mock.lastCall?.[2]?.()
  const scope = effectScope()
  const socket = scope.run(() => useLiveSocket(() => {}, 801))!
  socket.open()
  // The page opens its socket each time it has read its data. A new one would make it read everything again.
  socket.open()
  expect(connect).toHaveBeenCalledTimes(1)
  // A socket reports a failure twice: by its error event and by its close event.
  giveUp()
  giveUp()
  vi.advanceTimersByTime(60_000)
  expect(connect).toHaveBeenCalledTimes(2)

  giveUp()
  giveUp()
  hide()
  vi.advanceTimersByTime(600_000)
  expect(connect).toHaveBeenCalledTimes(2)

  // The page opens its socket when its first response arrives. Here, the user is in another app at that moment.
  isVisible = false
  socket.open()
  expect(connect).toHaveBeenCalledTimes(2)
  scope.stop()
})
