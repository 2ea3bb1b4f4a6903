import { randomUUID } from 'node:crypto'
import { done, platformRoute } from '../knowledgePlatform.ts'
import { pageOf } from '../paging.ts'
import { demand } from '../rights.ts'
import { type Call, inLanguage, refuse, type Route, type Texts } from '../router.ts'
import { digits, filled, oneOf, optional, record, text } from '../shapes.ts'
import {
  type Agent,
  createAgents,
  createTenantBots,
  models,
  type TenantBot,
  tenantBotOf,
} from '../story/agents.ts'

const agentsOf = ({ world }: Call) => world.data(createAgents)
const botsOf = ({ world }: Call) => world.data(createTenantBots)

const missing = (call: Call) =>
  refuse(call, 404, ['机器人不存在', '機器人不存在', 'This bot no longer exists'])

export function findAgent(call: Call, id = call.parts.id): Agent {
  const agent = agentsOf(call).find((one) => one.id === id)
  if (!agent) throw missing(call)
  return agent
}

const describe = ({ isForeign: _, ...agent }: Agent) => agent

/** Refuses settings if a language model that the bot needs is missing. */
function checkConfig(call: Call, { config = {} }: Partial<Agent>) {
  if (!models.some(({ id, status }) => id === config.model_id && status !== 'disabled'))
    throw refuse(call, 400, ['对话模型不可用', '對話模型無法使用', 'The chat model is not available'])
  if (config.kb_selection_mode !== 'none' && !config.rerank_model_id)
    throw refuse(call, 400, [
      '需要 Rerank 模型',
      '需要 Rerank 模型',
      'A Rerank model is needed to search knowledge',
    ])
}

/** How many bots the plan allows. */
const quota = 12

export function addAgent(
  call: Call,
  given: Pick<Agent, 'name' | 'description' | 'avatar' | 'config'>,
): Agent {
  const agents = agentsOf(call)
  if (agents.filter(({ isForeign, is_builtin }) => !isForeign && !is_builtin).length >= quota)
    throw refuse(call, 403, [
      '机器人数量已达套餐上限',
      '機器人數量已達方案上限',
      'Your plan allows no more bots',
    ])
  const updated_at = new Date().toISOString()
  const agent = { ...given, id: `agent-${randomUUID()}`, is_builtin: false, updated_at }
  agents.unshift(agent)
  const bots = botsOf(call)
  const bot = tenantBotOf(agent, Math.max(...bots.map(({ id }) => id)) + 1)
  // A new bot exists on the knowledge platform first, and on the main server a little later. To test this delay, give
  // the bot a name with "late": the main server then lists it after 3 seconds.
  bots.unshift({ ...bot, listedFrom: /late/i.test(agent.name) ? Date.now() + 3000 : 0 })
  return agent
}

function updateAgent(call: Call) {
  const agent = findAgent(call)
  if (agent.is_builtin || agent.isForeign)
    throw refuse(call, 403, ['内置机器人不可修改', '內建機器人不可修改', 'This bot can’t be changed'])
  const change = call.body as Partial<Agent>
  checkConfig(call, change)
  Object.assign(agent, change, { updated_at: new Date().toISOString() })
  const bot = botsOf(call).find(({ outerId }) => outerId === agent.id)
  if (bot) Object.assign(bot, { name: agent.name, description: agent.description, avatar: agent.avatar })
  return done(describe(agent))
}

function removeAgent(call: Call) {
  const agent = findAgent(call)
  const [agents, bots] = [agentsOf(call), botsOf(call)]
  agents.splice(agents.indexOf(agent), 1)
  const at = bots.findIndex(({ outerId }) => outerId === agent.id)
  if (at >= 0) bots.splice(at, 1)
  return done()
}

const agentBody = { name: filled, description: text, config: record }

export const agentRoutes: readonly Route[] = [
  platformRoute('GET', '/models', () => done(models)),
  platformRoute('GET', '/agents/type-presets', () =>
    done([
      {
        id: 'rag-qa',
        config: { temperature: 0.3, kb_selection_mode: 'all', system_prompt: 'Answer from the documents.' },
      },
    ]),
  ),
  platformRoute('GET', '/tenants/kv/retrieval-config', () => done({ embedding_top_k: 20, rerank_top_k: 8 })),

  platformRoute(
    'GET',
    '/agents',
    (call) =>
      done(
        agentsOf(call)
          .filter(({ isForeign }) => !isForeign || call.query.creator === 'all')
          .map(describe),
      ),
    { query: { creator: optional(oneOf('all')) } },
  ),
  platformRoute('GET', '/agents/:id', (call) => done(describe(findAgent(call)))),
  platformRoute(
    'POST',
    '/agents',
    (call) => {
      checkConfig(call, call.body as Agent)
      return done(describe(addAgent(call, call.body as Agent)))
    },
    { body: { ...agentBody, avatar: text } },
  ),
  platformRoute('PUT', '/agents/:id', updateAgent, { body: { ...agentBody, avatar: optional(text) } }),
  platformRoute('DELETE', '/agents/:id', removeAgent),
]

// ---- The main server ----

const botOf = (call: Call): TenantBot | undefined =>
  botsOf(call).find(({ outerId }) => outerId === findAgent(call).id)

const unlinked = { enableParagraphSplit: 0, enableInputMerge: 0, enableWebSearch: 0 }

function readReplies(call: Call) {
  const replies = botOf(call)?.replies ?? unlinked
  // The bot "agent-trends" has no search provider, so switching web search on has no effect.
  const isEffective = replies.enableWebSearch && call.parts.id !== 'agent-trends'
  return { ...replies, effectiveWebSearch: isEffective ? 1 : 0 }
}

/** How long the language model takes to write a persona, in milliseconds. */
const writingTime = 5000

async function writePersona(call: Call) {
  demand(call, 'agent')
  const { name, description, requirements, style } = call.body as Record<string, string>
  await new Promise((resolve) => setTimeout(resolve, writingTime))
  if (/refuse/i.test(requirements!))
    throw refuse(call, 200, ['积分不足', '積分不足', 'Not enough points to write a persona'], 7)
  const about = [requirements, description].filter(Boolean).join('\n')
  const tones: Record<string, Texts> = {
    professional: ['专业亲切', '專業親切', 'professional and friendly'],
    warm: ['温暖耐心', '溫暖耐心', 'warm and patient'],
    concise: ['简洁高效', '簡潔高效', 'concise and efficient'],
  }
  const tone = inLanguage(call, tones[style!]!)
  const content = inLanguage(call, [
    `你是${name}，一名${tone}的助手。\n\n${about}`,
    `你是${name}，一名${tone}的助手。\n\n${about}`,
    `You are ${name || 'an assistant'}, ${tone}.\n\n${about}`,
  ])
  return { content }
}

const path = '/api/bot/durivev'
const flag = oneOf(0, 1)

export const botRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: `${path}/agentList`,
    query: { page: digits, pageSize: digits },
    answer: (call) => {
      demand(call, 'agent')
      const listed = botsOf(call).filter(({ listedFrom }) => listedFrom <= Date.now())
      return pageOf(
        listed.map(({ listedFrom: _, replies: __, ...bot }) => bot),
        call.query,
      )
    },
  },
  {
    method: 'GET',
    path: `${path}/:id/reply-settings`,
    answer: readReplies,
  },
  {
    method: 'PUT',
    path: `${path}/:id/reply-settings`,
    body: { enableParagraphSplit: flag, enableInputMerge: flag, enableWebSearch: flag },
    answer: (call) => {
      demand(call, 'agent')
      const bot = botOf(call)
      if (bot) bot.replies = call.body as TenantBot['replies']
    },
  },
  {
    method: 'POST',
    path: '/api/bot/persona/generate',
    body: {
      name: text,
      description: text,
      requirements: text,
      style: oneOf('professional', 'warm', 'concise'),
      locale: oneOf('zh_cn', 'zh_tw', 'en'),
    },
    answer: writePersona,
  },
]
