import { useGathered } from '@/components/useGathered'
import { useLiveSocket } from '@/components/useLiveSocket'
import { isRecord } from '@/core/records'
import type { Load } from '@/core/useLoad'
import type { Campaign } from '@/domain/campaigns/record'

/** Milliseconds after which a change is shown, so that a burst of them costs one request. */
const gathering = 250

/** Reads a campaign anew whenever the server tells of it, from `open` on for as long as the page can be seen. */
export function useProgress(
  id: string,
  campaign: Load<[string], Campaign>,
  isWatched: () => boolean,
): { open: () => void } {
  const lookSoon = useGathered(
    () => {
      // `retry` would abort a read that somebody waits for.
      if (campaign.loading) lookSoon()
      else if (isWatched()) void campaign.retry()
    },
    () => gathering,
  )

  return useLiveSocket(({ type, content }) => {
    const changed = isRecord(content) ? content.campaignId : undefined
    const isOther = changed != null && String(changed) !== id
    // A socket that comes back may have missed something.
    if (type === 'auth_success' || (type === 'marketing_campaign_changed' && !isOther)) lookSoon()
  })
}
