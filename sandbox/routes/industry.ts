import { done, platformRoute } from '../knowledgePlatform.ts'
import { answered, type Call, refuse, type Route } from '../router.ts'
import { filled, matching, oneOf, text } from '../shapes.ts'
import { knowledgeIn, templatesIn, templateVersion } from '../story/industry.ts'
import { EventStream, sayInPieces } from '../stream.ts'
import { trickOf } from '../trialAnswers.ts'
import { addAgent } from './agents.ts'

const missing = (call: Call) => refuse(call, 404, ['内容不存在', '內容不存在', 'There is no such item'])

/** The bots that were created from templates, by `idempotency_key`: a repeated request must not create a second bot. */
const createOrders = () => new Map<string, { body: string; agentId: string }>()

function createFromTemplate(call: Call, template: ReturnType<typeof templatesIn>[number]) {
  const {
    name,
    description,
    template_version: version,
    idempotency_key: key,
  } = call.body as Record<string, string>
  const orders = call.world.data(createOrders)
  const before = orders.get(key!)
  const body = JSON.stringify([template.key, call.body])
  if (before && before.body !== body)
    throw refuse(call, 409, [
      '请求已用于其他内容',
      '請求已用於其他內容',
      'This request was used for something else',
    ])
  if (before) return done({ agent_id: before.agentId })
  if (template.disabled || !template.can_copy)
    throw refuse(call, 403, ['模板不可用', '範本無法使用', 'This template can’t be used'])
  if (version !== templateVersion)
    throw refuse(call, 409, [
      '模板已更新，请刷新',
      '範本已更新，請重新整理',
      'The template has a new version',
    ])
  const config = {
    agent_mode: 'smart-reasoning',
    model_id: 'model-quill-pro',
    rerank_model_id: 'model-rerank',
    kb_selection_mode: 'none',
    allowed_tools: [],
    system_prompt: template.prompt,
  }
  const agent = addAgent(call, { name: name!, description: description!, avatar: '', config })
  orders.set(key!, { body, agentId: agent.id })
  return done({ agent_id: agent.id })
}

async function preview(call: Call, { name, capabilities }: { name: string; capabilities: string[] }) {
  const { question } = call.body as { question: string }
  const trick = trickOf(call, question)
  const stream = new EventStream(call.response)
  if (trick !== 'say nothing') {
    await sayInPieces(stream, `**${name}**: ${question}\n\n- ${capabilities.join('\n- ')}`, (content) =>
      stream.send('answer', { content }),
    )
    if (trick === 'break off') stream.break()
    else stream.send('done', { request_id: `preview-${Date.now()}` })
  }
  stream.end()
  return answered
}

/**
 * Some tenants can't see the experts (templates for bots) and knowledge bases that are still being evaluated. To test
 * this, the sandbox hides them from the owner's account.
 */
function openTier(call: Call, evaluation: boolean) {
  if (evaluation && call.account.type === 'master')
    throw refuse(call, 403, ['无权限', '沒有權限', 'Access denied'])
}

const routesOf = (evaluation: boolean): Route[] => {
  const root = evaluation ? '/industry/evaluation' : '/industry'
  const templates = (call: Call) => {
    openTier(call, evaluation)
    return templatesIn(call.locale, evaluation)
  }
  const bases = (call: Call) => {
    openTier(call, evaluation)
    return knowledgeIn(call.locale, evaluation)
  }
  const find = <Item extends { key: string }>(call: Call, items: readonly Item[], key = call.parts.key) => {
    const item = items.find((one) => one.key === key)
    if (!item) throw missing(call)
    return item
  }
  return [
    platformRoute('GET', `${root}/templates`, (call) => done(templates(call)), {
      query: evaluation ? {} : { view: oneOf('expert') },
    }),
    platformRoute('GET', `${root}/templates/:key`, (call) => done(find(call, templates(call)))),
    platformRoute(
      'POST',
      `${root}/templates/:key/agents`,
      (call) => createFromTemplate(call, find(call, templates(call))),
      {
        body: {
          name: filled,
          description: text,
          template_version: filled,
          idempotency_key: matching(/^[\da-f]{32}$/),
        },
      },
    ),
    platformRoute(
      'POST',
      `${root}/templates/:key/preview`,
      (call) => preview(call, find(call, templates(call))),
      { body: { name: filled, question: filled, template_version: filled } },
    ),
    platformRoute('GET', `${root}/knowledge-bases`, (call) =>
      done(bases(call).map(({ documents: _, ...base }) => base)),
    ),
    platformRoute('GET', `${root}/knowledge-bases/:key`, (call) => {
      const base = find(call, bases(call))
      return done({
        ...base,
        documents: base.documents.map(({ content: _, summary: __, ...document }) => document),
      })
    }),
    platformRoute('GET', `${root}/knowledge-bases/:key/versions/:version/documents/:document`, (call) => {
      const base = find(call, bases(call))
      if (base.version !== call.parts.version) throw missing(call)
      return done(find(call, base.documents, call.parts.document))
    }),
  ]
}

export const industryRoutes: readonly Route[] = [...routesOf(true), ...routesOf(false)]
