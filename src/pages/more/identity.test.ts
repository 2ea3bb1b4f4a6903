import { expect, test } from 'vitest'
import { normalizeSessionUser } from '@/core/sessionUser'
import { describeIdentity, initialsOf } from './identity'

const user = normalizeSessionUser({
  id: 7,
  nickName: 'mia',
  type: 'user',
  currentTenantId: 318,
  tenants: [{ name: 'No id' }, { id: 12, name: 'Other' }, { tenantId: '318', tenantName: 'Kestwyn Living' }],
  manager: { id: 7, name: 'Mia (session)', avatar: 'session.png' },
})

test.each([
  ['the manager', { manager: { name: 'Mia', avatarUrl: 'new.png', type: 'master' }, tenantName: 'Kestwyn' }],
  ['the user', { user: { name: 'Mia', avatar: 'new.png', type: 'master', tenantName: 'Kestwyn' } }],
  ['itself', { name: 'Mia', avatar: 'new.png', type: 'master', tenantName: 'Kestwyn' }],
])('the profile is %s', (_, answer) => {
  expect(describeIdentity(answer, user)).toEqual({
    name: 'Mia',
    avatar: 'new.png',
    workspace: 'Kestwyn',
    role: 'mobile.accountOwner',
  })
})

test('what the profile lacks comes from the sign-in, and a role without a type has a name of its own', () => {
  expect(describeIdentity({ manager: { name: '' } }, user)).toEqual({
    name: 'Mia (session)',
    avatar: 'session.png',
    workspace: 'Kestwyn Living',
    role: 'mobile.accountMember',
  })
  expect(describeIdentity({ type: 'guest', roleName: 'Auditor' }, undefined)).toEqual({
    name: 'VIZOZEDAR',
    avatar: '',
    workspace: '',
    role: 'Auditor',
  })
  expect(describeIdentity({}, normalizeSessionUser({ tenants: [{ name: 'No id' }] })).workspace).toBe('')
})

test('initials are whole characters', () => {
  expect(['mia chen', '许静', 'é', '𠮷野家'].map(initialsOf)).toEqual(['MI', '许静', 'É', '𠮷野'])
})
