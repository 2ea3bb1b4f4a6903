import { goHttp, type RequestOptions } from '@/core/request'

/** The rules by which the business's accounts send friend requests. They are the same for all channels. */
export const autoFriendApi = {
  getConfig: (options?: RequestOptions) =>
    goHttp.get('/api/v1/customer/auto-friend/config', undefined, options),
  updateConfig: (rules: object) =>
    goHttp.put('/api/v1/customer/auto-friend/config', rules, { showMsg: true }),
}
