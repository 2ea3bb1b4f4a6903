import { firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { translate } from '@/i18n/translate'
import { readJson } from '@/platform/json'
import './documentTexts'

/** What the platform keeps beside an online document, as JSON or as a record. */
export function parseDocumentMetadata({ metadata }: UnknownRecord): UnknownRecord {
  const fields = typeof metadata === 'string' ? readJson(metadata) : metadata
  return recordOf(fields)
}

const statusNames: Readonly<Record<string, string>> = {
  pending: 'document.pending',
  processing: 'document.processing',
  completed: 'document.completed',
  ready: 'document.completed',
  failed: 'document.failed',
  cancelled: 'document.cancelled',
  running: 'document.running',
  success: 'document.success',
  done: 'document.success',
  draft: 'draft',
}

/** A state that nobody knows is shown as it came. */
export function documentStatusLabel(status: unknown): string {
  const given = firstText(status, 'pending')
  const name = statusNames[given.toLowerCase()]
  return name ? translate(`mobile.${name}`) : given
}

/** For the colour of the state. */
export function documentStatusTone(status: unknown): string {
  const state = firstText(status).toLowerCase()
  if (state === 'failed') return 'is-danger'
  if (['completed', 'ready', 'success', 'done'].includes(state)) return 'is-success'
  return ['processing', 'running'].includes(state) ? 'is-info' : ''
}

export const documentTitle = ({ title, file_name, name }: UnknownRecord): string =>
  firstText(title, file_name, name)

/** What is written in it. The metadata carries what was saved last. */
export const documentText = (document: UnknownRecord): string =>
  firstText(parseDocumentMetadata(document).content, document.manual_content, document.content)

/** What is written of an online document, and changed. */
export interface OnlineDocument {
  id: string
  title: string
  content: string
  /** The id of the first one; empty for none. */
  category: string
  categories: string[]
  /** Empty until somebody has chosen how to save it. */
  status: 'draft' | 'publish' | ''
}

export function readOnlineDocument(document: UnknownRecord): OnlineDocument {
  const categories = documentCategoryIds(document)
  return {
    id: firstText(document.id),
    title: documentTitle(document),
    content: documentText(document),
    category: categories[0] ?? '',
    categories,
    status: parseDocumentMetadata(document).status === 'draft' ? 'draft' : 'publish',
  }
}

/** Written in the app, so that it can be edited here. */
export const isOnlineDocument = ({ source, type, file_type, manual_content }: UnknownRecord): boolean =>
  [source, type, file_type].includes('manual') || firstText(manual_content) !== ''

/** Most documents have one at most, but the platform takes several. */
export function documentCategoryIds({ tag_id: first, tags }: UnknownRecord): string[] {
  const ids = Array.isArray(tags) ? tags.filter(isRecord).map(({ id }) => firstText(id)) : []
  return [...new Set([firstText(first), ...ids])].filter(Boolean)
}

export function documentCategory({ tag_name: name, tags }: UnknownRecord): string {
  const names = Array.isArray(tags) ? tags.filter(isRecord).map((tag) => firstText(tag.name)) : []
  return firstText(name, names.filter(Boolean).join(' / ')) || translate('mobile.document.uncategorized')
}

const isKind = (value: string) => ['manual', 'url', 'file'].includes(value)

export function documentSourceLabel({ source, type }: UnknownRecord): string {
  const value = firstText(source, type)
  return isKind(value) ? translate(`mobile.document.${value}`) : value || '—'
}

export function documentFormatLabel(document: UnknownRecord): string {
  const value = firstText(document.file_type, document.type)
  const kind = value.toLowerCase()
  return isKind(kind) ? translate(`mobile.document.${kind}`) : value || documentSourceLabel(document)
}

export function formatFileSize(size: unknown): string {
  const bytes = size == null ? Number.NaN : Number(size)
  if (!Number.isFinite(bytes) || bytes < 0) return '—'
  const [unit, name] = bytes >= 1_048_576 ? [1_048_576, 'MB'] : [1024, 'KB']
  // Halves go up, which `toFixed` alone doesn't promise.
  return bytes < 1024 ? `${bytes} B` : `${(Math.round((bytes / unit) * 10) / 10).toFixed(1)} ${name}`
}
