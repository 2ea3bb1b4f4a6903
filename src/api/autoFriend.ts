import { goHttp, type RequestOptions } from '@/core/request'

/** How the business's own accounts ask people to become their contacts: one set of rules for all channels. */
export const autoFriendApi = {
  getConfig: (options?: RequestOptions) =>
    goHttp.get('/api/v1/customer/auto-friend/config', undefined, options),
  updateConfig: (rules: object) =>
    goHttp.put('/api/v1/customer/auto-friend/config', rules, { showMsg: true }),
}
