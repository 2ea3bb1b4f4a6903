import { beforeEach, expect, it, vi } from 'vitest'
import { useBackFlow } from './useBackFlow'

const pages = vi.hoisted(() => ({ stack: ['chat'], goBack: vi.fn(), relaunch: vi.fn() }))
vi.mock('@/platform/pages', () => ({
  onTopPageChange: () => {},
  currentPage: () => undefined,
  pageStack: () => pages.stack.map(() => ({ unsaved: [] })),
  goBack: pages.goBack,
  relaunch: pages.relaunch,
}))

const visible = () => pages.stack.at(-1) === 'chat'

beforeEach(() => {
  vi.clearAllMocks()
  pages.stack = ['home', 'chat']
})

it.each([
  ['one page back', {}, 'back'],
  ['cancelled by the page', { beforeBack: () => false }, 'stay'],
  ['allowed by the page in the end', { beforeBack: () => Promise.resolve(true) }, 'back'],
  ['handled by the page', { backAction: () => undefined }, 'stay'],
  ['handled by the page later', { backAction: () => Promise.resolve(false) }, 'stay'],
  ['left to the frame', { backAction: () => false }, 'back'],
])('%s', async (_name, handlers, outcome) => {
  await useBackFlow(handlers, visible).goBack()
  expect(pages.goBack).toHaveBeenCalledTimes(outcome === 'back' ? 1 : 0)
  expect(pages.relaunch).not.toHaveBeenCalled()
})

it('leads from the only page to the home page', async () => {
  pages.stack = ['chat']
  await useBackFlow({}, visible).goBack()
  expect(pages.relaunch).toHaveBeenCalledWith('/pages/home/index')
})

it('is gone one at a time, and not any more once the page was replaced', async () => {
  let answer = (_may: boolean) => {}
  const beforeBack = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)))
  const { goBack } = useBackFlow({ beforeBack }, visible)
  const first = goBack()
  await goBack()
  expect(beforeBack).toHaveBeenCalledTimes(1)
  pages.stack = ['home', 'inbox']
  answer(true)
  await first
  expect(pages.goBack).not.toHaveBeenCalled()
})

it('is open again after the page failed to answer', async () => {
  const beforeBack = vi.fn().mockRejectedValueOnce(new Error('no answer')).mockResolvedValue(true)
  const { goBack, goHome } = useBackFlow({ beforeBack }, visible)
  await expect(goBack()).rejects.toThrow('no answer')
  await goBack()
  expect(pages.goBack).toHaveBeenCalledTimes(1)
  await goHome()
  expect(pages.relaunch).toHaveBeenCalledTimes(1)
})
