import { beforeEach, expect, test } from 'vitest'
import { translate } from '@/i18n/translate'
import { assertIdentityScope, getIdentityScope } from './identityScope'
import { cacheRecord, getCachedRecord } from './recordCache'
import { clearSession, sessionStore } from './session'
import { holdSession } from './testing'

beforeEach(() => {
  holdSession('token-1', { ID: '7', tenantId: 3 })
  Object.assign(sessionStore, { apiBase: 'https://api.example.com', productCode: 'Marvane' })
})

test('the scope changes with session, user, tenant, server and product', () => {
  const changes: (() => unknown)[] = [
    () => Object.assign(sessionStore.user!, { currentTenantId: 4 }),
    () => Object.assign(sessionStore.user!, { ID: '8' }),
    () => (sessionStore.apiBase = 'https://other.example.com'),
    () => (sessionStore.productCode = 'Other'),
    clearSession,
  ]
  for (const change of changes) {
    const scope = getIdentityScope()
    change()
    expect(getIdentityScope(), String(change)).not.toBe(scope)
  }
})

test('whoever’s tenant becomes known is still the same', () => {
  holdSession('token-1', { ID: '7' })
  const scope = getIdentityScope()
  Object.assign(sessionStore.user!, { currentTenantId: 3 })
  expect(getIdentityScope()).toBe(scope)
})

test('a record is found by its id until the identity changes', () => {
  const scope = getIdentityScope()
  const record = { id: 12, name: 'Li' }
  cacheRecord(record)
  cacheRecord({ ID: '13' })
  record.name = 'changed later'
  expect(getCachedRecord('12')).toEqual({ id: 12, name: 'Li' })
  expect(getCachedRecord('13')).toEqual({ ID: '13' })
  expect(getCachedRecord('012')).toEqual({})
  assertIdentityScope(scope)

  holdSession('token-1', { ID: '7', tenantId: 3 })
  expect(getCachedRecord('12')).toEqual({})
  cacheRecord({ id: 14 })
  expect(getCachedRecord('12')).toEqual({})
  expect(() => assertIdentityScope(scope)).toThrow(translate('mobile.resourceIdentityChanged'))
})
