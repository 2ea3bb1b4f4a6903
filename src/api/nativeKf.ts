import { goHttp, type RequestOptions } from '@/core/request'
import { changing } from './channelChanges'

const root = '/api/chatChannel/wechat-kf-native'
const address = (id: string, part = '') => `${root}/${encodeURIComponent(id)}${part}`

/** Whoever changes a connection names the revision that was shown. */
interface Revised {
  expectedRevision: string
}

/** The accounts of WeChat's own customer service. Only managers may use any of it. */
export const nativeKfApi = {
  list: (page: number, options?: RequestOptions) =>
    goHttp.get(root, { page, pageSize: 100, keyword: '', state: '' }, { timeout: 8000, ...options }),
  getConnection: (id: string, options?: RequestOptions) => goHttp.get(address(id), undefined, options),
  /** The same key makes no second draft. */
  createDraft: (body: { name: string; description: string; idempotencyKey: string }) =>
    changing(goHttp.post(root, body)),
  updateProfile: (id: string, body: Revised & { name: string; description: string }) =>
    changing(goHttp.request(address(id), { method: 'PATCH', body, showMsg: true })),
  deleteConnection: (id: string, revision: string) =>
    changing(goHttp.delete(address(id), { expectedRevision: revision }, { showMsg: true })),

  /** What the WeChat console has to be told. */
  getCallbackConfig: (id: string, options?: RequestOptions) =>
    goHttp.get(address(id, '/callback-config'), undefined, options),
  /** Whether a secret is right, only the list of accounts tells. */
  saveCredentials: (id: string, body: Revised & { corpId: string; secret?: string }) =>
    changing(goHttp.put(address(id, '/credentials'), body, { showMsg: !body.secret })),
  listAccounts: (id: string, options?: RequestOptions) =>
    goHttp.get(address(id, '/accounts'), undefined, options),
  selectAccount: (id: string, body: Revised & { openKfid: string; configured: true }) =>
    changing(goHttp.put(address(id, '/account'), body, { showMsg: true })),
}
