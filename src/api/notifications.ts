import { goHttp, type RequestOptions } from '@/core/request'

interface NotificationQuery {
  type?: string
  unreadOnly?: boolean
  pageSize?: number
  cursor?: string
}

export const notificationApi = {
  list: (query: NotificationQuery, options?: RequestOptions) =>
    goHttp.get('/api/notifications', query, options),
  read: (id: string | number) => goHttp.post(`/api/notifications/${encodeURIComponent(id)}/read`),
  readAll: () => goHttp.post('/api/notifications/read-all'),
}
