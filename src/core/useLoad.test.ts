import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { holdSession } from './testing'
import { useLoad } from './useLoad'

vi.mock('@/platform/pages', () => ({ onTopPageChange: () => {}, relaunch: async () => {} }))

type Answer = (text: string | Error) => void

function openPage() {
  const answers: Answer[] = []
  const read = (_: AbortSignal, month: string) =>
    new Promise<{ text: string }>((resolve, reject) => {
      answers.push((text) => (text instanceof Error ? reject(text) : resolve({ text: month + text })))
    })
  return { answers, bills: effectScope().run(() => useLoad(read))! }
}

async function answered(load: Promise<void>, answers: Answer[], text: string | Error) {
  answers.at(-1)?.(text)
  await load
}

beforeEach(() => holdSession('token'))
afterEach(() => vi.useRealTimers())

test('keeps what stands there while it is read anew, and when that fails', async () => {
  const { bills, answers } = openPage()
  await answered(bills.load('May'), answers, ' 1')
  const second = bills.load('May')
  expect(bills).toMatchObject({ answer: { text: 'May 1' }, loading: true })
  await answered(second, answers, new Error('No line'))
  expect(bills).toMatchObject({ answer: { text: 'May 1' }, loading: false, error: 'No line' })
  await answered(bills.retry(), answers, ' 2')
  expect(bills).toMatchObject({ answer: { text: 'May 2' }, error: '' })
})

test('shows no answer to another question for longer than a moment', async () => {
  vi.useFakeTimers()
  const { bills, answers } = openPage()
  await answered(bills.load('May'), answers, '')
  const slow = bills.load('June')
  expect(bills.answer).toEqual({ text: 'May' })
  vi.advanceTimersByTime(400)
  expect(bills.answer).toBeUndefined()
  await answered(slow, answers, '')
  expect(bills.answer).toEqual({ text: 'June' })
  await answered(bills.load('July'), answers, new Error('No line'))
  expect(bills).toMatchObject({ answer: undefined, error: 'No line' })
})

test('lets the newest question win, and forgets all for another user', async () => {
  const { bills, answers } = openPage()
  const first = bills.load('May')
  const second = bills.load('June')
  answers[0]?.(' late')
  await first
  expect(bills).toMatchObject({ answer: undefined, loading: true })
  await answered(second, answers, '')
  void bills.load('June')
  holdSession('other')
  expect(bills).toMatchObject({ answer: undefined, loading: false })
})
