import type { UnknownRecord } from '@/core/records'
import { translateErrorKey } from '@/i18n/errors'
import { proxyPath, proxyRequest, readRecord, readRows } from './proxy'
import { proxyEventStream } from './stream'
import './texts'

export interface IndustryAgentBody {
  name: string
  description: string
  template_version: string
  /** The server creates only one bot for each key. */
  idempotency_key: string
}

export interface DocumentReference {
  knowledgeKey: string
  version: string
  documentKey: string
}

/**
 * The beginning of the path. Content that is still being evaluated has its own path, which only some users can read.
 */
const tier = (evaluation: boolean) => (evaluation ? ['industry', 'evaluation'] : ['industry'])

const read = (evaluation: boolean, pieces: string[], signal?: AbortSignal, query?: object) =>
  proxyRequest(proxyPath(...tier(evaluation), ...pieces), { signal, query })

/** Content for whole industries: experts, which are templates for bots, and knowledge bases to read. */
export const industryApi = {
  listIndustryTemplates: async (signal?: AbortSignal) =>
    readRows(await read(false, ['templates'], signal, { view: 'expert' })),
  listEvaluationTemplates: async (signal?: AbortSignal) => readRows(await read(true, ['templates'], signal)),
  getIndustryTemplate: async (key: string, evaluation: boolean, signal?: AbortSignal) =>
    readRecord(await read(evaluation, ['templates', key], signal)),
  /** Returns a record with the new bot's `agent_id`. */
  createIndustryAgent: async (key: string, body: IndustryAgentBody, evaluation: boolean) =>
    readRecord(
      await proxyRequest(proxyPath(...tier(evaluation), 'templates', key, 'agents'), {
        method: 'POST',
        body,
      }),
    ),
  previewIndustryTemplate,

  listIndustryKnowledge: async (signal?: AbortSignal) =>
    readRows(await read(false, ['knowledge-bases'], signal)),
  listEvaluationKnowledge: async (signal?: AbortSignal) =>
    readRows(await read(true, ['knowledge-bases'], signal)),
  getIndustryKnowledge: async (key: string, signal?: AbortSignal) =>
    readRecord(await read(false, ['knowledge-bases', key], signal)),
  getEvaluationKnowledge: async (key: string, signal?: AbortSignal) => {
    const base = readRecord(await read(true, ['knowledge-bases', key], signal))
    return { ...base, documents: readRows(base.documents).map(readEvaluationDocument) }
  },
  getIndustryDocument: async (reference: DocumentReference, signal?: AbortSignal) =>
    readRecord(await read(false, documentPieces(reference), signal)),
  getEvaluationDocument: async (reference: DocumentReference, signal?: AbortSignal) =>
    readEvaluationDocument(readRecord(await read(true, documentPieces(reference), signal))),
}

const documentPieces = ({ knowledgeKey, version, documentKey }: DocumentReference) => [
  'knowledge-bases',
  knowledgeKey,
  'versions',
  version,
  'documents',
  documentKey,
]

const readEvaluationDocument = (document: UnknownRecord): UnknownRecord => ({
  ...document,
  evaluation: true,
  version: document.document_version,
})

/**
 * Sends a question to an expert, so that the user can try it out before creating a bot. Returns the id of the request.
 */
async function previewIndustryTemplate(
  key: string,
  body: { name: string; question: string; template_version: string },
  {
    evaluation,
    signal,
    onAnswer,
  }: { evaluation: boolean; signal: AbortSignal; onAnswer: (text: string) => void },
): Promise<string> {
  let requestId = ''
  await proxyEventStream(proxyPath(...tier(evaluation), 'templates', key, 'preview'), body, {
    signal,
    requireEventStream: true,
    onEvent: ({ content, request_id: id }, event) => {
      if (requestId) throw new Error(translateErrorKey('errors.request.invalid_response'))
      if (event === 'answer' && typeof content === 'string' && content) onAnswer(content)
      else if (event === 'done' && typeof id === 'string' && id.trim()) requestId = id
      else throw incomplete()
    },
  })
  if (!requestId) throw incomplete()
  return requestId
}

const incomplete = () => new Error(translateErrorKey('errors.operations.preview_incomplete'))
