import { onScopeDispose } from 'vue'
import { useLiveSocket } from '@/components/useLiveSocket'
import { isRecord } from '@/core/records'
import type { Load } from '@/core/useLoad'
import type { CampaignRecord } from '@/domain/campaigns/record'

/** Milliseconds after which a change is shown, so that a burst of them costs one request. */
const gathering = 250

/** Reads a campaign anew whenever the server tells of it, from `open` on for as long as the page can be seen. */
export function useProgress(
  id: string,
  campaign: Load<[string], CampaignRecord>,
  isWatched: () => boolean,
): { open: () => void } {
  let timer: ReturnType<typeof setTimeout> | undefined
  const lookSoon = () => (timer ??= setTimeout(look, gathering))
  function look() {
    timer = undefined
    // A read that somebody waits for must come to its end.
    if (campaign.loading) lookSoon()
    else if (isWatched()) void campaign.retry()
  }
  onScopeDispose(() => clearTimeout(timer))

  return useLiveSocket(({ type, content }) => {
    const isAbout = isRecord(content) && String(content.campaignId) === id
    if (type === 'marketing_campaign_changed' && isAbout) lookSoon()
  })
}
