import { agentApi } from '@/api/knowledge/agents'
import { modelApi } from '@/api/knowledge/models'
import { getIdentityScope } from '@/core/identityScope'
import { isRecord, type UnknownRecord } from '@/core/records'
import { ensureUserIdentity } from '@/core/userIdentity'
import {
  answeringModelId,
  defaultModelId,
  loadModels,
  type Model,
  pickModel,
} from '@/domain/knowledge/models'
import { translateErrorKey } from '@/i18n/errors'

/** The tools with which a bot searches its knowledge bases. */
export const defaultKnowledgeTools = [
  'grep_chunks',
  'knowledge_search',
  'list_knowledge_chunks',
  'query_knowledge_graph',
  'get_document_info',
  'database_query',
] as const

const defaultAgentConfig = {
  agent_mode: 'smart-reasoning',
  agent_type: 'rag-qa',
  context_template: '',
  model_id: '',
  rerank_model_id: '',
  temperature: 0.7,
  max_completion_tokens: 2048,
  thinking: false,
  max_iterations: 10,
  llm_call_timeout: 120,
  allowed_tools: defaultKnowledgeTools,
  reflection_enabled: false,
  mcp_selection_mode: 'none',
  mcp_services: [],
  skills_selection_mode: 'none',
  selected_skills: [],
  kb_selection_mode: 'none',
  knowledge_bases: [],
  retrieve_kb_only_when_mentioned: false,
  image_upload_enabled: false,
  vlm_model_id: '',
  image_storage_provider: '',
  image_response_enabled: false,
  image_response_match_mode: 'hybrid',
  max_response_images: 3,
  suppress_image_on_text_only_intent: true,
  audio_upload_enabled: false,
  asr_model_id: '',
  supported_file_types: [],
  data_analysis_enabled: false,
  faq_priority_enabled: true,
  faq_direct_answer_threshold: 0.9,
  faq_score_boost: 1.2,
  web_search_enabled: false,
  web_search_provider_id: '',
  web_search_max_results: 5,
  web_fetch_enabled: false,
  web_fetch_top_n: 3,
  multi_turn_enabled: false,
  history_turns: 5,
  embedding_top_k: 10,
  keyword_threshold: 0.3,
  vector_threshold: 0.5,
  rerank_top_k: 5,
  rerank_threshold: 0.5,
  enable_query_expansion: true,
  enable_rewrite: true,
  query_understand_model_id: '',
  rewrite_prompt_system: '',
  rewrite_prompt_user: '',
  fallback_strategy: 'model',
  fallback_response: '',
  fallback_prompt: '',
  welcome_message: '',
  suggested_prompts: [],
}

/**
 * The names of the search settings that a tenant can choose. In a new bot, the tenant's values replace the defaults.
 */
const retrievalKeys = [
  'embedding_top_k',
  'keyword_threshold',
  'vector_threshold',
  'rerank_top_k',
  'rerank_threshold',
]

interface BotFoundation {
  models: readonly Model[]
  presets: readonly UnknownRecord[]
  retrieval: UnknownRecord
}

/** Returns the settings of a new bot. It has no knowledge bases until the user chooses some. */
export function buildSalesAgentConfig({ models, presets, retrieval }: BotFoundation): UnknownRecord {
  const modelId = answeringModelId(models)
  // Fail also if this model is missing: no knowledge base can be created without it.
  defaultModelId(models, 'Embedding')
  const preset = presets.find(({ id }) => id === defaultAgentConfig.agent_type)?.config
  const config: UnknownRecord = {
    ...defaultAgentConfig,
    model_id: modelId,
    ...(isRecord(preset) && preset),
    kb_selection_mode: 'none',
    knowledge_bases: [],
    retrieve_kb_only_when_mentioned: false,
  }
  config.rerank_model_id ||= pickModel(models, 'Rerank')?.id ?? ''
  const tools = config.allowed_tools
  if (!Array.isArray(tools) || !tools.length) config.allowed_tools = defaultKnowledgeTools
  const own = retrievalKeys.filter((key) => Number.isFinite(retrieval[key]))
  return { ...config, ...Object.fromEntries(own.map((key) => [key, retrieval[key]])) }
}

/** Reads from the server what `buildSalesAgentConfig` needs, and returns the settings of a new bot. */
export async function readSalesAgentConfig(): Promise<UnknownRecord> {
  await ensureUserIdentity()
  const scope = getIdentityScope()
  const [models, presets, retrieval] = await Promise.all([
    loadModels(),
    // If the presets or the tenant's settings can't be read, the bot gets the defaults.
    modelApi.listAgentTypePresets().catch(() => []),
    modelApi.getTenantRetrievalConfig().catch(() => ({})),
  ])
  const config = buildSalesAgentConfig({ models, presets, retrieval })
  if (getIdentityScope() !== scope) throw new Error(translateErrorKey('errors.operations.identity_changed'))
  return config
}

/** Creates a bot with the settings that `readSalesAgentConfig` has returned. */
export const createSalesAgent = (name: string, description: string, config: UnknownRecord) =>
  agentApi.createAgent({ name, description, avatar: '🤖', config })
