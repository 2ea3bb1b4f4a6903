import { expect, test } from 'vitest'
import { isCompleteUser, normalizeSessionUser } from './sessionUser'

test('the identity is found wherever a server version put it', () => {
  const user = normalizeSessionUser({ name: 'Li', manager: { id: '42', tenant_id: 7 } })
  expect(user).toEqual({
    name: 'Li',
    ID: '42',
    tenantId: '7',
    manager: { id: '42', tenant_id: 7, ID: '42' },
    appId: undefined,
    tenants: [],
  })
  expect(isCompleteUser(user)).toBe(true)
})

test('what the reply says of tenant and app goes before the record', () => {
  const reply = { exaTenantId: 9, app_id: 0, tenants: [{ id: 9 }] }
  expect(normalizeSessionUser({ ID: 1, tenantId: 7, appId: 5 }, reply)).toMatchObject({
    tenantId: '9',
    appId: 0,
    tenants: [{ id: 9 }],
  })
})

test.each([[{ ID: '042' }], [{ ID: 0 }], [{ ID: -3 }], [{}]])('%j holds no id', (record) => {
  const user = normalizeSessionUser({ tenantId: 7, ...record })
  expect(user?.ID).toBe('')
  expect(isCompleteUser(user)).toBe(false)
})

test('no record, no user', () => {
  expect(normalizeSessionUser(null)).toBeUndefined()
  expect(normalizeSessionUser([])).toBeUndefined()
})
