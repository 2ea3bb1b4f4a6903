import { readDocuments } from '../documents/documents.ts'
import type { SandboxLocale } from '../router.ts'

const day = 86_400_000

/** The newest first. Its version is told in every language, its number is the id. */
export const releasesIn = (locale: SandboxLocale) =>
  readDocuments('releases', locale).map(({ name: version, title, summary, body }, index, all) => ({
    id: `release-${all.length - index}`,
    version,
    title,
    summary,
    body,
    publishedAt: new Date(Date.now() - (2 + index * 19) * day).toISOString(),
  }))
