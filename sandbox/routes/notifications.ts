import { type Call, refuse, type Route } from '../router.ts'
import { digits, flag, oneOf, text } from '../shapes.ts'
import { createNotifications, type Notification } from '../story/notifications.ts'
import { releasesIn } from '../story/releases.ts'

const root = '/api/notifications'
const types = ['', 'system_update', 'channel_offline', 'plan_expiry', 'points_low']

/**
 * Returns notifications that are older than the one with the id `cursor`. With page numbers instead, each new
 * notification would shift the pages.
 */
function listNotifications({ world, query, locale }: Call) {
  const found = world
    .data(createNotifications)
    .filter(
      ({ id, type, isRead }) =>
        (!query.type || type === query.type) &&
        (query.unreadOnly !== 'true' || !isRead) &&
        (!query.cursor || id < Number(query.cursor)),
    )
  const page = found.slice(0, Number(query.pageSize))
  const summaries = new Map(releasesIn(locale).map(({ version, summary }) => [version, summary]))
  const describe = ({ at, ...notification }: Notification) => ({
    ...notification,
    ...(notification.type === 'system_update' && { title: summaries.get(String(notification.version)) }),
    createdAt: new Date(at).toISOString(),
  })
  return {
    items: page.map(describe),
    nextCursor: found.length > page.length ? String(page.at(-1)?.id) : '',
    // To test a partial failure, the list of notices about the plan says at its end that some are missing.
    partialFailure: query.type === 'plan_expiry' && found.length === page.length,
  }
}

export const notificationRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: root,
    query: { type: oneOf(...types), unreadOnly: flag, pageSize: digits, cursor: text },
    hasEmptyLists: true,
    answer: listNotifications,
  },
  {
    method: 'POST',
    path: `${root}/:id/read`,
    answer: (call) => {
      const notification = call.world.data(createNotifications).find(({ id }) => String(id) === call.parts.id)
      if (!notification)
        throw refuse(call, 404, ['通知不存在', '通知不存在', 'There is no such notification.'])
      notification.isRead = true
    },
  },
  {
    method: 'POST',
    path: `${root}/read-all`,
    answer: ({ world }) => {
      for (const notification of world.data(createNotifications)) notification.isRead = true
    },
  },
]
