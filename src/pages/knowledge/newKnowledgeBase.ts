import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import type { UnknownRecord } from '@/core/records'
import { answeringModelId, defaultModelId, loadModels } from '@/domain/knowledge/models'

interface KnowledgeBaseInput {
  name: string
  description: string
  type: 'document' | 'qa'
}

const questionBase = {
  faq_config: { index_mode: 'question_answer', question_index_mode: 'combined' },
}

const documentBase = (modelId: string) => ({
  chunking_config: {
    chunk_size: 512,
    chunk_overlap: 80,
    separators: ['\n\n', '\n', '。', '！', '？', ';', '；'],
    enable_parent_child: true,
    parent_chunk_size: 4096,
    child_chunk_size: 384,
    strategy: 'auto',
    token_limit: 0,
    languages: [],
  },
  image_processing_config: { model_id: '' },
  vlm_config: { enabled: false, model_id: '' },
  asr_config: { enabled: false, model_id: '', language: '' },
  extract_config: null,
  question_generation_config: { enabled: true, question_count: 3 },
  indexing_strategy: {
    vector_enabled: true,
    keyword_enabled: true,
    wiki_enabled: true,
    graph_enabled: false,
  },
  wiki_config: {
    synthesis_model_id: modelId,
    max_pages_per_ingest: 0,
    extraction_granularity: 'standard',
  },
})

/** Creates a knowledge base with the default models, and returns its record. */
export async function createSalesKnowledgeBase(input: KnowledgeBaseInput): Promise<UnknownRecord> {
  const scope = getIdentityScope()
  const models = await loadModels()
  assertIdentityScope(scope)
  const modelId = answeringModelId(models)
  return knowledgeBaseApi.createKnowledgeBase({
    name: input.name,
    description: input.description,
    type: input.type === 'qa' ? 'faq' : 'document',
    is_temporary: false,
    embedding_model_id: defaultModelId(models, 'Embedding'),
    summary_model_id: modelId,
    storage_provider_config: { provider: 'local' },
    ...(input.type === 'qa' ? questionBase : documentBase(modelId)),
  })
}
