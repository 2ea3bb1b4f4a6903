import { computed, ref, shallowReactive, watch } from 'vue'
import { notificationApi } from '@/api/notifications'
import { releaseApi } from '@/api/releases'
import { designLength } from '@/components/scale'
import { usePagedList } from '@/components/usePagedList'
import { usePageRefresh } from '@/components/usePageRefresh'
import { canAccess } from '@/core/access'
import { forgetSeenErrors } from '@/core/forgetSeenErrors'
import { getIdentityScope } from '@/core/identityScope'
import { firstText, isRecord, recordOf } from '@/core/records'
import { type Locale, sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { resourceListUrl } from '@/domain/resources/routes'
import { htmlToRichNodes } from '@/domain/richText/htmlToRichNodes'
import { onPageShow, openPage, relaunch, useInFront } from '@/platform/pages'
import { type NotificationType, readNotifications, type SiteNotification } from './notification'
import { notificationText } from './texts'

export function useNotifications() {
  const isInFront = useInFront()
  const type = ref<NotificationType | ''>('')
  const unreadOnly = ref(false)
  /** Whether the server failed to load some of the notifications, or to mark some as read. */
  const isPartial = ref(false)

  const list = usePagedList(
    async ({ page, cursor, filter: { locale: _, ...filter }, signal }) => {
      const answer = await notificationApi.list({ ...filter, pageSize: 20, cursor }, { signal })
      const { partialFailure, ...rows } = readNotifications(answer)
      if (!signal.aborted) isPartial.value = partialFailure || (page > 1 && isPartial.value)
      return rows
    },
    {
      menu: 'notifications',
      filter: () => ({ type: type.value, unreadOnly: unreadOnly.value, locale: sessionStore.locale }),
    },
  )

  /**
   * The ids of the notifications that the user has marked as read on this page. They aren't stored in the rows: a list
   * that was requested earlier may arrive later and replace the rows.
   */
  const marked = shallowReactive(new Set<string>())
  watch(getIdentityScope, () => marked.clear())
  const isRead = ({ id, isRead: wasRead }: SiteNotification) => wasRead || marked.has(id)

  /** The id of the notification whose release notes are open; empty if there is none. */
  const unfolded = ref('')
  const release = useLoad(async (signal, id: string, locale: Locale) => {
    const answer = id && (await releaseApi.detail(id, locale, { signal }))
    const { title, body } = recordOf(answer)
    return { id, title: firstText(title), nodes: htmlToRichNodes(firstText(body), designLength) }
  })
  /** The release notes for a notification; undefined if they aren't loaded. */
  const releaseOf = (notification: SiteNotification) =>
    release.answer?.id === notification.releaseId ? release.answer : undefined

  /**
   * The id of the notification whose card shows the error, if there is one. If this card isn't in the list, the error
   * is shown above the list.
   */
  const subject = ref('')
  const marking = useWrite(async (notification?: SiteNotification) => {
    const answer = await (notification ? notificationApi.read(notification.id) : notificationApi.readAll())
    // If the server couldn't mark all of them, they stay unread until a new list says which ones it has marked.
    if (isRecord(answer) && answer.partialFailure === true) isPartial.value = true
    else for (const { id } of notification ? [notification] : list.list) marked.add(id)
    return true
  })

  /**
   * The visible notifications. Opening a notification marks it as read. It still stays visible while its release notes
   * are open or its card shows an error, even if the user has chosen to see only unread notifications.
   */
  const shown = computed(() => {
    const inUse = [unfolded.value, marking.error && subject.value]
    return list.list.filter((one) => !unreadOnly.value || !isRead(one) || inUse.includes(one.id))
  })
  const hasUnread = computed(() => list.list.some((one) => !isRead(one)))

  async function mark(notification?: SiteNotification): Promise<boolean> {
    subject.value = notification?.id ?? ''
    if (!(await marking.run(notification))) return false
    // If no notification is left on the screen, load the list again: the server may have further unread ones.
    if (!shown.value.length) void list.load()
    // If the list is just being loaded, load it again: it was requested before the notifications were marked as read.
    else if (!notification && list.loading) void list.reload()
    return true
  }

  async function open(notification: SiteNotification): Promise<void> {
    if (marking.busy) return
    const { id } = notification
    if (unfolded.value === id) {
      unfolded.value = ''
      // The user may see only unread notifications, and this was the last one on the screen.
      if (!shown.value.length) void list.load()
      return
    }
    const isUpdate = notification.type === 'system_update'
    if (isUpdate) unfolded.value = id
    if (!isRead(notification) && !(await mark(notification))) {
      if (isUpdate) unfolded.value = ''
      return
    }
    if (isUpdate) await release.load(notification.releaseId, sessionStore.locale)
    // If the user has opened another page meanwhile, don't take them away from it.
    else if (isInFront()) await follow(notification)
  }

  async function follow(notification: SiteNotification): Promise<void> {
    const refuse = (reason: 'deleted' | 'noPermission') => {
      subject.value = notification.id
      marking.error = notificationText(`siteNotifications.${reason}`)
    }
    if (notification.isDeleted) return refuse('deleted')
    const { type, channelType } = notification
    if (type === 'channel_offline') {
      if (!canAccess('channels')) return refuse('noPermission')
      await openPage(
        resourceListUrl('channels') + (channelType && `&type=${encodeURIComponent(channelType)}`),
      )
    }
    if (type === 'points_low') await openPage(resourceListUrl('points'))
    if (type === 'plan_expiry') await relaunch('/pages/more/index')
  }

  watch([type, unreadOnly, () => sessionStore.locale], () => {
    unfolded.value = ''
    marking.error = ''
    void list.load()
  })
  onPageShow(() => list.reload())
  forgetSeenErrors(() => (marking.error = ''))
  usePageRefresh(() => list.load())

  return {
    type,
    unreadOnly,
    isPartial,
    list,
    shown,
    hasUnread,
    isRead,
    unfolded,
    release,
    releaseOf,
    subject,
    marking,
    mark,
    open,
  }
}
