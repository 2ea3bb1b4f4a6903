import { expect, it } from 'vitest'
import { parseNativeConnection } from '@/domain/channels/native'
import { canLoadAccounts, canSaveAccount, canSaveCompany, isSameCompany, nextStep } from './rules'

const form = { name: 'Support', description: '', corpId: '', secret: '' }
const account = { openKfid: 'wk-1', name: 'Kestwyn' }
const connectionWith = (state: string, more: object = {}) =>
  parseNativeConnection({
    channelId: 7,
    revision: 3,
    name: 'Support',
    maskedCorpId: 'ww5f****90c1',
    secretConfigured: true,
    account,
    state,
    ...more,
  })

it('goes on at what is still missing', () => {
  expect(nextStep(connectionWith('ACTIVE', { maskedCorpId: '' }))).toBe(0)
  expect(nextStep(connectionWith('ACTIVE', { secretConfigured: false }))).toBe(1)
  expect(nextStep(connectionWith('CALLBACK_ERROR'))).toBe(2)
})

it.each([
  [false, {}],
  [true, { corpId: 'ww1' }],
  [false, { corpId: 'ww1', name: '  ' }],
  [true, { corpId: 'ww1', name: '🪟'.repeat(64) }],
  [false, { corpId: 'ww1', name: '🪟'.repeat(65) }],
])('a new company can be saved: %s for %j', (expected, typed) => {
  expect(canSaveCompany(undefined, { ...form, ...typed })).toBe(expected)
})

it.each([
  // If the channel is connected, accounts are only loaded with a new secret.
  ['ACTIVE', '', false, false],
  ['ACTIVE', 'new', true, false],
  ['CREDENTIAL_INVALID', '', true, true],
  ['CREDENTIAL_INVALID', ' ', false, false],
  ['VERIFYING', '', true, false],
])('%s with the secret "%s"', (state, secret, loads, saves) => {
  const connection = connectionWith(state)
  expect(canLoadAccounts(connection, { ...form, secret })).toBe(loads)
  expect(canSaveAccount(connection, { ...form, secret }, account.openKfid)).toBe(saves)
})

it.each([
  ['ww5f****90c1', 'ww5f7c1d2e3b4a90c1', true],
  ['ww5f****90c1', 'ww1a7c1d2e3b4a90c1', false],
  ['ww5f••••90c1', 'ww5f7c1d2e3b4a90c1', true],
  ['ww5fxxxx90c1', 'ww5f7c1d2e3b4a90c1', true],
  // Some servers hide the whole ID.
  ['****', 'ww5f7c1d2e3b4a90c1', true],
])('the company %s can be %s: %s', (masked, corpId, expected) => {
  expect(isSameCompany(masked, corpId)).toBe(expected)
})
