import { expect, test } from 'vitest'
import { isTabStop } from './choice'

test.each([
  ['the chosen option', 'b', [], 'b'],
  ['the first option if none is chosen', '', [], 'a'],
  ['the first enabled option', '', ['a'], 'b'],
  ['an enabled option if the chosen one is disabled', 'c', ['a', 'c'], 'b'],
])('the Tab key stops at %s', (_, chosen, disabled, stop) => {
  const choices = ['a', 'b', 'c'].map((value) => ({ value, disabled: disabled.includes(value) }))
  expect(choices.filter((_, at) => isTabStop(choices, at, chosen)).map(({ value }) => value)).toEqual([stop])
})
