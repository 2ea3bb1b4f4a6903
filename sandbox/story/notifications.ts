import type { World } from '../worlds.ts'
import { lastRenewal } from './bills.ts'
import { createPoints, pointsText } from './points.ts'
import { releasesIn } from './releases.ts'

interface Told {
  type: string
  /** A timestamp in milliseconds. */
  at: number
  [field: string]: unknown
}

export interface Notification extends Told {
  id: number
  isRead: boolean
}

const hour = 3_600_000
const day = 24 * hour

const wechat = (channelName: string) => ({ channelType: 'ipad_wechat', channelName })
const wecom = (channelName: string) => ({ channelType: 'easy_wechat_work', channelName })
const channels = [
  wechat('凯思文徐汇'),
  wecom('凯思文企业微信'),
  { ...wechat('凯思文旧店'), target: { id: 888, deleted: true } },
  wechat('凯思文窗饰'),
  wechat('凯思文小林'),
]

/** Notices about channels that went offline. The channel of the old shop was deleted later. */
const tellOffline = (): Told[] =>
  Array.from({ length: 20 }, (_, index) => ({
    type: 'channel_offline',
    at: Date.now() - (1 + index * 62) * hour,
    ...channels[index < channels.length ? index : [0, 1, 3, 4][index % 4]!],
  }))

const tellUpdates = (): Told[] =>
  releasesIn('en').map(({ id, version, publishedAt }, index, { length }) => ({
    type: 'system_update',
    at: Date.parse(publishedAt),
    version,
    // To test missing release notes, those of one old version were deleted: the notification has no link to them.
    releaseId: index === length - 2 ? undefined : id,
  }))

/** Reminders that the plan was going to expire. It was then renewed, as the bills show. */
function tellExpiry(): Told[] {
  const renewal = lastRenewal()
  const expiresAt = new Date(renewal).toISOString()
  return [
    { days: 0.8, expiresAt, lessThanDay: true },
    { days: 3, expiresAt, timeZone: 'Asia/Singapore' },
    { days: 7, expiresAt, timeZone: 'Asia/Singapore' },
    { days: 14, expiresAt: '' },
  ].map(({ days, ...businessSnapshot }) => ({
    type: 'plan_expiry',
    at: renewal - days * day,
    businessSnapshot,
  }))
}

/** Warnings that few points are left. After the newest warning, the business bought points, as the bills show. */
function tellPoints(world: World): Told[] {
  const points = world.data(createPoints)
  const topUp = points.findIndex(({ type }) => type === 'POINT_PACKAGE_PURCHASE')
  const left = points[topUp + 1]
  return [
    { at: (left?.at ?? Date.now()) + hour, available: pointsText(left?.balance ?? 0), threshold: '3,000' },
    { at: Date.now() - 40 * day, available: 96, threshold: 500 },
    { at: Date.now() - 48 * day, available: 12 },
  ].map(({ at, ...businessSnapshot }) => ({ type: 'points_low', at, businessSnapshot }))
}

/** The notifications of the last months, the newest first. */
export const createNotifications = (world: World): Notification[] =>
  [...tellOffline(), ...tellUpdates(), ...tellExpiry(), ...tellPoints(world)]
    .sort((one, other) => other.at - one.at)
    .map((told, index) => ({ ...told, id: 7045 - index, isRead: index > 6 && index % 9 !== 4 }))
