import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { firstText, type UnknownRecord } from '@/core/records'
import { formatDateTime } from '../calendar/dateTime'

/** A collection of documents, or of questions with their answers, that bots use for their replies. */
export interface KnowledgeBase {
  id: string
  name: string
  description: string
  type: 'document' | 'qa'
  /** The number of documents; empty if unknown. */
  documentCount: string
  /** Empty if unknown. */
  sourceCount: string
  /** Whether bots can already use it for their replies. */
  isReady: boolean
  updatedAt: string
}

const readKnowledgeBase = (raw: UnknownRecord): KnowledgeBase => ({
  id: firstText(raw.id),
  name: firstText(raw.name),
  description: firstText(raw.description),
  type: raw.type === 'faq' ? 'qa' : 'document',
  documentCount: firstText(raw.knowledge_count, raw.document_count, raw.file_count),
  sourceCount: firstText(raw.source_count, raw.external_source_count),
  isReady: raw.can_answer === true || raw.ready === true,
  updatedAt: formatDateTime(raw.updated_at),
})

export const loadKnowledgeBase = async (id: string): Promise<KnowledgeBase> =>
  readKnowledgeBase(await knowledgeBaseApi.getKnowledgeBase(id))

export const loadKnowledgeBases = async (): Promise<KnowledgeBase[]> =>
  (await knowledgeBaseApi.listKnowledgeBases()).map(readKnowledgeBase)
