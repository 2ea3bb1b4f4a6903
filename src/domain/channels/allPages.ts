import { isRecord, type UnknownRecord } from '@/core/records'
import { registerTexts } from '@/i18n/translate'
import { channelRowId } from './record'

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

/** More would be too much for a phone. */
export const mostChannels = 10_000

/** Somebody added or removed a channel between two pages. */
export class ListChangedError extends Error {
  constructor() {
    super('mobile.channelListChanged')
  }
}

export interface ChannelPage {
  /** Null for none. */
  list: unknown
  total: unknown
}

/** Every row of a list that comes page by page. A part of them would look like all, so it gives all or fails. */
export async function readAllPages<Row extends UnknownRecord>(
  readPage: (page: number) => Promise<ChannelPage>,
  toRow: (raw: UnknownRecord) => Row,
): Promise<Row[]> {
  const rows = new Map<string, Row>()
  let expected: number | undefined
  for (let page = 1; rows.size !== expected; page++) {
    const { list, total } = await readPage(page)
    const count = /^\d+$/.test(String(total)) ? Number(total) : NaN
    const found: unknown = count === 0 ? (list ?? []) : list
    if (Number.isNaN(count) || !Array.isArray(found) || !found.every(isRecord))
      throw new Error('mobile.emptyResponse')
    if (count > mostChannels) throw new Error('mobile.channelListLimit')
    expected ??= count
    const known = rows.size
    for (const raw of found) {
      const row = toRow(raw)
      rows.set(channelRowId(row), row)
    }
    const isSteady = count === expected && rows.size === known + found.length && rows.size <= expected
    if (!isSteady || (!found.length && expected > 0)) throw new ListChangedError()
  }
  return [...rows.values()]
}
