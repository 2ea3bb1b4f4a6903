import { goHttp, type RequestOptions } from '@/core/request'

export const channelActivationApi = {
  /**
   * The QR code that the user scans to connect an account. While the server is still starting a session, the request
   * fails or the answer has no code.
   */
  getActivateInfo: ({ channelId }: { channelId: string }, options?: RequestOptions) =>
    goHttp.post('/api/v1/chatChannel/getActivateInfo', { channelId }, options),
}
