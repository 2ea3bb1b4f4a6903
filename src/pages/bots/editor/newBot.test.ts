import { expect, test, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { holdSession, serve } from '@/core/testing'
import { readModel } from '@/domain/knowledge/models'
import { translateErrorKey } from '@/i18n/errors'
import { buildSalesAgentConfig, defaultKnowledgeTools, readSalesAgentConfig } from './newBot'

vi.mock('@/platform/pages', () => ({ relaunch: vi.fn(async () => {}), onTopPageChange: () => {} }))

const models = [
  { id: 'embed', type: 'Embedding', is_builtin: true, is_default: true },
  { id: 'off', type: 'KnowledgeQA', status: 'disabled', is_builtin: true, is_default: true },
  { id: 'default', type: 'KnowledgeQA', is_default: true },
  { id: 'builtin', type: 'KnowledgeQA', status: 'active', is_builtin: true },
  { id: 'rerank', type: 'Rerank' },
]

test('a new bot takes the preset of its type and the settings of the tenant, but no knowledge', () => {
  const preset = {
    kb_selection_mode: 'all',
    knowledge_bases: ['kb'],
    allowed_tools: [],
    rerank_top_k: 3,
    temperature: 0.2,
  }
  const presets = [{ id: 'other' }, { id: 'rag-qa', config: preset }]
  expect(
    buildSalesAgentConfig({
      models: models.map(readModel),
      presets,
      retrieval: { rerank_top_k: 8, vector_threshold: '0.9' },
    }),
  ).toMatchObject({
    model_id: 'builtin',
    rerank_model_id: 'rerank',
    kb_selection_mode: 'none',
    knowledge_bases: [],
    allowed_tools: defaultKnowledgeTools,
    temperature: 0.2,
    rerank_top_k: 8,
    vector_threshold: 0.5,
  })
})

test.each([
  ['answers', 'LLM', models.slice(0, 2)],
  ['finds knowledge', 'Embedding', models.slice(1)],
])('no bot is made without a model that %s', (_, type, others) => {
  const foundation = { models: others.map(readModel), presets: [], retrieval: {} }
  const text = translateErrorKey('errors.operations.model_unavailable', { type })
  expect(() => buildSalesAgentConfig(foundation)).toThrow(text)
})

test.each<[string, () => void, boolean]>([
  ['for another tenant', () => (sessionStore.user!.tenantId = '4'), false],
  ['after a new sign-in', () => sessionStore.authRevision++, false],
  ['with a renewed token', () => (sessionStore.token = 'token-2'), true],
])('settings that were read before are used %s: %#', async (_, change, isUsed) => {
  holdSession('token-1')
  await serve(({ url }) => {
    if (url.endsWith('/models')) change()
    return { body: { success: true, data: url.endsWith('/models') ? models : {} } }
  })
  const reading = readSalesAgentConfig()
  if (isUsed) expect(await reading).toMatchObject({ agent_type: 'rag-qa' })
  else await expect(reading).rejects.toThrow(translateErrorKey('errors.operations.identity_changed'))
})
