import { goHttp, type RequestOptions } from '@/core/request'

export const followUpTaskApi = {
  /** The messages with which the bots write again by themselves. */
  listTasks: (query: { page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.get('/api/proactiveFollowUp/tasks', query, options),
}
