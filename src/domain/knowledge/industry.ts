import { type DocumentReference, industryApi } from '@/api/knowledge/industry'
import { firstText, recordsOf, type UnknownRecord } from '@/core/records'

/** A ready-made knowledge base for an industry. */
export interface IndustryKnowledgeBase {
  /** Unique, unlike `key`: a published knowledge base and one under evaluation can have the same key. */
  id: string
  key: string
  /** Whether the knowledge base is still under evaluation. Requests about it then go to other addresses. */
  evaluation: boolean
  name: string
  description: string
  version: string
  documentCount: number
  /** Without their contents. Empty if the knowledge base comes from a list. */
  documents: readonly IndustryDocument[]
}

export interface IndustryDocument {
  id: string
  title: string
  category: string
  industry: string
  source: string
  region: string
  effectiveAt: string
  version: string
  summary: string
  content: string
}

const readDocument = (record: UnknownRecord): IndustryDocument => ({
  id: firstText(record.key),
  title: firstText(record.title),
  category: firstText(record.category),
  industry: firstText(record.industry),
  source: firstText(record.source_organization),
  region: firstText(record.region),
  effectiveAt: firstText(record.effective_at),
  version: firstText(record.version),
  summary: firstText(record.summary, record.description),
  content: firstText(record.content),
})

export function readKnowledgeBase(record: UnknownRecord): IndustryKnowledgeBase {
  const key = firstText(record.key)
  const evaluation = record.evaluation === true
  const documents = recordsOf(record.documents)
  return {
    id: `${evaluation ? 'evaluation' : 'formal'}:${key}`,
    key,
    evaluation,
    name: firstText(record.name),
    description: firstText(record.description),
    version: firstText(record.version),
    documentCount: Number(record.document_count) || documents.length,
    documents: documents.map(readDocument),
  }
}

/** Loads one knowledge base. Adds `evaluation` to it, because the server's answer lacks this field. */
export async function loadKnowledgeBase(
  key: string,
  evaluation: boolean,
  signal: AbortSignal,
): Promise<IndustryKnowledgeBase> {
  const read = evaluation ? industryApi.getEvaluationKnowledge : industryApi.getIndustryKnowledge
  return readKnowledgeBase({ ...(await read(key, signal)), evaluation })
}

export async function loadDocument(
  reference: DocumentReference,
  evaluation: boolean,
  signal: AbortSignal,
): Promise<IndustryDocument> {
  const read = evaluation ? industryApi.getEvaluationDocument : industryApi.getIndustryDocument
  return readDocument(await read(reference, signal))
}
