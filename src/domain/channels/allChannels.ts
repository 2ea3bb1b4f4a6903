import { ListChangedError, readAllPages } from '@/core/allPages'
import { readCount, recordOf, type UnknownRecord } from '@/core/records'
import { registerTexts } from '@/i18n/translate'

registerTexts({
  channelListChanged: [
    '渠道已变更，请刷新后重试。',
    '渠道已變更，請重新整理後重試。',
    'Channels changed. Refresh and retry.',
  ],
  channelListLimit: [
    '渠道过多，无法加载完整列表。',
    '渠道過多，無法載入完整清單。',
    'Too many channels to load the complete list.',
  ],
})

/** The maximum number of channels that the app loads. A longer list would be too much for a phone. */
export const mostChannels = 10_000

export const channelsChanged = () => new ListChangedError('mobile.channelListChanged')

/** Reads a complete list of channels, which the server sends in parts. Fails if the list is too long. */
export const readAllChannels = <Row extends { id: string }>(
  read: (page: number) => Promise<unknown>,
  toRow: (raw: UnknownRecord) => Row,
): Promise<Row[]> =>
  readAllPages(
    async (page) => {
      const answer = await read(page)
      const total = readCount(recordOf(answer).total)
      if (total === undefined) throw new Error('mobile.emptyResponse')
      if (total > mostChannels) throw new Error('mobile.channelListLimit')
      return answer
    },
    toRow,
    { idOf: ({ id }) => id, changed: 'mobile.channelListChanged' },
  )
