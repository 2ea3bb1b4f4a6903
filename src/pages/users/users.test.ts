import { beforeEach, expect, test } from 'vitest'
import { sessionStore } from '@/core/session'
import { readMember } from '@/domain/members/record'
import { readRoleIds } from '@/domain/members/roles'
import { readPermissionRole } from '@/domain/roles/record'
import '@/i18n/sharedTexts'
import {
  inviteErrorText,
  judgeInvitation,
  type MemberForm,
  readInvitationOptions,
  toInvitation,
  validateInvitation,
} from './invitation'
import { highestPublishedScope, memberRoleBadge } from './members'

beforeEach(() => {
  sessionStore.locale = 'en'
})

const role = (ID: number, Name = '') => ({ role: { ID, Name } })
const options = readInvitationOptions({
  permissionMode: 'shadow',
  roles: [role(1), role(2)],
  teams: [{ id: 3, name: 'Sales' }],
})
const form: MemberForm = { name: ' Noah ', email: ' Noah@Kestwyn.example ', roleIds: [2, 1], teamIds: [3] }

const unconfirmed = 'mobile.users.inviteUnconfirmed'
const changed = 'mobile.users.assignmentsChanged'

test.each([
  ['one was sent', { sentCount: '1' }, ''],
  ['one was sent, and no list of failures', { sentCount: 1, failed: null, failedCount: 0 }, ''],
  ['two were sent', { sentCount: 2 }, unconfirmed],
  ['nothing was told', {}, unconfirmed],
  ['a strange count of failures', { sentCount: 1, failedCount: '-' }, unconfirmed],
  ['one was sent, and one failed', { sentCount: 1, failedCount: 1 }, 'mobile.users.inviteFailed'],
  ['a role wasn’t published', { sentCount: 1, failed: [{ reason: 'Roles not published' }] }, changed],
  ['none was sent for that', { sentCount: 0, failed: [{ reason: 'Invalid team' }] }, changed],
])('an invitation of which %s', (_, answer, problem) => {
  expect(judgeInvitation(answer)).toBe(problem)
})

test.each([
  [{ statusCode: 401 }, 'mobile.users.inviteSessionExpired'],
  [{ response: { status: 403 } }, 'mobile.users.inviteForbidden'],
  [{ data: { msg: 'An invitation REQUIRES roles and teams' } }, 'mobile.users.assignmentsRequired'],
  [new Error('Forbidden role'), changed],
  [new Error('Timeout'), unconfirmed],
])('the failure %o is told as %s', (failure, text) => {
  expect(inviteErrorText(failure)).toBe(text)
})

test('an invitation has an address as the server compares it, and roles and teams only where they decide', () => {
  expect(validateInvitation(form, options)).toEqual({})
  const plain = { name: 'Noah', emails: ['noah@kestwyn.example'], type: 'user' }
  expect(toInvitation(form, options)).toEqual({ ...plain, roleIds: [2, 1], teamIds: [3] })
  expect(toInvitation(form, { ...options, permissionMode: 'legacy' })).toEqual(plain)
  expect(validateInvitation({ name: ' ', email: 'a@b', roleIds: [9], teamIds: [] }, options)).toEqual({
    name: 'mobile.users.nameRequired',
    email: 'mobile.resourceEmailInvalid',
    roleIds: changed,
    teamIds: 'mobile.users.teamsRequired',
  })
})

test.each([
  { permissionMode: 'other', roles: [], teams: [] },
  { permissionMode: 'legacy', roles: [role(1), role(1)], teams: [] },
  { permissionMode: 'legacy', roles: [], teams: [{ id: '3', name: 'Sales' }] },
  { permissionMode: 'legacy', roles: [{}], teams: [] },
])('choices beyond doubt only: %o', (answer) => {
  expect(() => readInvitationOptions(answer)).toThrow('mobile.emptyResponse')
})

test('a member’s row tells the roles, else the kind of account, and whether they couldn’t be read', () => {
  const member = readMember({ ID: 7, type: 'manager' })
  const catalog = [readPermissionRole(role(1, 'Lead'))]
  expect(memberRoleBadge(member, [1, 5], catalog)).toBe('Lead / Role #5')
  expect(memberRoleBadge(member, [], null)).toBe('Admin')
  expect(memberRoleBadge(readMember({ ID: 7 }), [], catalog)).toBe('No roles')
  expect(memberRoleBadge(member, null, catalog)).toBe('Unable to load roles')
  expect(memberRoleBadge(member, [1], null)).toBe('Unable to load roles')
  expect(memberRoleBadge(member, undefined, catalog)).toBe('')
})

test('no roles and an answer that tells nothing are two things', () => {
  expect(readRoleIds({ roleIds: null })).toEqual([])
  expect(readRoleIds({ roleIds: ['3', 3, 4] })).toEqual([3, 4])
  for (const answer of [{}, { roleIds: [0] }, { roleIds: 'x' }, undefined])
    expect(() => readRoleIds(answer)).toThrow('mobile.emptyResponse')
})

test('members see as far as the widest of their published roles', () => {
  const roles = [
    { ID: 1, HasPublished: true, PublishedDataScope: 'self' },
    { ID: 2, HasPublished: true, PublishedDataScope: 'team' },
    { ID: 3, HasPublished: false, PublishedDataScope: 'platform' },
  ].map((role) => readPermissionRole({ role }))
  expect(highestPublishedScope([1, 2, 3], roles)).toBe('team')
  expect(highestPublishedScope([3, 9], roles)).toBe('')
})
