import { expect, test } from 'vitest'
import { type PermissionRole, readPermissionRole, type RoleDraft } from '@/domain/roles/record'
import {
  permissionDraftFingerprint as fingerprint,
  roleDeleteBlocker,
  withinGrantCeiling,
} from './permissions'

const draft = (dataScope: RoleDraft['dataScope'], ...menuKeys: string[]): RoleDraft => ({
  menuKeys,
  dataScope,
})
const held = { menuKeys: ['conversation', 'customer'], dataScope: 'team' } as const

const role = (fields: object, counts: object = { assignedUserCount: 0 }): PermissionRole =>
  readPermissionRole({ role: { RoleType: 'custom', DraftDataScope: 'self', ...fields }, ...counts })

test('a draft is the same whatever the order of its menus', () => {
  const one = fingerprint(draft('team', 'customer', 'conversation', 'customer'))
  expect(one).toBe(fingerprint(draft('team', 'conversation', 'customer')))
  expect(one).not.toBe(fingerprint(draft('self', 'conversation', 'customer')))
})

test.each([
  ['nothing beyond what is held', draft('team', 'customer'), true],
  ['a narrower scope', draft('self'), true],
  ['a wider scope', draft('platform'), false],
  ['no scope', draft(''), false],
  ['a menu that is not held', draft('self', 'customer', 'agent'), false],
])('%s: may be granted is %s', (_, granted, may) => {
  expect(withinGrantCeiling(granted, held)).toBe(may)
})

test.each([
  ['a plain role', role({}), ''],
  ['the built-in role', role({ RoleType: 'platform_admin' }), 'builtin_readonly'],
  ['a role whose members nobody counted', role({}, {}), 'unknownCount'],
  ['a role with a strange count', role({}, { assignedUserCount: '' }), 'unknownCount'],
  ['members before teams', role({}, { assignedUserCount: '1', assignedTeamCount: 1 }), 'delete_assigned_tip'],
  ['a team', role({}, { assignedUserCount: 0, assignedTeamCount: 1 }), 'teamBound'],
  [
    'a draft beyond the own scope',
    role({ DraftDataScope: 'platform', PublishedDataScope: 'self' }),
    'ceiling',
  ],
  ['a live version beyond it', role({ DraftDataScope: 'self', PublishedDataScope: 'platform' }), 'ceiling'],
  [
    'a live menu that is not held',
    role({}, { assignedUserCount: 0, publishedMenuKeys: ['agent'] }),
    'ceiling',
  ],
  ['no role at all', readPermissionRole({ assignedUserCount: 0 }), 'ceiling'],
])('deleting %s is refused with "%s"', (_, one, refusal) => {
  expect(roleDeleteBlocker(one, held)).toBe(refusal)
})
