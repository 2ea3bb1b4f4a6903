import { expect, test, vi } from 'vitest'
import { installAbort } from './abort'

test('the stand-in aborts once, tells its listeners and names the failure', () => {
  const view: { AbortController?: typeof AbortController } = {}
  installAbort(view)
  const controller = new view.AbortController!()
  const heard = vi.fn()
  const removed = vi.fn()
  controller.signal.addEventListener('abort', heard)
  controller.signal.addEventListener('abort', removed)
  controller.signal.removeEventListener('abort', removed)
  expect(() => controller.signal.throwIfAborted()).not.toThrow()

  controller.abort()
  controller.abort()
  expect(heard).toHaveBeenCalledTimes(1)
  expect(removed).not.toHaveBeenCalled()
  expect(controller.signal.aborted).toBe(true)
  expect(() => controller.signal.throwIfAborted()).toThrow(expect.objectContaining({ name: 'AbortError' }))
})
