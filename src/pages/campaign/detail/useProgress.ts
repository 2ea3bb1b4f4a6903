import { useGathered } from '@/components/useGathered'
import { useLiveSocket } from '@/components/useLiveSocket'
import type { Load } from '@/core/useLoad'
import type { Campaign } from '@/domain/campaigns/record'

/**
 * In milliseconds. After a change, wait this long before reading the campaign, so that several changes cost only one
 * request.
 */
const gathering = 250

/**
 * Reads the campaign again when the server reports a change. It doesn't say which campaign has changed. The page has to
 * call `open` each time it is shown: the connection closes when the page is hidden.
 */
export function useProgress(
  campaign: Load<[string], Campaign>,
  isWatched: () => boolean,
): { open: () => void } {
  const lookSoon = useGathered(
    () => {
      // If the campaign is being read, wait: `retry` would abort that request, and its caller may still need the
      // response.
      if (campaign.loading) lookSoon()
      else if (isWatched()) void campaign.retry()
    },
    () => gathering,
  )

  return useLiveSocket(({ type }) => {
    // "auth_success" means that the socket has just connected. Before that, the app may have missed changes.
    if (type === 'auth_success' || type === 'marketing_campaign_changed') lookSoon()
  })
}
