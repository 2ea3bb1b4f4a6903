import type { PageAnswer } from '@/components/usePagedList'
import { firstText, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import { formatDateTime, readMoment } from '@/domain/calendar/dateTime'
import { isTimeZone } from '@/domain/calendar/zones'
import { commonText } from '@/i18n/firstTexts'
import { notificationText } from './texts'

export const notificationTypes = ['system_update', 'channel_offline', 'plan_expiry', 'points_low'] as const
export type NotificationType = (typeof notificationTypes)[number]

export interface SiteNotification {
  id: string
  /** Undefined if the type is newer than this version of the app. */
  type: NotificationType | undefined
  isRead: boolean
  /** The summary of an update, in one line. */
  title: string
  version: string
  releaseId: string
  channelType: string
  channelName: string
  /** Whether the channel was deleted after the notification was sent. */
  isDeleted: boolean
  /** The tenant's points when the notification was sent; empty if it isn't about points. */
  available: string
  threshold: string
  /** When the plan expires, as the server sent it. `timeZone` says in which time zone to show it. */
  expiresAt: string
  timeZone: string
  lessThanDay: boolean
  createdAt: string
}

export function readNotification(raw: UnknownRecord): SiteNotification {
  const target = recordOf(raw.target)
  const { available, threshold, expiresAt, timeZone, lessThanDay } = recordOf(raw.businessSnapshot)
  return {
    id: firstText(raw.id),
    type: notificationTypes.find((known) => known === raw.type),
    isRead: raw.isRead === true,
    title: firstText(raw.title),
    version: firstText(raw.version),
    releaseId: firstText(raw.releaseId, target.id),
    channelType: firstText(raw.channelType),
    channelName: firstText(raw.channelName),
    isDeleted: target.deleted === true,
    available: firstText(available),
    threshold: firstText(threshold),
    expiresAt: firstText(expiresAt),
    timeZone: firstText(timeZone, 'Asia/Shanghai'),
    lessThanDay: lessThanDay === true,
    createdAt: formatDateTime(raw.createdAt ?? raw.occurredAt),
  }
}

export function readNotifications(
  answer: unknown,
): PageAnswer<SiteNotification> & { partialFailure: boolean } {
  const { items, nextCursor, partialFailure } = recordOf(answer)
  if (!Array.isArray(items)) throw new Error('mobile.emptyResponse')
  const list = recordsOf(items)
    .map(readNotification)
    .filter(({ id }) => id)
  return { list, total: list.length, next: firstText(nextCursor), partialFailure: partialFailure === true }
}

export function notificationTitle({ type, version, channelType }: SiteNotification): string {
  if (type === 'system_update') return `${notificationText('releases.system')} · V${version}`
  if (type === 'channel_offline') {
    const kind = channelType === 'ipad_wechat' ? 'ipad_wechat' : 'easy_wechat_work'
    return notificationText(`siteNotifications.offline.${kind}`)
  }
  return type ? notificationText(`siteNotifications.billing.${type}.title`) : commonText('notifications')
}

export function notificationBody(notification: SiteNotification): string {
  const { type, title, channelName, available, threshold, expiresAt, timeZone } = notification
  if (!type || type === 'system_update') return title
  if (type === 'channel_offline') return notificationText('siteNotifications.impact', { name: channelName })
  if (type === 'points_low' && available && threshold)
    return notificationText('subscriptionReminder.pointsBody', { available, threshold })
  if (type === 'plan_expiry' && readMoment(expiresAt)) {
    const warning = notification.lessThanDay ? notificationText('subscriptionReminder.lessThanDay') : ''
    // If the phone doesn't know the time zone, show the time as the server sent it.
    const time = isTimeZone(timeZone) ? formatDateTime(expiresAt, timeZone) : expiresAt
    return warning + notificationText('subscriptionReminder.expiryBody', { expiresAt: time, timeZone })
  }
  return notificationText(`siteNotifications.billing.${type}.body`)
}
