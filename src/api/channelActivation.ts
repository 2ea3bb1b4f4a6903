import { goHttp, type RequestOptions } from '@/core/request'

export const channelActivationApi = {
  /**
   * Reads the QR code that the user scans to connect an account. Until the server has the code, the request fails or
   * the answer contains no code.
   */
  getActivateInfo: ({ channelId }: { channelId: string }, options?: RequestOptions) =>
    goHttp.post('/api/v1/chatChannel/getActivateInfo', { channelId }, options),
}
