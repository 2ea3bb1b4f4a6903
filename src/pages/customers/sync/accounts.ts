import { channelApi } from '@/api/channels'
import type { SyncMode } from '@/api/customers'
import { readAllPages } from '@/core/allPages'
import { toListPage } from '@/core/answers'
import { firstGiven, firstText, recordOf, type UnknownRecord } from '@/core/records'
import { channelKey } from '@/domain/channels/catalog'

/** An account whose contacts can be imported, unless `selectable` is false, for example because it is offline. */
export interface SyncAccount {
  id: number
  name: string
  /** The account's name or number at its provider. */
  account: string
  /** The kind of the account's channel. */
  type: string
  region: 'mainland' | 'international'
  selectable: boolean
}

const kinds: Readonly<Record<SyncMode, readonly string[]>> = {
  wechat: ['wechatapi', 'juhe_wechat'],
  wecom: ['easy_wechat_work', 'juhe_wechat_work'],
}

export function readAccount(row: UnknownRecord, kind: string): SyncAccount {
  const info = recordOf(row.channelInfo)
  const get = (...names: string[]) => firstGiven(...names.map((name) => row[name] ?? info[name]))
  const type = channelKey(firstText(get('channelType', 'type'), kind))
  const selectable = get('selectable')
  return {
    id: Number(get('accountId', 'channelId', 'chatChannelId', 'ID', 'id')) || 0,
    name: firstText(get('accountName'), get('name'), get('channelName')) || '—',
    account: firstText(get('account'), get('outerId')),
    type,
    region: type.includes('juhe') ? 'international' : 'mainland',
    selectable: typeof selectable === 'boolean' ? selectable : isOnline(get),
  }
}

function isOnline(get: (...names: string[]) => unknown): boolean {
  const told = ['online', 'isOnline'].map((name) => get(name)).find((value) => typeof value === 'boolean')
  return told ?? (get('status') === 'online' || Number(get('activate', 'activated')) === 1)
}

/**
 * Loads all WeChat accounts, or all WeCom accounts. Both have two kinds of channels, which must be requested
 * separately.
 */
export async function loadAccounts(mode: SyncMode, signal: AbortSignal): Promise<SyncAccount[]> {
  const accounts = new Map<number, SyncAccount>()
  for (const kind of kinds[mode]) {
    const listed = await readAllPages(
      async (page) => {
        const query = { type: kind, channelType: kind, page, pageSize: 100 }
        return toListPage(await channelApi.getChannelList(query, { signal }))
      },
      (row) => readAccount(row, kind),
    )
    for (const account of listed)
      if (account.id && kinds[mode].includes(account.type)) accounts.set(account.id, account)
  }
  return [...accounts.values()]
}
