import { firstGiven, firstText, isRecord, recordOf } from '@/core/records'
import type { PageAnswer } from '@/components/usePagedList'
import { formatDateTime, readMoment } from '@/domain/calendar/dateTime'
import { isTimeZone } from '@/domain/calendar/zones'
import { translate } from '@/i18n/translate'
import { notificationText } from './texts'

export interface SiteNotification {
  id: string | number
  /** Of another type the server may have news before this app knows of it. */
  type?: unknown
  isRead?: unknown
  /** What an update brings, in one line. */
  title?: unknown
  version?: unknown
  releaseId?: unknown
  target?: unknown
  channelType?: unknown
  channelName?: unknown
  /** Plan and points as they were when it was written. */
  businessSnapshot?: unknown
  createdAt?: unknown
  occurredAt?: unknown
}

export const notificationTypes = ['system_update', 'channel_offline', 'plan_expiry', 'points_low'] as const
export type NotificationType = (typeof notificationTypes)[number]

export const typeOf = ({ type }: SiteNotification): NotificationType | undefined =>
  notificationTypes.find((known) => known === type)

const isNotification = (item: unknown): item is SiteNotification =>
  isRecord(item) && (typeof item.id === 'string' || typeof item.id === 'number')

export function readNotifications(
  answer: unknown,
): PageAnswer<SiteNotification> & { partialFailure: boolean } {
  if (!isRecord(answer) || !Array.isArray(answer.items)) throw new Error('mobile.emptyResponse')
  const list = answer.items.filter(isNotification)
  return {
    list,
    total: list.length,
    next: firstText(answer.nextCursor),
    partialFailure: answer.partialFailure === true,
  }
}

export const isDeleted = ({ target }: SiteNotification): boolean => recordOf(target).deleted === true

export const releaseIdOf = ({ releaseId, target }: SiteNotification): string =>
  firstText(releaseId, recordOf(target).id)

export function notificationTitle(notification: SiteNotification): string {
  const type = typeOf(notification)
  if (type === 'system_update')
    return `${notificationText('releases.system')} · V${firstText(notification.version)}`
  if (type === 'channel_offline') {
    const kind = notification.channelType === 'ipad_wechat' ? 'ipad_wechat' : 'easy_wechat_work'
    return notificationText(`siteNotifications.offline.${kind}`)
  }
  return type
    ? notificationText(`siteNotifications.billing.${type}.title`)
    : translate('mobile.notifications')
}

export function notificationBody(notification: SiteNotification): string {
  const type = typeOf(notification)
  if (!type || type === 'system_update') return firstText(notification.title)
  if (type === 'channel_offline')
    return notificationText('siteNotifications.impact', { name: firstText(notification.channelName) })

  const { available, threshold, expiresAt, timeZone, lessThanDay } = recordOf(notification.businessSnapshot)
  if (type === 'points_low' && available != null && threshold != null)
    return notificationText('subscriptionReminder.pointsBody', { available, threshold })

  const zone = firstText(timeZone, 'Asia/Shanghai')
  // On a clock that the phone doesn't know, the time stays as it came.
  const time = isTimeZone(zone) ? formatDateTime(expiresAt, zone) : firstText(expiresAt)
  if (type === 'plan_expiry' && readMoment(expiresAt)) {
    const warning = lessThanDay === true ? `${notificationText('subscriptionReminder.lessThanDay')} ` : ''
    return warning + notificationText('subscriptionReminder.expiryBody', { expiresAt: time, timeZone: zone })
  }
  return notificationText(`siteNotifications.billing.${type}.body`)
}

export const notificationTime = ({ createdAt, occurredAt }: SiteNotification): string =>
  formatDateTime(firstGiven(createdAt, occurredAt))
