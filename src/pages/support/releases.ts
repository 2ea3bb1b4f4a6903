import { firstText, recordOf, recordsOf } from '@/core/records'
import { formatDateTime } from '@/domain/calendar/dateTime'

interface ReleaseRow {
  id: string
  version: string
  title: string
  publishedAt: unknown
}

export interface ReleasePage {
  rows: readonly ReleaseRow[]
  /** The number of releases on all pages. */
  total: number
}

export const emptyReleases: ReleasePage = { rows: [], total: 0 }

export function readReleases(answer: unknown): ReleasePage {
  const { items, total } = recordOf(answer)
  const rows = recordsOf(items)
  return {
    rows: rows.map(({ id, version, title, publishedAt }) => ({
      id: firstText(id),
      version: firstText(version),
      title: firstText(title),
      publishedAt,
    })),
    total: Number(total) || 0,
  }
}

export const releaseDate = (publishedAt: unknown): string => formatDateTime(publishedAt).slice(0, 10)
