import { goHttp, type RequestOptions } from '@/core/request'

/** A tool of a skill, as the server keeps it. */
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
  /** Of sales leads, in place of the content. */
  scenarioCode?: string
  content?: string
}

/** What is stored of a skill before it is published. Sales leads have only the first three. */
export interface SkillDraft {
  name: string
  description: string
  content: string
  category?: string
  tools?: readonly SkillTool[]
  mcpServices?: readonly string[]
}

/** Either the platform's template or the tenant's own skill. */
export interface SkillReference {
  resourceType: 'system_template' | 'tenant_skill'
  skillId: number
}

const root = '/api/skills'
const told = { showMsg: true }

/** What bots can do besides answering: the platform's templates, and the tenant's own skills. */
export const skillsApi = {
  list: (query: SkillQuery, options?: RequestOptions) => goHttp.get(root, query, options),
  getTemplate: (code: string, options?: RequestOptions) =>
    goHttp.get(`/api/skill-templates/${encodeURIComponent(code)}`, {}, options),
  getSkill: (id: number, options?: RequestOptions) => goHttp.get(`${root}/${id}`, {}, options),

  /** A skill that came of the same key before is given again, and no second one is made. */
  createBlank: (body: BlankSkill, key: string, options?: RequestOptions) =>
    goHttp.post(`${root}/blank`, body, { headers: { 'Idempotency-Key': key }, ...options }),
  createFromTemplate: (body: SkillFromTemplate, options?: RequestOptions) =>
    goHttp.post(`${root}/from-template`, body, options),

  saveDraft: (id: number, body: SkillDraft) => goHttp.put(`${root}/${id}/draft`, body),
  /** Makes the stored draft the version that bots use. */
  publish: (id: number) => goHttp.post(`${root}/${id}/publish`, { releaseNote: '' }),
  disable: (id: number) => goHttp.post(`${root}/${id}/disable`, {}, told),
  /** Hands the published version to the bots once more. */
  retrySync: (id: number) => goHttp.post(`${root}/${id}/sync`, {}, told),
  listVersions: (id: number, options?: RequestOptions) => goHttp.get(`${root}/${id}/versions`, {}, options),

  /** The skills of one bot, by the id that the tenant's list of bots has for it. */
  getAgentBindings: (tenantBotId: number, options?: RequestOptions) =>
    goHttp.get(`${root}/agent-bindings`, { tenantBotId }, options),
  replaceAgentBindings: (body: { tenantBotId: number; items: readonly SkillReference[] }) =>
    goHttp.put(`${root}/agent-bindings`, body),
}
