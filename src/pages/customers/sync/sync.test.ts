import { expect, it } from 'vitest'
import { readAccount } from './accounts'
import { readResult, toContactItem } from './confirmation'
import { addContacts, addGroups, hasMore, noPreview } from './preview'

it.each([
  [
    'its own fields before those of its details',
    { id: 5, accountName: '', name: 'Lin', channelInfo: { id: 9, account: 'lin' } },
    { id: 5, name: 'Lin', account: 'lin' },
  ],
  ['an active one', { activate: 1 }, { selectable: true, name: '—', region: 'mainland' }],
  ['one that says it can’t be chosen', { activate: 1, selectable: false }, { selectable: false }],
  ['one that is offline', { online: false, activate: 1 }, { selectable: false }],
  ['one abroad', { type: 'juhe_wechat', status: 'online' }, { region: 'international', selectable: true }],
])('reads an account: %s', (_, row, account) => {
  expect(readAccount(row, 'wechatapi')).toMatchObject(account)
})

it('goes through each account by marks, and shows nobody twice', () => {
  const page = (ids: number[], next?: string) => ({
    groups: [
      {
        accountId: 5,
        contacts: ids.map((id) => ({ sourceContactId: id, exists: id === 1 })),
        hasMore: next !== undefined,
        nextCursor: next,
      },
    ],
  })
  const first = addContacts(noPreview, page([1, 2], ''))
  expect(hasMore(first, 5)).toBe(true)
  const second = addContacts(first, page([2, 3]))
  expect(second.contacts.map(({ sourceId }) => sourceId)).toEqual(['1', '2', '3'])
  expect(hasMore(second, 5)).toBe(false)
  expect(() => addContacts(first, { groups: [{ supported: false, unsupportedReason: 'Too old' }] })).toThrow(
    'Too old',
  )
})

it('leaves out the groups of accounts that can’t tell them', () => {
  const accounts = [
    { accountId: 5, supported: false },
    { accountId: 6, groups: [{ groupChatId: 'g1' }], hasMore: true },
  ]
  const { groupPages, nextGroups } = addGroups(noPreview, { accounts }, 'mark')
  expect(groupPages).toMatchObject([{ accountId: 6, cursor: 'mark', groups: [{ id: 'g1' }] }])
  expect([...nextGroups]).toEqual([[6, '']])
})

it('sends each kind of contact under its own names, without what is missing', () => {
  const contact = {
    accountId: 5,
    sourceId: 'c1',
    name: '',
    exists: false,
    raw: { displayName: 'Li', external_user_id: 'w1', gender: null },
  }
  const sent = (mode: 'wechat' | 'wecom') =>
    JSON.parse(JSON.stringify(toContactItem(mode, contact))) as object
  expect(sent('wechat')).toEqual({ accountId: 5, sourceContactId: 'c1', nickname: 'Li' })
  expect(sent('wecom')).toEqual({ accountId: 5, sourceContactId: 'c1', name: 'Li', externalUserId: 'w1' })
})

it('counts what failed, and makes up no count that wasn’t told', () => {
  expect(readResult({ createdCount: 2, failedCount: 1 }, { failed: [{}] })).toEqual({
    customers: 2,
    groups: undefined,
    skipped: undefined,
    failed: 2,
  })
})
