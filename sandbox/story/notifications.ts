import { releasesIn } from './releases.ts'

export interface Notification {
  id: number
  type: string
  isRead: boolean
  /** Milliseconds. */
  at: number
  [field: string]: unknown
}

const hour = 3_600_000

const channels = [
  { channelType: 'ipad_wechat', channelName: '凯思文徐汇' },
  { channelType: 'easy_wechat_work', channelName: '凯思文企业微信' },
  { channelType: 'whatsapp', channelName: 'Kestwyn Penang' },
  { channelType: 'ipad_wechat', channelName: '凯思文旧店', target: { id: 888, deleted: true } },
]
const plans = [
  { timeZone: 'Asia/Singapore' },
  { lessThanDay: true },
  { timeZone: 'Kestwyn/Showroom' },
  { expiresAt: '' },
]
const balances = [
  { available: '1,840.50', threshold: '2,000' },
  { available: 96, threshold: 500 },
  { available: 12 },
]

/** The newest first: what the business was told in the last months. */
export function createNotifications(): Notification[] {
  const now = Date.now()
  const releases = releasesIn('en')
  const told = Array.from({ length: 45 }, (_, index): Notification => {
    const common = {
      id: 7045 - index,
      isRead: index > 6 && index % 9 !== 4,
      at: now - (1 + index * 31) * hour,
    }
    const turn = Math.floor(index / 3)
    if (index % 3 === 0) return { ...common, type: 'channel_offline', ...channels[turn % channels.length] }
    if (index % 3 === 2 && turn < releases.length) {
      // The summary of the oldest one is all that was kept.
      const releaseId = turn === releases.length - 2 ? undefined : releases[turn]?.id
      return { ...common, type: 'system_update', version: releases[turn]?.version, releaseId }
    }
    if (turn % 2) {
      const expiresAt = new Date(common.at + 72 * hour).toISOString()
      return { ...common, type: 'plan_expiry', businessSnapshot: { expiresAt, ...plans[(turn >> 1) % 4] } }
    }
    return { ...common, type: 'points_low', businessSnapshot: balances[(turn >> 1) % 3] }
  })
  return told
}
