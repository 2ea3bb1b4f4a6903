import { goHttp, type RequestOptions } from '@/core/request'
import { changing } from './channelChanges'

const root = '/api/chatChannel/wechat-kf-native'
const address = (id: string, part = '') => `${root}/${encodeURIComponent(id)}${part}`

/** The revision that the user saw. If a colleague has changed the connection since, the server refuses the write. */
interface Revised {
  expectedRevision: string
}

/** The accounts of WeChat's own customer service. Only managers have access. */
export const nativeKfApi = {
  list: (page: number, options?: RequestOptions) =>
    goHttp.get(root, { page, pageSize: 100, keyword: '', state: '' }, { timeout: 8000, ...options }),
  getConnection: (id: string, options?: RequestOptions) => goHttp.get(address(id), undefined, options),
  /** The server creates only one draft for each `idempotencyKey`. */
  createDraft: (body: { name: string; description: string; idempotencyKey: string }) =>
    changing(goHttp.post(root, body)),
  updateProfile: (id: string, body: Revised & { name: string; description: string }) =>
    changing(goHttp.request(address(id), { method: 'PATCH', body, showMsg: true })),
  deleteConnection: (id: string, revision: string) =>
    changing(goHttp.delete(address(id), { expectedRevision: revision }, { showMsg: true })),

  /** The values that the user has to enter in the WeChat console. */
  getCallbackConfig: (id: string) => goHttp.get(address(id, '/callback-config')),
  /** Shows no success toast for a new secret: only the next `listAccounts` shows whether the secret is correct. */
  saveCredentials: (id: string, body: Revised & { corpId: string; secret?: string }) =>
    changing(goHttp.put(address(id, '/credentials'), body, { showMsg: !body.secret })),
  listAccounts: (id: string) => goHttp.get(address(id, '/accounts')),
  selectAccount: (id: string, body: Revised & { openKfid: string; configured: true }) =>
    changing(goHttp.put(address(id, '/account'), body, { showMsg: true })),
}
