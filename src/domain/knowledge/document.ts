import { documentApi, type DocumentQuery } from '@/api/knowledge/documents'
import { firstText, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import { readJson } from '@/platform/json'
import { formatDateTime, rowCreatedTime } from '../calendar/dateTime'
import { type DocumentFactText, documentFactText } from './documentTexts'

/** A file, a web page or a text in a knowledge base. */
export interface KnowledgeDocument {
  id: string
  title: string
  /** The name of the uploaded file, with its extension. */
  fileName: string
  /** "manual" for a text written in the app, "url", "file", or a newer source that the app doesn't know. */
  source: string
  format: string
  /** Whether the text was written in the app. Users can edit only such texts. */
  isOnline: boolean
  /** Whether there is no file to download. */
  hasNoFile: boolean
  /** Bots don't use drafts. */
  isDraft: boolean
  /** How far the server has processed the document. */
  status: string
  error: string
  /** In bytes. `NaN` if unknown. */
  size: number
  description: string
  summary: string
  /** The text of the document. Empty if the document comes from a list. */
  content: string
  /** The app sets at most one category, but the server allows several. */
  categoryIds: readonly string[]
  categoryName: string
  baseId: string
  baseName: string
  createdAt: string
  updatedAt: string
  /** When the text was last saved. */
  writtenAt: string
}

export function readDocument(raw: UnknownRecord): KnowledgeDocument {
  const { file_name: fileName, file_type: fileType, manual_content: manualContent, type, source } = raw
  const metadata = parseDocumentMetadata(raw)
  const tags = recordsOf(raw.tags)
  // The id 0 means that the document has no category.
  const categoryIds = [raw.tag_id, ...tags.map(({ id }) => id)].map((id) => firstText(id || ''))
  const categoryNames = tags.map(({ name }) => firstText(name)).filter(Boolean)
  return {
    id: firstText(raw.id),
    title: firstText(raw.title, fileName, raw.name),
    fileName: firstText(fileName, raw.title, raw.name),
    source: firstText(source, type),
    format: firstText(fileType, type),
    isOnline: [source, type, fileType].includes('manual') || firstText(manualContent) !== '',
    hasNoFile: type === 'manual',
    isDraft: metadata.status === 'draft',
    status: firstText(raw.parse_status),
    error: firstText(raw.error_message),
    size: raw.file_size == null ? Number.NaN : Number(raw.file_size),
    description: firstText(raw.description),
    summary: firstText(raw.summary, metadata.summary, raw.description),
    // Look into the metadata first: it contains the latest version of the text.
    content: firstText(metadata.content, manualContent, raw.content),
    categoryIds: [...new Set(categoryIds)].filter(Boolean),
    categoryName: firstText(raw.tag_name, categoryNames.join(' / ')),
    baseId: firstText(raw.knowledge_base_id),
    baseName: firstText(raw.knowledge_base_name, raw.knowledge_base_id),
    createdAt: rowCreatedTime(raw),
    updatedAt: formatDateTime(raw.updated_at),
    writtenAt: formatDateTime(firstText(metadata.updatedAt, raw.updated_at)),
  }
}

/** The additional data of an online document, which the server sends as a record or as JSON text. */
const parseDocumentMetadata = ({ metadata }: UnknownRecord): UnknownRecord =>
  recordOf(typeof metadata === 'string' ? readJson(metadata) : metadata)

export const loadDocument = async (id: string): Promise<KnowledgeDocument> =>
  readDocument(await documentApi.getKnowledgeDetails(id))

export async function listDocuments(baseId: string, query: DocumentQuery, signal?: AbortSignal) {
  const { list, total } = await documentApi.listKnowledgeFiles(baseId, query, signal)
  return { list: list.map(readDocument), total }
}

/** The key of the text for each status, and the CSS class that gives the status its colour. */
const states: Readonly<Record<string, readonly [word: DocumentFactText, tone?: string]>> = {
  pending: ['document.pending'],
  processing: ['document.processing', 'is-info'],
  completed: ['document.completed', 'is-success'],
  ready: ['document.completed', 'is-success'],
  failed: ['document.failed', 'is-danger'],
  cancelled: ['document.cancelled'],
  running: ['document.running', 'is-info'],
  success: ['document.success', 'is-success'],
  done: ['document.success', 'is-success'],
  draft: ['draft'],
}

/** An unknown status is shown as the server sent it. */
export function documentStatusLabel(status: string): string {
  const [word] = states[status.toLowerCase() || 'pending'] ?? []
  return word ? documentFactText(word) : status
}

export const documentStatusTone = (status: string): string => states[status.toLowerCase()]?.[1] ?? ''

/** The fields of an online document that the user can edit. */
export interface OnlineDocument extends Pick<
  KnowledgeDocument,
  'id' | 'title' | 'content' | 'categoryIds' | 'isDraft'
> {
  /** The first of `categoryIds`. Empty if there is none. */
  category: string
  /** Whether the user wants to save a draft or publish the text. `isDraft` tells which of these is stored now. */
  status: 'draft' | 'publish'
}

export function toOnlineDocument(document: KnowledgeDocument): OnlineDocument {
  const { id, title, content, categoryIds, isDraft } = document
  const [category = ''] = categoryIds
  return { id, title, content, categoryIds, category, isDraft, status: isDraft ? 'draft' : 'publish' }
}

const kinds = ['manual', 'url', 'file'] as const

function kindName(value: string): string | undefined {
  const kind = kinds.find((one) => one === value)
  return kind && documentFactText(`document.${kind}`)
}

/** An unknown source is shown as the server sent it. */
export const documentSourceLabel = ({ source }: Pick<KnowledgeDocument, 'source'>): string =>
  kindName(source) ?? (source || '—')

export const documentFormatLabel = (document: Pick<KnowledgeDocument, 'source' | 'format'>): string =>
  kindName(document.format.toLowerCase()) ?? (document.format || documentSourceLabel(document))

export const documentCategory = ({ categoryName }: KnowledgeDocument): string =>
  categoryName || documentFactText('document.uncategorized')

/** An em dash if the size is unknown. */
export function formatFileSize(bytes: number): string {
  if (!Number.isFinite(bytes) || bytes < 0) return '—'
  const [unit, name] = bytes >= 1_048_576 ? [1_048_576, 'MB'] : [1024, 'KB']
  return bytes < 1024 ? `${bytes} B` : `${(Math.round((bytes / unit) * 10) / 10).toFixed(1)} ${name}`
}
