import { documentLanguage, helpApi } from '@/api/help'
import { releaseApi } from '@/api/releases'
import { firstText, isRecord, recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { screenLength } from '@/domain/richText/htmlToRichNodes'
import { type ReaderSection, splitReaderSections } from '@/domain/richText/readerBlocks'
import { releaseFile } from '@/platform/files'
import { findAssets, showAssets } from './assets'
import { releaseDate } from './releases'

/** A help article or what is new in a release, as the reader shows it. */
export interface HelpDocument {
  kind: 'article' | 'release'
  id: string
  title: string
  subtitle: string
  sections: readonly ReaderSection[]
  /** Temporary paths of its pictures, which last until it is closed. */
  assets: readonly string[]
}

export async function readArticle(id: string, signal: AbortSignal): Promise<HelpDocument> {
  const answer = await helpApi.article(id, { signal })
  const publication = isRecord(answer) && isRecord(answer.publication) ? answer.publication : {}
  const { articleId, title, description, body } = publication
  if (!body) throw new Error('mobile.supportBodyMissing')
  const ownId = firstText(articleId, id)
  return {
    kind: 'article',
    id: ownId,
    title: firstText(title),
    subtitle: firstText(description),
    ...(await readBody(firstText(body), (asset) => helpApi.downloadAsset(asset, ownId), signal)),
  }
}

export async function readRelease(id: string, signal: AbortSignal): Promise<HelpDocument> {
  const answer = await releaseApi.detail(id, sessionStore.locale, { signal })
  const { id: given, version, title, publishedAt, body } = recordOf(answer)
  const ownId = firstText(given, id)
  return {
    kind: 'release',
    id: ownId,
    title: firstText(title),
    subtitle: `V${firstText(version)} · ${releaseDate(publishedAt, documentLanguage())}`,
    ...(await readBody(firstText(body), (asset) => releaseApi.downloadAsset(asset, ownId), signal)),
  }
}

/** Pictures that can't be fetched are left out, and nobody is told: the text says what matters. */
async function readBody(html: string, download: (asset: string) => Promise<string>, signal: AbortSignal) {
  const paths = new Map<string, string>()
  const fetchOne = async (asset: string) => {
    const path = await download(asset).catch(() => '')
    if (path) paths.set(asset, path)
  }
  await Promise.all(findAssets(html).map(fetchOne))
  const assets = [...paths.values()]
  if (signal.aborted) assets.forEach(releaseFile)
  return { sections: splitReaderSections(showAssets(html, paths), screenLength), assets }
}

export const releaseAssets = ({ assets }: HelpDocument): void => assets.forEach(releaseFile)
