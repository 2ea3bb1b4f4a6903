import { computed, reactive, shallowRef, watch } from 'vue'
import { invalidateChannelSnapshot } from '@/api/channelChanges'
import { usePagedList } from '@/components/usePagedList'
import { getIdentityScope } from '@/core/identityScope'
import { RequestError } from '@/core/requestError'
import { channelKey, nativeType } from '@/domain/channels/catalog'
import type { Channel } from '@/domain/channels/record'
import {
  type ChannelSnapshot,
  countChannels,
  filterChannels,
  loadChannelSnapshot,
  visibleChannelTypes,
} from '@/domain/channels/snapshot'
import { channelStatusOptions } from '@/domain/channels/status'
import { onPageShow } from '@/platform/pages'
import { channelsText } from './texts'

const menu = 'channels'
const pageSize = 20

/** The list of channels. `firstType` is the kind of channels that the list shows when the page opens. */
export function useChannels(firstType = '') {
  const type = channelKey(firstType)
  const filter = reactive({ type: visibleChannelTypes().includes(type) ? type : '', status: 'all' })
  const snapshot = shallowRef<ChannelSnapshot>()

  const channels = usePagedList<Channel, typeof filter>(
    async ({ page, query, filter: { type, status } }) => {
      const all = (snapshot.value = await loadChannelSnapshot())
      if (type === nativeType && all.nativeError) throw nativeFailure(all.nativeError)
      const found = filterChannels(all.rows, { type, status, keyword: query })
      return { list: found.slice((page - 1) * pageSize, page * pageSize), total: found.length }
    },
    { menu, filter: () => ({ ...filter }) },
  )

  watch(getIdentityScope, () => (snapshot.value = undefined), { flush: 'sync' })

  /** Loads all channels from the server. `channels.reload` does so only if the user has changed one. */
  async function refresh() {
    invalidateChannelSnapshot()
    await channels.reload()
  }
  onPageShow(refresh)

  /** Repeats a load that has failed. Without a new snapshot, it would only show the stored error once more. */
  function retry() {
    invalidateChannelSnapshot()
    return channels.retry()
  }

  function choose(change: Partial<typeof filter>) {
    Object.assign(filter, change)
    // Some kinds of channels don't have the chosen status.
    if (!channelStatusOptions(filter.type).some(({ value }) => value === filter.status)) filter.status = 'all'
    void channels.load()
  }

  return {
    channels,
    paged: computed(() => ({ ...channels, retry })),
    filter,
    choose,
    refresh,
    counts: computed(() => (snapshot.value ? countChannels(snapshot.value) : {})),
    isNativeMissing: computed(() => Boolean(snapshot.value?.nativeError)),
  }
}

const nativeFailure = (error: unknown): Error =>
  error instanceof RequestError && [401, 403].includes(error.statusCode ?? 0)
    ? new Error('mobile.noPermission')
    : new Error(channelsText('nativeRetry'))
