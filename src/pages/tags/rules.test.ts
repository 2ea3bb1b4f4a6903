import { expect, it } from 'vitest'
import { readTagGroup } from '@/domain/tags/record'
import { findTextProblem, isNameTaken } from './rules'

const long = 'x'.repeat(50)
it.each([
  [{ name: ` ${long} `, alias: long, description: 'x'.repeat(200) }, true],
  [{ name: '🪟'.repeat(50) }, true],
  [{ name: ' ' }, false],
  [{ name: `${long}x` }, false],
  [{ name: 'a', alias: `${long}x` }, false],
  [{ name: 'a', description: 'x'.repeat(201) }, false],
])('takes texts that the server keeps whole: %o', (texts, isFine) => {
  expect(!findTextProblem(texts)).toBe(isFine)
})

it('keeps the names of groups apart, and lets a group keep its own', () => {
  const groups = [readTagGroup({ groupCode: 'g1', groupName: 'Rooms' })]
  expect(isNameTaken(groups, ' Rooms ')).toBe(true)
  expect(isNameTaken(groups, 'rooms')).toBe(false)
  expect(isNameTaken(groups, 'Rooms', 'g1')).toBe(false)
})
