import { firstText, recordsOf, type UnknownRecord } from '@/core/records'
import { formatDateTime } from '@/domain/calendar/dateTime'

/** A page of the wiki that the server writes from the files of a knowledge base. */
export interface WikiPage {
  id: string
  title: string
  summary: string
  /** The text of the page. In lists, the server sends only the summary, which is then used here, too. */
  content: string
  updatedAt: string
}

export const readWikiPage = (raw: UnknownRecord): WikiPage => ({
  id: firstText(raw.slug),
  title: firstText(raw.title, raw.slug),
  summary: firstText(raw.summary),
  content: firstText(raw.content, raw.summary, '—'),
  updatedAt: formatDateTime(raw.updated_at),
})

export type WikiGraph = ReturnType<typeof readWikiGraph>

/** The pages of the wiki, and for each link the titles of its two pages. */
export function readWikiGraph({ nodes, edges }: UnknownRecord) {
  if (!Array.isArray(nodes) || !Array.isArray(edges)) throw new Error('mobile.emptyResponse')
  const pages = recordsOf(nodes).map(readWikiPage)
  const titleOf = (id: unknown) => pages.find((page) => page.id === firstText(id))?.title ?? firstText(id)
  const links = recordsOf(edges).map((edge) => [titleOf(edge.source), titleOf(edge.target)] as const)
  return { pages, links }
}
