import { useGathered } from '@/components/useGathered'
import { useLiveSocket } from '@/components/useLiveSocket'
import { isRecord } from '@/core/records'
import type { Load } from '@/core/useLoad'
import type { Campaign } from '@/domain/campaigns/record'

/** Milliseconds to wait after a change before reading, so that several changes cost only one request. */
const gathering = 250

/** Reads the campaign again when the server reports a change. Listens from `open` on while the page is visible. */
export function useProgress(
  id: string,
  campaign: Load<[string], Campaign>,
  isWatched: () => boolean,
): { open: () => void } {
  const lookSoon = useGathered(
    () => {
      // `retry` would abort the running read, and its caller may still need the answer.
      if (campaign.loading) lookSoon()
      else if (isWatched()) void campaign.retry()
    },
    () => gathering,
  )

  return useLiveSocket(({ type, content }) => {
    const changed = isRecord(content) ? content.campaignId : undefined
    const isOther = changed != null && String(changed) !== id
    // The socket was connected again and may have missed changes.
    if (type === 'auth_success' || (type === 'marketing_campaign_changed' && !isOther)) lookSoon()
  })
}
