import { contains, pageOf } from '../paging.ts'
import { refuse, type Route, type SandboxLocale } from '../router.ts'
import { digits, filled, oneOf, text } from '../shapes.ts'
import { releasesIn } from '../story/releases.ts'
import { sendPicture } from './help.ts'

const root = '/api/platform-releases'
const locale = oneOf('zh_cn', 'zh_tw', 'en')

export const releaseRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${root}/catalog`,
    anyone: true,
    query: { q: text, page: digits, pageSize: digits, locale },
    answer: ({ query }) => {
      const found = releasesIn(query.locale as SandboxLocale).filter(({ version, title, body }) =>
        contains(query.q, version, title, body),
      )
      const { list, total } = pageOf(found, query)
      return {
        items: list.map(({ id, version, title, publishedAt }) => ({ id, version, title, publishedAt })),
        total,
      }
    },
  },
  {
    method: 'GET',
    path: `${root}/detail`,
    anyone: true,
    query: { id: filled, locale },
    answer: (call) => {
      const release = releasesIn(call.query.locale as SandboxLocale).find(({ id }) => id === call.query.id)
      if (!release) throw refuse(call, 404, ['更新不存在', '更新不存在', 'There is no such release.'])
      const { summary: _, ...detail } = release
      return detail
    },
  },
  {
    method: 'GET',
    path: `${root}/asset`,
    anyone: true,
    query: { id: filled, releaseId: filled },
    answer: sendPicture,
  },
]
