import { goHttp, type RequestOptions } from '@/core/request'

export const channelActivationApi = {
  /** The code that links a phone's account. It fails, or holds none, while the server still starts a session for it. */
  getActivateInfo: ({ channelId }: { channelId: string }, options?: RequestOptions) =>
    goHttp.post('/api/v1/chatChannel/getActivateInfo', { channelId }, options),
}
