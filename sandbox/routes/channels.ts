import type { Route } from '../router.ts'
import { text, whole } from '../shapes.ts'
import { phoneAccounts } from '../story/phoneContacts.ts'

export const channelRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: '/api/v1/chatChannel/list',
    body: { type: text, channelType: text, page: whole, pageSize: whole },
    answer: ({ body }) => {
      const { type, page, pageSize } = body as { type: string; page: number; pageSize: number }
      const found = phoneAccounts.filter((account) => account.type === type)
      return {
        channels: found.slice((page - 1) * pageSize, page * pageSize).map((account) => ({
          id: account.id,
          type,
          name: account.name,
          activate: account.online ? 1 : 0,
          channelInfo: { account: account.keyword },
        })),
        total: found.length,
      }
    },
  },
]
