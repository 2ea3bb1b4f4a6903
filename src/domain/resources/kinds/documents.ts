import { documentApi, type ManualDocument } from '@/api/knowledge/documents'
import { inBatches } from '@/core/inBatches'
import { firstText, type UnknownRecord } from '@/core/records'
import { rowCreatedTime } from '@/domain/calendar/dateTime'
import {
  documentSourceLabel,
  documentStatusLabel,
  documentTitle,
  formatFileSize,
  readOnlineDocument,
} from '@/domain/knowledge/document'
import { type ResourceKind, type ResourceRow, typedText } from './kind'

const pageSize = 20

const readDocument = (record: UnknownRecord): ResourceRow => ({
  id: firstText(record.id),
  name: documentTitle(record),
  note: `${documentSourceLabel(record)} · ${formatFileSize(record.file_size)}`,
  status: documentStatusLabel(record.parse_status),
  createdAt: rowCreatedTime(record),
})

const toBody = ({ name, content, status, category }: UnknownRecord): ManualDocument => ({
  title: typedText(name),
  content: String(content),
  status: status === 'publish' ? 'publish' : 'draft',
  ...(category ? { tag_ids: [String(category)] } : {}),
})

/** What a knowledge base holds. */
export const documents: ResourceKind = {
  title: 'mobile.resourceDocuments',
  icon: 'file',
  menu: 'agent',
  consolePath: '/ai-bot-new?tab=knowledge',
  list: async ({ page, query, parent }) => {
    const { list, total } = await documentApi.listKnowledgeFiles(parent, {
      page,
      page_size: pageSize,
      keyword: query,
    })
    return { list: list.map(readDocument), total }
  },
  create: (form, baseId) => documentApi.createManualKnowledge(baseId, toBody(form)),
  findLike: async ({ name }, baseId) => {
    const title = typedText(name)
    const query = { page: 1, page_size: pageSize, keyword: title }
    const { list } = await documentApi.listKnowledgeFiles(baseId, query)
    const like = list.filter((one) => documentTitle(one) === title)
    // Their texts stand in no list.
    const documents = await inBatches(like, ({ id }) => documentApi.getKnowledgeDetails(firstText(id)))
    return documents.map(readOnlineDocument).map((one) => ({ ...one, name: one.title }))
  },
}
