import { documentApi, type ManualDocument } from '@/api/knowledge/documents'
import { inBatches } from '@/core/inBatches'
import type { UnknownRecord } from '@/core/records'
import {
  documentSourceLabel,
  documentStatusLabel,
  formatFileSize,
  type KnowledgeDocument,
  listDocuments,
  loadDocument,
  toOnlineDocument,
} from '@/domain/knowledge/document'
import { type ResourceKind, type ResourceRow, typedText } from './kind'

const pageSize = 20

const toRow = (document: KnowledgeDocument): ResourceRow => ({
  id: document.id,
  name: document.title,
  note: `${documentSourceLabel(document)} · ${formatFileSize(document.size)}`,
  status: documentStatusLabel(document.status),
  createdAt: document.createdAt,
})

const toBody = ({ name, content, status }: UnknownRecord): ManualDocument => ({
  title: typedText(name),
  content: String(content),
  status: status === 'publish' ? 'publish' : 'draft',
})

/** The documents of a knowledge base. */
export const documents: ResourceKind = {
  title: 'mobile.resourceDocuments',
  icon: 'file',
  menu: 'bots',
  consolePath: '/ai-bot-new?tab=knowledge',
  list: async ({ page, query, parent }) => {
    const { list, total } = await listDocuments(parent, { page, page_size: pageSize, keyword: query })
    return { list: list.map(toRow), total }
  },
  create: (form, baseId) => documentApi.createManualKnowledge(baseId, toBody(form)),
  findLike: async ({ name }, baseId) => {
    const title = typedText(name)
    const query = { page: 1, page_size: pageSize, keyword: title }
    const { list } = await listDocuments(baseId, query)
    const like = list.filter((one) => one.title === title)
    // Lists don't contain the texts of the documents, so load each document.
    const documents = await inBatches(like, ({ id }) => loadDocument(id))
    return documents.map((one) => ({ ...toOnlineDocument(one), name: one.title }))
  },
}
