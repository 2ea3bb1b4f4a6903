import { shallowReactive } from 'vue'
import { helpApi } from '@/api/help'
import { releaseApi } from '@/api/releases'
import { designLength } from '@/components/scale'
import { firstText, recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { type ReaderSection, splitReaderSections } from '@/domain/richText/readerBlocks'
import { releaseFile } from '@/platform/files'
import { findAssets, showAssets } from './assets'
import { releaseDate } from './releases'
import './texts'

/** A help article or the notes of a release, as `ReaderDocument` shows them. */
export interface HelpDocument {
  kind: 'article' | 'release'
  id: string
  title: string
  subtitle: string
  sections: readonly ReaderSection[]
  /** Deletes the downloaded pictures. Call this when the document is closed. */
  close: () => void
}

export async function readArticle(id: string, signal: AbortSignal): Promise<HelpDocument> {
  const answer = await helpApi.article(id, { signal })
  const { articleId, title, description, body } = recordOf(recordOf(answer).publication)
  if (!body) throw new Error('mobile.supportBodyMissing')
  const ownId = firstText(articleId, id)
  return withBody(
    { kind: 'article', id: ownId, title: firstText(title), subtitle: firstText(description) },
    firstText(body),
    (asset) => helpApi.downloadAsset(asset, ownId),
  )
}

export async function readRelease(id: string, signal: AbortSignal): Promise<HelpDocument> {
  const answer = await releaseApi.detail(id, sessionStore.locale, { signal })
  const { id: given, version, title, publishedAt, body } = recordOf(answer)
  const ownId = firstText(given, id)
  const subtitle = `V${firstText(version)} · ${releaseDate(publishedAt)}`
  return withBody(
    { kind: 'release', id: ownId, title: firstText(title), subtitle },
    firstText(body),
    (asset) => releaseApi.downloadAsset(asset, ownId),
  )
}

/**
 * Returns the document at once, and adds each picture when it is loaded. If a picture can't be loaded, there is no
 * error message, since the text is enough.
 */
function withBody(
  document: Omit<HelpDocument, 'sections' | 'close'>,
  html: string,
  download: (asset: string) => Promise<string>,
): HelpDocument {
  const paths = new Map<string, string>()
  const cut = () => splitReaderSections(showAssets(html, paths), designLength)
  let isOpen = true
  const close = () => {
    isOpen = false
    for (const path of paths.values()) releaseFile(path)
  }
  const shown = shallowReactive<HelpDocument>({ ...document, sections: cut(), close })
  const fetchOne = async (asset: string) => {
    const path = await download(asset).catch(() => '')
    if (!isOpen) return releaseFile(path)
    if (path) paths.set(asset, path)
    shown.sections = cut()
  }
  findAssets(html).forEach(fetchOne)
  return shown
}
