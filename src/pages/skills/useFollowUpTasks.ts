import { followUpTaskApi } from '@/api/followUpTasks'
import { usePagedList } from '@/components/usePagedList'
import { toListPage } from '@/core/answers'
import { firstText, type UnknownRecord } from '@/core/records'

export type FollowUpTask = ReturnType<typeof readTask>

const readTask = (record: UnknownRecord) => ({
  id: firstText(record.id),
  text: firstText(record.preview, record.generatedContent, `#${firstText(record.customerId)}`),
  time: firstText(record.dueAt, record.createdAt, '—'),
  status: firstText(record.status),
  error: firstText(record.lastErrorCode),
})

/** The messages that bots send by themselves to follow up on a customer. The server has one list for all skills. */
export const useFollowUpTasks = () =>
  usePagedList(
    async ({ page, signal }) => {
      const { list, total } = toListPage(await followUpTaskApi.listTasks({ page, pageSize: 30 }, { signal }))
      return { list: list.map(readTask), total }
    },
    { menu: 'bots' },
  )
