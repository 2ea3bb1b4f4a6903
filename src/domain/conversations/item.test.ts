import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { getConversationAssignment } from './assignment'
import {
  formatListTime,
  getChannelDisplayName,
  getChatChannelId,
  getConversationChannelLabel,
  getConversationId,
  getConversationTitle,
  getRowLabels,
  getServiceMode,
  getUnreadCount,
  isConversationChannelRemoved,
  isConversationChannelUnavailable,
  isConversationCompleted,
  isConversationPinned,
  splitSearchHits,
} from './item'
import { getMessagePreview } from './preview'

beforeEach(() => {
  sessionStore.locale = 'en'
})
afterEach(() => vi.useRealTimers())

test('finds what it needs in any of the shapes', () => {
  expect(getConversationId({ conversationId: 0, conversation: { ID: 12 } })).toBe(12)
  expect(getConversationTitle({ group: { groupRemark: '', groupName: 'Showroom' } })).toBe('Showroom')
  expect(getConversationTitle({ customer: null })).toBe('—')
  expect(getUnreadCount({ conversation: { unReadNum: 0 }, unreadCount: '3' })).toBe(3)
  expect(getServiceMode({ conversation: { status: 'stopped' } })).toBe('human')
  expect(getServiceMode({ serviceState: { mode: 'ai' }, conversation: { status: 'stopped' } })).toBe('ai')
  expect(isConversationPinned({ isPinned: false, conversation: { pinned: true } })).toBe(false)
  expect(isConversationCompleted({ serviceState: { completedAt: null }, completedAt: '2026-01-01' })).toBe(
    false,
  )
  expect(getRowLabels({ labels: [{ labelId: 4, tagName: 'VIP' }, 'New', { id: 5 }] })).toEqual([
    { id: 4, name: 'VIP' },
    { id: 0, name: 'New' },
  ])
  expect(['012', '1.5', -3, 2 ** 60, ' 12 '].map((id) => getChatChannelId({ chatChannel: { id } }))).toEqual([
    0, 0, 0, 0, 12,
  ])
  expect(getChatChannelId({ chatChannel: { id: 5 } }, { chatChannel: null })).toBe(0)
})

test.each([
  [
    'a web channel that was deleted',
    { channelType: 'web', chatChannel: null, exaChannelId: 8 },
    'Channel removed',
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
    'Channel removed',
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
])('%s', (_, item, label, removed, unavailable) => {
  expect(getConversationChannelLabel(item)).toBe(label)
  expect(isConversationChannelRemoved(item)).toBe(removed)
  expect(isConversationChannelUnavailable(item)).toBe(unavailable)
})

test('a channel without a name goes by its kind', () => {
  expect(getChannelDisplayName({ channelType: 'email' })).toBe('Email')
  expect(getChannelDisplayName({ channelType: 'pigeon' })).toBe('pigeon')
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
    ['to a member before his team', { assignment: { managerName: 'Mia' }, teamId: 2 }, 'member', 'Mia'],
    ['to something new', { assignmentTargetType: 'robot', managerName: 'Mia' }, 'unassigned', ''],
  ])('%s', (_, item, type, name) => {
    expect(getConversationAssignment(item)).toEqual({ type, name })
  })
})

test('times are short, other days show their date', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 23, 12) })
  const yesterday = new Date(2026, 11, 22, 9, 5).toISOString()
  expect([formatListTime(yesterday, true), formatListTime(yesterday)]).toEqual(['12/22 09:05', '09:05'])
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
