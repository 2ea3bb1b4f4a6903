import { beforeEach, expect, test, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { notificationBody, notificationTitle, readNotification, readNotifications } from './notification'

beforeEach(() => {
  vi.stubEnv('TZ', 'UTC')
  sessionStore.locale = 'en'
})

const expiresAt = '2026-05-20T15:59:00Z'

test.each<[raw: object, title: string, body: string]>([
  [
    { type: 'system_update', version: '3.8.0', title: 'Faster search' },
    'System update · V3.8.0',
    'Faster search',
  ],
  [{ type: 'system_update' }, 'System update · V', ''],
  [
    { type: 'channel_offline', channelType: 'telegram', channelName: 'Shop' },
    'WeCom channel offline',
    'Shop is disconnected. Messaging and AI replies are unavailable. Please sign in again.',
  ],
  [
    { type: 'points_low', businessSnapshot: { available: 0, threshold: '2,000' } },
    'Low points reminder',
    'Your shared points balance is 0, below the reminder threshold of 2,000.',
  ],
  [
    { type: 'points_low', businessSnapshot: { available: 12 } },
    'Low points reminder',
    'Low points balance. View Points.',
  ],
  [
    { type: 'plan_expiry', businessSnapshot: { expiresAt, lessThanDay: true } },
    'Plan expiry reminder',
    'Less than 1 day remaining. Your plan expires at 2026-05-20 23:59 (Asia/Shanghai).',
  ],
  [
    { type: 'plan_expiry', businessSnapshot: { expiresAt, timeZone: 'Nowhere/Land' } },
    'Plan expiry reminder',
    `Your plan expires at ${expiresAt} (Nowhere/Land).`,
  ],
  [
    { type: 'plan_expiry', businessSnapshot: { expiresAt: 'soon' } },
    'Plan expiry reminder',
    'Your plan expires soon. View subscription details.',
  ],
  // A type that is newer than this version of the app.
  [{ type: 'survey', title: 'How do you like it?' }, 'Notifications', 'How do you like it?'],
])('%o is told in words', (raw, title, body) => {
  const notification = readNotification({ ...raw })
  expect([notificationTitle(notification), notificationBody(notification)]).toEqual([title, body])
})

test('an answer without a list is no empty list', () => {
  expect(() => readNotifications({ items: null })).toThrow('mobile.emptyResponse')
  expect(readNotifications({ items: [{ id: 5 }, null, {}], nextCursor: 'x' })).toMatchObject({
    list: [{ id: '5' }],
    next: 'x',
  })
})
