import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { getConversationAssignment } from './assignment'
import {
  formatListTime,
  getChatChannelId,
  isConversationChannelRemoved,
  isConversationCompleted,
  splitSearchHits,
} from './item'
import { getMessagePreview } from './preview'
import { readConversation } from './record'

beforeEach(() => {
  sessionStore.locale = 'en'
})
afterEach(() => vi.useRealTimers())

test('finds what it needs in any of the shapes', () => {
  const own = { ID: 12, unReadNum: 0, pinned: true, status: 'stopped' }
  const labels = [{ labelId: 4, tagName: 'VIP' }, 'New', { id: 5 }]
  const group = { groupRemark: '', groupName: 'Showroom' }
  expect(
    readConversation({
      conversationId: 0,
      conversation: own,
      group,
      isPinned: false,
      unreadCount: '3',
      labels,
    }),
  ).toMatchObject({
    id: 12,
    title: 'Showroom',
    unread: 3,
    serviceMode: 'human',
    isPinned: false,
    labels: ['VIP', 'New'],
  })
  const completed = { customer: null, serviceState: { mode: 'ai', completedAt: '2026-01-01' } }
  expect(readConversation({ ...completed, conversation: own, unreadCount: 3 })).toMatchObject({
    title: '—',
    unread: 0,
    serviceMode: 'ai',
    isPinned: true,
    isCompleted: true,
  })
  expect(isConversationCompleted({ serviceState: { completedAt: null }, completedAt: '2026-01-01' })).toBe(
    false,
  )
  expect(['012', '1.5', -3, 2 ** 60, ' 12 '].map((id) => getChatChannelId({ chatChannel: { id } }))).toEqual([
    0, 0, 0, 0, 12,
  ])
  expect(getChatChannelId({ chatChannel: { id: 5 } }, { chatChannel: null })).toBe(0)
})

test.each([
  [
    'a web channel that was deleted',
    { channelType: 'web', chatChannel: null, exaChannelId: 8 },
    'mobile.cvChannelRemoved',
    true,
    true,
  ],
  ['a web chat named elsewhere', { channelType: 'web', channelName: 'Shop' }, 'Shop', false, false],
  [
    'an account that is gone',
    { channelType: 'whatsapp', channelKeyword: '', chatChannel: { name: 'Sales' } },
    'Sales',
    false,
    true,
  ],
  ['an account', { channelType: 'whatsapp', channelKeyword: ' +65 8000 ' }, '+65 8000', false, false],
  [
    'flagged removed',
    { channelType: 'line', channelKeyword: 'k', channelRemoved: '1' },
    'mobile.cvChannelRemoved',
    true,
    true,
  ],
  [
    'flagged in other words',
    { channelType: 'line', channelKeyword: 'k', channelRemoved: 'yes' },
    'k',
    false,
    true,
  ],
])('%s', (_, item, account, isRemoved, isEnded) => {
  expect(readConversation(item)).toMatchObject({ account, isEnded })
  expect(isConversationChannelRemoved(item)).toBe(isRemoved)
})

describe('is assigned', () => {
  const replyAssignment = { type: 'member', members: [{ id: 3, name: 'Mia' }, { id: 4 }] }
  test.each([
    ['to nobody', { assignment: null, teamName: 'Sales' }, 'unassigned', ''],
    [
      'to several',
      { assignmentTargetType: 'all_members', permissions: { replyAssignment } },
      'members',
      'Mia, #4',
    ],
    ['by id alone', { assignment: { exaTenantManagerId: 9 } }, 'member', '#9'],
    [
      'to a team that is named',
      { conversation: { assignmentTargetType: 'team' }, currentTeamName: ' Sales ' },
      'team',
      'Sales',
    ],
    ['to a member before the team', { assignment: { managerName: 'Mia' }, teamId: 2 }, 'member', 'Mia'],
    ['to something new', { assignmentTargetType: 'robot', managerName: 'Mia' }, 'unassigned', ''],
  ])('%s', (_, item, type, name) => {
    expect(getConversationAssignment(item)).toMatchObject({ type, name })
  })
})

test('times are short, other days show their date', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 23, 12) })
  const yesterday = new Date(2026, 11, 22, 9, 5).toISOString()
  expect([formatListTime(yesterday, true), formatListTime(yesterday)]).toEqual(['12/22 09:05', '09:05'])
  // Without the year, a deal from a year ago would look like yesterday's.
  expect(formatListTime(new Date(2025, 11, 22, 9, 5).toISOString(), true)).toBe('2025/12/22 09:05')
  expect([
    formatListTime(new Date(2026, 11, 23, 0, 1), true),
    formatListTime('soon'),
    formatListTime(null),
  ]).toEqual(['', '', ''])
})

test('marks every place that was searched for', () => {
  const marked = (text: string, keyword: string) =>
    splitSearchHits(text, keyword).map(({ text: piece, hit }) => (hit ? `[${piece}]` : piece))
  expect(marked('Red linen, LINEN sheers', ' linen ')).toEqual([
    'Red ',
    '[linen]',
    ', ',
    '[LINEN]',
    ' sheers',
  ])
  expect([marked('', 'a'), marked('abc', ' ')]).toEqual([[], ['abc']])
})

test.each([
  ['a voice message', { messageType: 'audio', messageContent: 'https://…' }, 'mobile.cvPreviewAudio'],
  ['words on several lines', { message: { content: ' a\n\n b ' } }, 'a b'],
  ['nothing', {}, '—'],
  [
    'an e-mail that is a picture',
    { channelType: 'email', content: '<p><img src="x"></p>' },
    'mobile.cvPreviewImage',
  ],
  ['an e-mail with a text of its own', { channelType: 'email', content: '<p>a</p>', contentText: 'b' }, 'b'],
  [
    'a template',
    {
      messageType: 'template',
      channelType: 'whatsapp',
      chatChannel: { type: 'ali_whatsapp' },
      content: JSON.stringify({
        componentsJson: '[{"type":"body","text":"Hi $(who)"},{"type":"BUTTONS","buttons":[{"text":"Call"}]}]',
        templateParams: { who: 'Wei' },
      }),
    },
    'Hi Wei Call',
  ],
])('shows %s on one line', (_, item, preview) => {
  expect(getMessagePreview(item)).toBe(preview)
})
