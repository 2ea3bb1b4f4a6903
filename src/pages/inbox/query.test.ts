import { expect, test } from 'vitest'
import {
  applyFilter,
  firstQuery,
  type InboxQuery,
  isFiltered,
  noFilter,
  queryFromRoute,
  selectTab,
  switchGroup,
  tabOf,
  toConversationQuery,
} from './query'

const request = (query: InboxQuery) => {
  const { type, serviceMode, serviceState, lifecycle } = toConversationQuery(query, 1)
  return [type, serviceMode, serviceState, lifecycle].filter(Boolean).join(' ')
}
const service = switchGroup(firstQuery)

test.each([
  ['at first', firstQuery, 'all all'],
  ['mine', selectTab(firstQuery, 'mine'), 'mine all'],
  [
    'mine, among those that wait',
    switchGroup(selectTab(firstQuery, 'mine')),
    'mine human pending_reply active',
  ],
  ['pinned', selectTab(service, 'pinned'), 'all active'],
  ['with the bot', selectTab(service, 'ai'), 'all ai active'],
  ['done', selectTab(firstQuery, 'completed'), 'all completed'],
  ['opened from home', queryFromRoute('human'), 'all human active'],
  ['unanswered, from home', queryFromRoute('unreplied'), 'all human pending_reply active'],
  ['handed over', applyFilter(service, { ...noFilter, service: 'handoff' }), 'all human handoff active'],
])('asks for those %s', (_, query, expected) => {
  expect(request(query)).toBe(expected)
})

test('tabs and filter never contradict each other', () => {
  const done = applyFilter(service, { ...noFilter, service: 'completed' })
  expect([done.group, tabOf(done), isFiltered(done.filter)]).toEqual(['ownership', 'completed', true])
  const back = switchGroup(done)
  expect([tabOf(back), back.completed, isFiltered(back.filter)]).toEqual(['all', false, false])
  expect(tabOf(switchGroup(applyFilter(firstQuery, { ...noFilter, reply: true })))).toBe('all')
})

test('sends only the ad sources that are numbers', () => {
  const query = applyFilter(firstQuery, { ...noFilter, ads: '12, 0，abc\n7' })
  expect(toConversationQuery(query, 2)).toMatchObject({ adReferralSourceIds: [12, 7], page: 2 })
})
