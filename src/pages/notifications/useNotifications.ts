import { computed, ref, shallowReactive, watch } from 'vue'
import { notificationApi } from '@/api/notifications'
import { releaseApi } from '@/api/releases'
import { designLength } from '@/components/scale'
import { usePagedList } from '@/components/usePagedList'
import { usePageRefresh } from '@/components/usePageRefresh'
import { canAccess } from '@/core/access'
import { getIdentityScope } from '@/core/identityScope'
import { firstText, isRecord, recordOf } from '@/core/records'
import { type Locale, sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { resourceListUrl } from '@/domain/resources/routes'
import { htmlToRichNodes } from '@/domain/richText/htmlToRichNodes'
import { onPageShow, openPage, relaunch } from '@/platform/pages'
import { type NotificationType, readNotifications, type SiteNotification } from './notification'
import { notificationText } from './texts'

export function useNotifications() {
  const type = ref<NotificationType | ''>('')
  const unreadOnly = ref(false)
  /** The server couldn't load or mark all notifications. */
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
   * The ids of the notifications that were marked as read here. Not stored in the rows: a list that was requested
   * before would show them as unread again.
   */
  const marked = shallowReactive(new Set<string>())
  watch(getIdentityScope, () => marked.clear())
  const isRead = ({ id, isRead: wasRead }: SiteNotification) => wasRead || marked.has(id)

  /** The id of the notification whose update is unfolded; empty if none is. */
  const unfolded = ref('')
  const release = useLoad(async (signal, id: string, locale: Locale) => {
    const answer = id && (await releaseApi.detail(id, locale, { signal }))
    const { title, body } = recordOf(answer)
    return { id, title: firstText(title), nodes: htmlToRichNodes(firstText(body), designLength) }
  })
  /** The text of the notification's update; undefined if it isn't loaded. */
  const releaseOf = (notification: SiteNotification) =>
    release.answer?.id === notification.releaseId ? release.answer : undefined

  /**
   * The visible notifications. Even if only unread ones are shown, an unfolded update stays, although it is read now.
   */
  const shown = computed(() =>
    list.list.filter((one) => !unreadOnly.value || !isRead(one) || one.id === unfolded.value),
  )
  const hasUnread = computed(() => list.list.some((one) => !isRead(one)))

  /**
   * The id of the notification that the user is marking as read, or marked most recently. Its card shows an error.
   * Empty if the user marked all at once.
   */
  const subject = ref('')
  const marking = useWrite(async (notification?: SiteNotification) => {
    const answer = await (notification ? notificationApi.read(notification.id) : notificationApi.readAll())
    if (isRecord(answer) && answer.partialFailure === true) isPartial.value = true
    for (const { id } of notification ? [notification] : list.list) marked.add(id)
    return true
  })

  async function mark(notification?: SiteNotification): Promise<boolean> {
    subject.value = notification?.id ?? ''
    if (!(await marking.run(notification))) return false
    // No notification is left on the screen: load the list again, since the server may have further unread ones.
    if (!shown.value.length) void list.load()
    // The list that is loading now was requested before the change, so load it again.
    else if (!notification && list.loading) void list.reload()
    return true
  }

  async function open(notification: SiteNotification): Promise<void> {
    if (marking.busy) return
    const { id } = notification
    const isUpdate = notification.type === 'system_update'
    const wasUnfolded = unfolded.value === id
    if (isUpdate) unfolded.value = wasUnfolded ? '' : id
    if (wasUnfolded) return
    if (!isRead(notification) && !(await mark(notification))) {
      if (isUpdate) unfolded.value = ''
      return
    }
    if (isUpdate) await release.load(notification.releaseId, sessionStore.locale)
    else await follow(notification)
  }

  async function follow(notification: SiteNotification): Promise<void> {
    const refuse = (reason: 'deleted' | 'noPermission') => {
      subject.value = notification.id
      marking.error = notificationText(`siteNotifications.${reason}`)
    }
    if (notification.isDeleted) return refuse('deleted')
    const { type, channelType } = notification
    if (type === 'channel_offline') {
      if (!canAccess('channel')) return refuse('noPermission')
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
