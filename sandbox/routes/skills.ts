import { contains, pageOf } from '../paging.ts'
import { demand, isManager } from '../rights.ts'
import { type Call, inLanguage, Refusal, refuse, type Route, type Texts } from '../router.ts'
import {
  bool,
  digits,
  fields,
  filled,
  id,
  listOf,
  matching,
  oneOf,
  optional,
  record,
  text,
} from '../shapes.ts'
import { followUpTasks } from '../story/followUps.ts'
import {
  createSkills,
  isDerivable,
  mcpServices,
  type Skill,
  type SkillTemplate,
  skillTemplates,
} from '../story/skills.ts'

const skillsOf = ({ world }: Call) => world.data(createSkills)

const boundBots = (call: Call, resourceType: string, skillId: number) =>
  [...skillsOf(call).bound.values()].filter((items) =>
    items.some((item) => item.resourceType === resourceType && item.skillId === skillId),
  ).length

function describeTemplate(call: Call, template: SkillTemplate) {
  const { code, id: skillId, name, description, content, tools, ...rest } = template
  return {
    ...rest,
    resourceType: 'system_template',
    skillId,
    templateCode: code,
    name: inLanguage(call, name),
    description: inLanguage(call, description),
    source: 'system',
    status: 'published',
    syncStatus: 'not_required',
    latestStableVersion: 1,
    boundAgentCount: boundBots(call, 'system_template', skillId),
    allowDerive: isDerivable(template),
    defaultContent: content,
    defaultTools: tools,
  }
}

/**
 * After a change, the skill has to be copied to the bots. In the first response, `syncStatus` is still "pending". The
 * next response says whether the copying has succeeded.
 */
function describeSkill(call: Call, skill: Skill) {
  const { id: skillId, versions, isBroken, ...rest } = skill
  if (skill.syncStatus === 'pending') skill.syncStatus = isBroken ? 'failed' : 'stable'
  return {
    ...rest,
    resourceType: 'tenant_skill',
    skillId,
    source: 'custom',
    latestStableVersion: versions.at(-1)?.version,
    boundAgentCount: boundBots(call, 'tenant_skill', skillId),
    allowDerive: false,
  }
}

const withoutContents = {
  content: undefined,
  defaultContent: undefined,
  tools: undefined,
  defaultTools: undefined,
  mcpServices: undefined,
}

function listSkills(call: Call) {
  demand(call, 'agent')
  const { source, status, keyword } = call.query
  const templates = skillTemplates.map((one) => describeTemplate(call, one))
  const own = skillsOf(call).list.map((one) => describeSkill(call, one))
  const found = [...own, ...templates].filter(
    (skill) =>
      (!source || skill.source === source) &&
      (!status || skill.status === status) &&
      contains(keyword, skill.name, skill.description),
  )
  return {
    // Like the real server, leave out the contents: the app has to request them for each skill.
    items: found.map((skill) => ({ ...skill, ...withoutContents })),
    counts: { all: own.length + templates.length, system: templates.length, custom: own.length },
    permissions: { canEdit: true, canPublish: isManager(call.account) },
  }
}

const missing: Texts = ['技能不存在', '技能不存在', 'This skill no longer exists']

function skillOf(call: Call): Skill {
  demand(call, 'agent')
  const skill = skillsOf(call).list.find((one) => one.id === Number(call.parts.id))
  if (!skill) throw refuse(call, 404, missing)
  return skill
}

function templateOf(call: Call, code: unknown): SkillTemplate {
  demand(call, 'agent')
  const template = skillTemplates.find((one) => one.code === code)
  if (!template) throw refuse(call, 404, missing)
  return template
}

function demandPublisher(call: Call) {
  demand(call, 'agent')
  if (!isManager(call.account))
    throw refuse(call, 403, ['无发布权限', '沒有發佈權限', 'You may not publish skills'])
}

/** Like the real server, gives the same message for every mistake in a skill. */
const invalid = () => new Refusal(200, 'skill_invalid_request', 7)

const longest = (templateCode: string) =>
  templateCode === 'qorvik-proactive-order-follow-up' ? 12_000 : 6000

function checkContent(
  { templateCode, contentFormat }: Pick<Skill, 'templateCode' | 'contentFormat'>,
  content: string,
) {
  const parsed =
    contentFormat === 'json' ? (JSON.parse(content) as Record<string, unknown>) : { prompt: content }
  const prompt = String(parsed.prompt ?? parsed.business_prompt ?? '')
  if (!prompt.trim() || [...prompt].length > longest(templateCode)) throw invalid()
}

function checkName(name: string) {
  // Names of skills must not contain the platform's name.
  if ([...name].length > 60 || name.includes('Qorvik')) throw invalid()
}

function add(
  call: Call,
  skill: Pick<Skill, 'templateCode' | 'name' | 'description'> & Partial<Skill>,
): Skill {
  const { list } = skillsOf(call)
  const made: Skill = {
    id: Math.max(...list.map((one) => one.id)) + 1,
    category: 'service',
    status: 'draft',
    syncStatus: 'not_synced',
    isBroken: false,
    contentFormat: 'system_prompt_text',
    content: '',
    tools: [],
    mcpServices: [],
    versions: [],
    ...skill,
  }
  list.unshift(made)
  return made
}

function createBlank(call: Call) {
  demandPublisher(call)
  const { keys } = skillsOf(call)
  const key = String(call.headers['idempotency-key'] ?? '')
  if (!key) throw new Refusal(400, 'Idempotency-Key is missing')
  const body = JSON.stringify(call.body)
  const known = keys.get(key)
  if (known && known.body !== body) throw new Refusal(200, 'skill_idempotency_conflict', 7)
  if (known) return { skill: { id: known.id } }
  const { systemPrompt: content, ...rest } = call.body as Pick<
    Skill,
    'name' | 'description' | 'mcpServices'
  > & {
    systemPrompt: string
  }
  checkName(rest.name)
  const skill = add(call, { ...rest, templateCode: '', content })
  checkContent(skill, content)
  publish(skill)
  keys.set(key, { body, id: skill.id })
  return { skill: { id: skill.id } }
}

function createFromTemplate(call: Call) {
  const body = call.body as Record<'templateCode' | 'name' | 'description', string> & { content?: string }
  const template = templateOf(call, body.templateCode)
  const isLead = template.code === 'create-sales-lead'
  // Requests for a skill that collects sales leads must not have `content`. All other requests must have `content`, but
  // must not have `scenarioCode`.
  if (!isDerivable(template) || (isLead ? 'content' in body : 'scenarioCode' in body || !body.content))
    throw invalid()
  checkName(body.name)
  const { category, contentFormat, content, tools } = template
  const { name, description, templateCode } = body
  const skill = add(call, {
    ...{ templateCode, name, description, category, contentFormat },
    content: body.content ?? content,
    tools: structuredClone(tools),
  })
  return { skillId: skill.id }
}

function saveDraft(call: Call) {
  const skill = skillOf(call)
  const { name, description, content, ...rest } = call.body as Skill
  if (!skill.templateCode) demandPublisher(call)
  if (skill.templateCode === 'create-sales-lead' ? 'category' in rest : !rest.tools) throw invalid()
  checkName(name)
  checkContent(skill, content)
  Object.assign(skill, { name, description, content, ...rest })
  return {}
}

function publish(skill: Skill) {
  const version = (skill.versions.at(-1)?.version ?? 0) + 1
  const publishedAt = new Date(Date.now() + 28_800_000).toISOString().slice(0, 19).replace('T', ' ')
  skill.versions.push({ id: skill.id * 100 + version, version, publishedAt, content: skill.content })
  Object.assign(skill, { status: 'published', syncStatus: 'pending' })
}

function replaceBindings(call: Call) {
  demand(call, 'agent')
  const { tenantBotId, items } = call.body as {
    tenantBotId: number
    items: { resourceType: string; skillId: number }[]
  }
  skillsOf(call).bound.set(tenantBotId, items)
  return describeBindings(call, tenantBotId)
}

function describeBindings(call: Call, tenantBotId: number) {
  demand(call, 'agent')
  const { bound, list } = skillsOf(call)
  const items = (bound.get(tenantBotId) ?? []).map((item) => {
    const isTemplate = item.resourceType === 'system_template'
    const skill = list.find((one) => !isTemplate && one.id === item.skillId)
    const template = skillTemplates.find((one) => isTemplate && one.id === item.skillId)
    return {
      ...item,
      templateCode: skill?.templateCode ?? template?.code ?? '',
      syncStatus: skill?.syncStatus ?? 'not_required',
    }
  })
  return { tenantBotId, items }
}

const root = '/api/skills'
const toolShape = fields({ toolCode: filled, toolVersion: filled, enabled: bool, config: record })
const type = oneOf('service', 'sales', 'marketing')

export const skillRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: root,
    query: {
      source: optional(oneOf('system', 'custom')),
      status: optional(oneOf('published', 'draft', 'disabled')),
      keyword: optional(filled),
    },
    hasEmptyLists: true,
    answer: listSkills,
  },
  {
    method: 'GET',
    path: '/api/skill-templates/:code',
    answer: (call) => describeTemplate(call, templateOf(call, call.parts.code)),
  },
  {
    method: 'GET',
    path: `${root}/agent-bindings`,
    query: { tenantBotId: digits },
    hasEmptyLists: true,
    answer: (call) => describeBindings(call, Number(call.query.tenantBotId)),
  },
  {
    method: 'PUT',
    path: `${root}/agent-bindings`,
    body: {
      tenantBotId: id,
      items: listOf(fields({ resourceType: oneOf('system_template', 'tenant_skill'), skillId: id })),
    },
    answer: replaceBindings,
  },
  { method: 'GET', path: `${root}/:id`, answer: (call) => describeSkill(call, skillOf(call)) },
  { method: 'GET', path: `${root}/:id/versions`, answer: (call) => describeVersions(skillOf(call)) },
  {
    method: 'POST',
    path: `${root}/blank`,
    body: {
      name: filled,
      description: text,
      category: type,
      systemPrompt: filled,
      mcpServices: listOf(filled),
    },
    answer: createBlank,
  },
  {
    method: 'POST',
    path: `${root}/from-template`,
    body: {
      templateCode: filled,
      name: filled,
      description: text,
      scenarioCode: optional(matching(/^conversation-qualified$/)),
      content: optional(filled),
    },
    answer: createFromTemplate,
  },
  {
    method: 'PUT',
    path: `${root}/:id/draft`,
    body: {
      name: filled,
      description: text,
      content: filled,
      category: optional(type),
      tools: optional(listOf(toolShape)),
      mcpServices: optional(listOf(filled)),
    },
    answer: saveDraft,
  },
  {
    method: 'POST',
    path: `${root}/:id/publish`,
    body: { releaseNote: text },
    answer: (call) => {
      demandPublisher(call)
      publish(skillOf(call))
    },
  },
  {
    method: 'POST',
    path: `${root}/:id/disable`,
    answer: (call) => {
      demandPublisher(call)
      const skill = skillOf(call)
      skill.status = 'disabled'
    },
  },
  {
    method: 'POST',
    path: `${root}/:id/sync`,
    answer: (call) => {
      demandPublisher(call)
      const skill = skillOf(call)
      skill.syncStatus = 'pending'
    },
  },
  {
    method: 'GET',
    path: '/api/mcp/services',
    answer: (call) => {
      demand(call, 'agent')
      return { items: mcpServices }
    },
  },
  {
    method: 'GET',
    path: '/api/proactiveFollowUp/tasks',
    query: { page: digits, pageSize: digits },
    answer: (call) => {
      demand(call, 'agent')
      return pageOf(followUpTasks(), call.query)
    },
  },
]

const describeVersions = ({ versions }: Skill) =>
  versions.map((version) => ({ ...version, status: 'stable' })).reverse()
