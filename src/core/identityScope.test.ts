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

test('the scope names session, user, tenant, server and product', () => {
  const { authRevision } = sessionStore
  expect(getIdentityScope()).toBe(`${authRevision}:7:3:https://api.example.com:Marvane`)
  Object.assign(sessionStore.user!, { currentTenantId: 0 })
  expect(getIdentityScope()).toBe(`${authRevision}:7:0:https://api.example.com:Marvane`)
  clearSession()
  expect(getIdentityScope()).toBe(`${authRevision + 1}:::https://api.example.com:Marvane`)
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
