import { expect, test } from 'vitest'
import { readAssignmentTargets, readMembers } from './targets'

const nobody = { managerId: 4, managerName: ' ' }

test('offers the filter everybody, and refuses to assign from a list that can not be right', () => {
  const members = [{ managerId: 3, managerName: 'Mia' }, nobody, { managerName: 'No id' }]
  expect(readMembers({ members }).map(({ label }) => label)).toEqual(['Mia', '#4'])
  expect(() => readAssignmentTargets({ members })).toThrow('mobile.emptyResponse')
})

test('offers a team of several members once', () => {
  const teams = [{ teamId: 7, teamName: 'Sales' }]
  const members = [3, 4].map((managerId) => ({ managerId, managerName: `Member ${managerId}`, teams }))
  expect(readAssignmentTargets({ members }).map(({ label }) => label)).toEqual([
    'Sales',
    'Member 3',
    'Member 4',
  ])
})
