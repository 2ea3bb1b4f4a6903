import { goHttp, type RequestOptions } from '@/core/request'

export const followUpTaskApi = {
  /** The follow-up messages with which bots contact customers again. */
  listTasks: (query: { page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.get('/api/proactiveFollowUp/tasks', query, options),
}
