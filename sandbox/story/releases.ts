import { readDocuments } from '../documents/documents.ts'
import type { SandboxLocale } from '../router.ts'

const day = 86_400_000

/** The release notes, the newest first. */
export const releasesIn = (locale: SandboxLocale) =>
  readDocuments('releases', locale).map(({ name: version, title, summary, body }, index, all) => ({
    id: `release-${all.length - index}`,
    version,
    title,
    summary,
    body,
    publishedAt: new Date(Date.now() - (2 + index * 19) * day).toISOString(),
  }))
