import { afterEach, expect, test, vi } from 'vitest'
import { showToast, toasts } from './prompts'

vi.mock('./pages', () => ({ onTopPageChange: () => {} }))

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a toast that appears while the app is in the background stays until the user has read it', () => {
  vi.useFakeTimers()
  const page = Object.assign(new EventTarget(), { hidden: true })
  vi.stubGlobal('document', page)
  showToast('Not sent')
  vi.advanceTimersByTime(60_000)
  page.hidden = false
  page.dispatchEvent(new Event('visibilitychange'))
  vi.advanceTimersByTime(1999)
  expect(toasts).toHaveLength(1)
  vi.advanceTimersByTime(1)
  expect(toasts).toHaveLength(0)
})
