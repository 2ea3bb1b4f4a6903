import { pageOf } from '../paging.ts'
import { demand } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import {
  between,
  digits,
  fields,
  filled,
  findProblem,
  matching,
  oneOf,
  record,
  type Shape,
} from '../shapes.ts'
import { withSamples } from '../story/files.ts'
import {
  createGreetingTemplates,
  executionsOf,
  type GreetingTemplate,
  nextDueAt,
  offerGreetings,
  sendRecords,
  slots,
} from '../story/greetings.ts'
import { campaignOf, recipientsOf } from './marketing.ts'

const templatesOf = (call: Call): GreetingTemplate[] => {
  demand(call, 'marketing')
  return call.world.data(createGreetingTemplates)
}

const always = (shape: Shape) => fields(Object.fromEntries(slots.map((slot) => [slot, fields(shape)])))
const payloads = {
  daily_greeting_text: always({ text: filled }),
  daily_greeting_image: always({
    backgroundUrl: filled,
    canvasWidth: between(1, 4096),
    canvasHeight: between(1, 4096),
    imageMode: oneOf('background', 'complete'),
    fields: record,
  }),
}

const body: Shape = {
  name: matching(/^\S(.{0,254}\S)?$/su),
  contentType: oneOf('daily_greeting_text', 'daily_greeting_image'),
  payload: record,
}

type Written = Pick<GreetingTemplate, 'name' | 'contentType' | 'payload'>

/** Checks the template in a request. Placeholders in texts must have Chinese names: the server replaces no others. */
function readBody(call: Call): Written {
  const written = call.body as Written
  const { contentType, payload } = written
  const problem = findProblem({ payload: payloads[contentType as keyof typeof payloads] }, { payload })
  if (problem) throw new Refusal(400, problem)
  if (/\{\{[a-z]/i.test(JSON.stringify(payload)) && contentType === 'daily_greeting_text')
    throw new Refusal(400, 'a stored text names its placeholders in Chinese')
  return written
}

function ownTemplate(call: Call): GreetingTemplate {
  const template = templatesOf(call).find(({ id }) => id === Number(call.parts.id))
  if (template?.source !== 'custom')
    throw refuse(call, 404, ['模板不存在', '範本不存在', 'This template no longer exists.'])
  return template
}

const highest = (numbers: number[]) => Math.max(...numbers)

function create(call: Call) {
  const templates = templatesOf(call)
  const template: GreetingTemplate = {
    ...readBody(call),
    id: highest(templates.map(({ id }) => id)) + 1,
    source: 'custom',
    themeId: '',
    currentVersionId: highest(templates.map(({ currentVersionId }) => currentVersionId)) + 1,
  }
  templates.push(template)
  return { template: withSamples(template, call.origin) }
}

/** Each change creates a new version of the template. Campaigns that already use the template keep the old version. */
function update(call: Call) {
  const template = ownTemplate(call)
  const versions = templatesOf(call).map(({ currentVersionId }) => currentVersionId)
  Object.assign(template, readBody(call), { currentVersionId: highest(versions) + 1 })
  return { template: withSamples(template, call.origin) }
}

function remove(call: Call) {
  const template = ownTemplate(call)
  templatesOf(call).splice(templatesOf(call).indexOf(template), 1)
  return {}
}

// ---- Results of the greetings ----

const countNames = ['waiting', 'sending', 'success', 'failed', 'excluded', 'skipped']

const recordsOf = (call: Call, execution: ReturnType<typeof executionsOf>[number]) =>
  sendRecords(execution, recipientsOf(call, campaignOf(call)))

function listExecutions(call: Call) {
  const campaign = campaignOf(call)
  offerGreetings(call.world, campaign)
  const { list, total } = pageOf(executionsOf(call.world, campaign), call.query)
  const executions = list.map(({ records: _, ...execution }, index) => {
    const sent = recordsOf(call, list[index]!)
    const count = (name: string) =>
      sent.filter(({ status }) => status === name || (name === 'success' && status === 'delivered')).length
    const counts = Object.fromEntries(countNames.map((name) => [name, count(name)]))
    return { ...execution, campaignId: campaign.id, counts: { total: sent.length, ...counts } }
  })
  return { executions, total, enabled: campaign.status === 'running', nextDueAt: nextDueAt(campaign) }
}

function listRecords(call: Call) {
  const execution = executionsOf(call.world, campaignOf(call)).find(
    ({ id }) => id === Number(call.parts.execution),
  )
  if (!execution) throw new Refusal(404, 'there is no such execution')
  const { list: records, total } = pageOf(recordsOf(call, execution), call.query)
  return { records, total }
}

const root = '/api/v1/marketing'
const templates = `${root}/daily-greeting/templates`
const executions = `${root}/campaign/:id/daily-greeting/executions`
const paging = { page: digits, pageSize: digits }
const log = { method: 'GET', query: paging, hasEmptyLists: true } as const

export const dailyGreetingRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: templates,
    query: { contentType: body.contentType!, ...paging },
    answer: (call) => {
      const ofKind = templatesOf(call).filter(({ contentType }) => contentType === call.query.contentType)
      const { list, total } = pageOf(ofKind, call.query)
      return { templates: list.map((template) => withSamples(template, call.origin)), total }
    },
  },
  { method: 'POST', path: templates, body, answer: create },
  { method: 'PUT', path: `${templates}/:id`, body, answer: update },
  { method: 'DELETE', path: `${templates}/:id`, answer: remove },
  { ...log, path: executions, answer: listExecutions },
  { ...log, path: `${executions}/:execution/send-records`, answer: listRecords },
]
