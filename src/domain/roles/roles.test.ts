import { expect, test } from 'vitest'
import { sessionStore } from '@/core/session'
import { describePermissionRole } from './display'
import { readPermissionRole, readPermissionRoles } from './record'

test.each([
  [{ Name: ' Sales ', Description: '  ' }, ' Sales ', 'Custom role'],
  [{ RoleType: 'platform_admin', DisplayKey: 'legacy_full', Name: 'x' }, 'Platform administrator'],
  [{ DisplayKey: 'legacy_team', Name: 'x' }, 'Team data role'],
  [{ RoleType: undefined, DisplayKey: 'legacy_self', Name: 'Own' }, 'Own'],
])('%o is shown as "%s"', (fields, name, description = expect.any(String) as string) => {
  sessionStore.locale = 'en'
  const role = readPermissionRole({ role: { RoleType: 'custom', ...fields } })
  expect(describePermissionRole(role)).toEqual({ name, description })
})

test('an answer without a list of roles is none', () => {
  expect(() => readPermissionRoles({ list: [] })).toThrow('mobile.emptyResponse')
})
