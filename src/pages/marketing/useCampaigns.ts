import { onScopeDispose, shallowRef } from 'vue'
import { useLiveSocket } from '@/components/useLiveSocket'
import { usePagedList } from '@/components/usePagedList'
import { useUnreadBadge } from '@/components/useUnreadBadge'
import { listCampaigns } from '@/domain/campaigns/list'
import type { Campaign } from '@/domain/campaigns/record'
import { onPageHide, onPageShow, useVisible } from '@/platform/pages'

interface CampaignFilter {
  kind: string
  status: string
  /** The first and the last day on which the campaigns were created; each may be empty. */
  start: string
  end: string
}

export const noFilter: CampaignFilter = { kind: '', status: '', start: '', end: '' }

/**
 * In milliseconds. After a change, wait this long before loading the list, so that several changes cost only one
 * request.
 */
const gathering = 250
/** In milliseconds. If the server reports no change, the list is loaded again after this time. */
const rhythm = 10_000

/**
 * The list of campaigns, kept up to date while the page is visible. `lastSeen` returns the lowest row near the screen:
 * updates load the list only as far as this row.
 */
export function useCampaigns(lastSeen: () => Campaign | undefined) {
  const filter = shallowRef(noFilter)
  const order = shallowRef<'asc' | 'desc'>('desc')

  const list = usePagedList<Campaign, unknown>(
    ({ page, signal }) => {
      const { kind, status, start, end } = filter.value
      const query = {
        page,
        status: status || undefined,
        marketingType: kind || undefined,
        createdAtStart: start || undefined,
        createdAtEnd: end || undefined,
        createdAtOrder: order.value,
      }
      return listCampaigns(query, signal)
    },
    { menu: 'marketing', filter: () => [filter.value, order.value], quiet: true },
  )

  const isVisible = useVisible()
  let timer: ReturnType<typeof setTimeout> | undefined
  /**
   * Whether the timer was started by a change. If so, don't restart it: otherwise frequent changes would delay the
   * update again and again.
   */
  let isUrgent = false
  function lookIn(delay: number) {
    if (isUrgent) return
    clearTimeout(timer)
    isUrgent = delay === gathering
    timer = setTimeout(look, delay)
  }
  async function look() {
    isUrgent = false
    await list.reload(lastSeen, true)
    if (isVisible()) lookIn(rhythm)
  }
  function stopLooking() {
    clearTimeout(timer)
    isUrgent = false
  }
  onScopeDispose(stopLooking)

  const badge = useUnreadBadge()
  const socket = useLiveSocket((frame) => {
    const { type } = frame
    badge.hear(frame)
    if (type === 'marketing_campaign_changed' || type === 'auth_success') lookIn(gathering)
  })

  onPageShow(async () => {
    await list.reload(lastSeen)
    if (!isVisible()) return
    socket.open()
    lookIn(rhythm)
  })
  onPageHide(stopLooking)

  return {
    list,
    filter,
    order,
    refresh: () => list.load(),
    /** Changes the filter and loads the list again. */
    ask: (change: Partial<CampaignFilter>) => {
      filter.value = { ...filter.value, ...change }
      return list.load()
    },
    turn: () => {
      order.value = order.value === 'desc' ? 'asc' : 'desc'
      return list.load()
    },
  }
}
