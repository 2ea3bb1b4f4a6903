import { goHttp, type RequestOptions } from '@/core/request'

export const channelApi = {
  /** The accounts of one kind, which stands in both fields. */
  getChannelList: (
    body: { type: string; channelType: string; page: number; pageSize: number },
    options?: RequestOptions,
  ) => goHttp.post('/api/v1/chatChannel/list', body, { returnFullResponse: true, ...options }),
}
