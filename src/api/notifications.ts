import { goHttp } from '@/core/request'

export interface NotificationQuery {
  type?: string
  unreadOnly?: boolean
  pageSize?: number
  cursor?: string
}

export const notificationApi = {
  list: (query: NotificationQuery) => goHttp.get('/api/notifications', query),
  read: (id: string | number) => goHttp.post(`/api/notifications/${encodeURIComponent(id)}/read`),
  readAll: () => goHttp.post('/api/notifications/read-all'),
}
