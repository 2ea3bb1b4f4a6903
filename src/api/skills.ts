import { goHttp, type RequestOptions } from '@/core/request'

export interface SkillTool {
  toolCode: string
  toolVersion: string
  enabled: boolean
  config: Readonly<Record<string, unknown>>
}

export interface SkillQuery {
  source?: 'system' | 'custom'
  status?: 'published' | 'draft' | 'disabled'
  keyword?: string
}

interface BlankSkill {
  name: string
  description: string
  category: string
  systemPrompt: string
  mcpServices: readonly string[]
}

interface SkillFromTemplate {
  templateCode: string
  name: string
  description: string
  /** Only for the template of sales leads, which needs this instead of `content`. */
  scenarioCode?: string
  content?: string
}

/** The unpublished version of a skill. Skills for sales leads have only the first three fields. */
export interface SkillDraft {
  name: string
  description: string
  content: string
  category?: string
  tools?: readonly SkillTool[]
  mcpServices?: readonly string[]
}

/** Refers to one of the platform's templates or one of the tenant's own skills. */
export interface SkillReference {
  resourceType: 'system_template' | 'tenant_skill'
  skillId: number
}

const root = '/api/skills'
const withToast = { showMsg: true }

/** Skills are what a bot can do besides answering. The platform offers templates for them. */
export const skillsApi = {
  list: (query: SkillQuery, options?: RequestOptions) => goHttp.get(root, query, options),
  getTemplate: (code: string, options?: RequestOptions) =>
    goHttp.get(`/api/skill-templates/${encodeURIComponent(code)}`, {}, options),
  getSkill: (id: number, options?: RequestOptions) => goHttp.get(`${root}/${id}`, {}, options),

  /** If a skill was already created with this key, the server returns that skill and doesn't create another. */
  createBlank: (body: BlankSkill, key: string, options?: RequestOptions) =>
    goHttp.post(`${root}/blank`, body, { headers: { 'Idempotency-Key': key }, ...options }),
  createFromTemplate: (body: SkillFromTemplate, options?: RequestOptions) =>
    goHttp.post(`${root}/from-template`, body, options),

  saveDraft: (id: number, body: SkillDraft) => goHttp.put(`${root}/${id}/draft`, body),
  /** Publishes the stored draft, which the bots then use. */
  publish: (id: number) => goHttp.post(`${root}/${id}/publish`, { releaseNote: '' }),
  disable: (id: number) => goHttp.post(`${root}/${id}/disable`, {}, withToast),
  /** Sends the published version to the bots again. */
  retrySync: (id: number) => goHttp.post(`${root}/${id}/sync`, {}, withToast),
  listVersions: (id: number, options?: RequestOptions) => goHttp.get(`${root}/${id}/versions`, {}, options),

  /** The skills of one bot. `tenantBotId` is the `id` of its row in `botApi.getAllDurivevAgentList`. */
  getAgentBindings: (tenantBotId: number) => goHttp.get(`${root}/agent-bindings`, { tenantBotId }),
  replaceAgentBindings: (body: { tenantBotId: number; items: readonly SkillReference[] }) =>
    goHttp.put(`${root}/agent-bindings`, body),
}
