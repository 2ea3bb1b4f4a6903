import { downloadFile } from '@/core/download'
import { isRecord } from '@/core/records'
import { uploadMultipart } from '@/core/upload'
import { assertSuccess, proxyPath, proxyRequest, readPage, readRecord, throwExplained } from './proxy'

export interface DocumentQuery {
  page: number
  page_size: number
  keyword?: string
  tag_ids?: string
  file_type?: string
  source?: string
  parse_status?: string
}

/** A text that is written in the app. */
export interface ManualDocument {
  title: string
  content: string
  /** Bots don't use drafts. */
  status: 'draft' | 'publish'
  /** The ids of the document's categories. */
  tag_ids?: readonly string[]
  channel?: 'web'
}

/** In milliseconds. On a slow connection, the largest files (50 MB) take minutes. */
const uploadTimeout = 300_000

export const documentApi = {
  listKnowledgeFiles: async (baseId: string, query: DocumentQuery, signal?: AbortSignal) =>
    readPage(await proxyRequest(proxyPath('knowledge-bases', baseId, 'knowledge'), { query, signal })),
  getKnowledgeDetails: async (id: string) => readRecord(await proxyRequest(proxyPath('knowledge', id))),
  createManualKnowledge: (baseId: string, body: ManualDocument) =>
    proxyRequest(proxyPath('knowledge-bases', baseId, 'knowledge', 'manual'), { method: 'POST', body }),
  updateManualKnowledge: (id: string, body: ManualDocument) =>
    proxyRequest(proxyPath('knowledge', 'manual', id), { method: 'PUT', body }),
  createKnowledgeFromURL: (baseId: string, body: { url: string; tag_id?: string }) =>
    proxyRequest(proxyPath('knowledge-bases', baseId, 'knowledge', 'url'), { method: 'POST', body }),
  uploadKnowledgeFile: (baseId: string, file: File, tagId: string, signal?: AbortSignal) =>
    uploadMultipart(proxyPath('knowledge-bases', baseId, 'knowledge', 'file'), file, {
      fields: {
        fileName: file.name,
        channel: 'web',
        ...(tagId && { tag_ids: JSON.stringify([tagId]) }),
      },
      timeout: uploadTimeout,
      check: assertUploaded,
      signal,
    }).catch(throwExplained),
  /** Downloads the file and returns its temporary path. */
  downloadKnowledgeFile: (id: string) => downloadFile(proxyPath('knowledge', id, 'download')),
  deleteKnowledge: (id: string) => proxyRequest(proxyPath('knowledge', id), { method: 'DELETE' }),
  reparseKnowledge: (id: string) => proxyRequest(proxyPath('knowledge', id, 'reparse'), { method: 'POST' }),
  /** How the document was processed, step by step. */
  getKnowledgeSpans: async (id: string, signal?: AbortSignal) =>
    readRecord(await proxyRequest(proxyPath('knowledge', id, 'spans'), { signal }), {}),
  listKnowledgeChunks: async (id: string, query: { page: number; page_size: number }, signal?: AbortSignal) =>
    readPage(await proxyRequest(proxyPath('chunks', id), { query, signal })),
}

/** The answer to an upload may contain an error although it says `success: true`. */
function assertUploaded(reply: unknown): void {
  assertSuccess(isRecord(reply) && reply.error ? { ...reply, success: false } : reply)
}
