import { randomUUID } from 'node:crypto'
import { contains, pageOf } from '../paging.ts'
import { demand } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { filled, id, listOf, matching, oneOf, optional, record, whole } from '../shapes.ts'
import { findPerson } from '../story/people.ts'
import { balanceOf, pointsText, templatePrices } from '../story/points.ts'
import {
  businessAccounts,
  createTemplates,
  globalVariables,
  type Template,
  variableNames,
} from '../story/templates.ts'

type Request = Pick<
  Template,
  'custSpaceId' | 'language' | 'category' | 'componentsJson' | 'variablesJson'
> & {
  name: string
  templateCode?: string
}

const templatesOf = ({ world }: Call) => world.data(createTemplates)

function listTemplates(call: Call) {
  const { custSpaceId, name, auditStatus, ...paging } = call.body as Record<string, string>
  const found = templatesOf(call).filter(
    (template) =>
      (!custSpaceId || template.custSpaceId === custSpaceId) &&
      (!auditStatus || template.auditStatus.toLowerCase() === auditStatus.toLowerCase()) &&
      contains(name, template.templateName),
  )
  const { list, total } = pageOf(found, paging)
  return { list: list.map(({ looks: _, ...template }) => template), total }
}

const isSame = (one: Template, other: Partial<Template>) =>
  one.custSpaceId === other.custSpaceId &&
  one.templateCode === other.templateCode &&
  (!other.language || one.language === other.language)

function templateOf(call: Call): Template {
  demand(call, 'channel')
  const template = templatesOf(call).find((one) => isSame(one, call.body as Partial<Template>))
  if (!template) throw refuse(call, 404, ['模板不存在', '範本不存在', 'There is no such template.'])
  return template
}

/** Refuses templates with mistakes that WhatsApp would find at once, before its review. */
function checkRequest(
  call: Call,
  { name, custSpaceId, language, componentsJson, templateCode, variablesJson }: Request,
) {
  const components = JSON.parse(componentsJson) as unknown
  const declared = variablesJson.map((variable) => (variable as { variableCode: string }).variableCode)
  if (variableNames(components).join() !== declared.join())
    throw new Refusal(400, 'variablesJson does not list the variables of the text')
  if (/phoneNumber":"[^"]*0000"/.test(componentsJson))
    throw new Refusal(200, '(#100) Param phone_number is not a valid phone number', 7)
  const isTaken = templatesOf(call).some(
    (one) =>
      one.custSpaceId === custSpaceId &&
      one.templateName === name &&
      one.language === language &&
      one.templateCode !== templateCode,
  )
  if (isTaken)
    throw refuse(call, 200, ['模板名称已存在', '範本名稱已存在', 'This template name is taken.'], 7)
}

const submitted = { auditStatus: 'auditing', reason: '', looks: 0 }

function createTemplate(call: Call) {
  demand(call, 'channel')
  const { name, ...request } = call.body as Request
  checkRequest(call, { name, ...request })
  const templateCode = `${name}_${randomUUID().slice(0, 6)}`
  templatesOf(call).unshift({ ...request, ...submitted, templateCode, templateName: name })
}

function updateTemplate(call: Call) {
  const { name, ...request } = call.body as Request
  const template = templateOf(call)
  checkRequest(call, { name, ...request })
  Object.assign(template, request, submitted, { templateName: name })
}

/** WhatsApp reviews new templates. Here, the review is finished when the app asks for the status the second time. */
function syncStatus(call: Call) {
  const template = templateOf(call)
  if (template.auditStatus === 'auditing' && ++template.looks >= 2) template.auditStatus = 'pass'
}

/** How long a price is valid, in milliseconds. */
const quoteLife = 60_000

/** The id of a customer to whom no template can be sent: the budget for this month is used up. */
const overBudget = 819

function quote(call: Call) {
  const { customerId, templateCode, language } = call.body as {
    customerId: number
    templateCode: string
    language: string
  }
  const template = templatesOf(call).find(
    (one) => one.templateCode === templateCode && one.language === language,
  )
  if (!template) throw refuse(call, 404, ['模板不存在', '範本不存在', 'There is no such template.'])
  const code = `+${findPerson(call.world, customerId)?.info?.phoneCountry.replace('+', '') ?? '65'}`
  const price = templatePrices.find(({ countryCode }) => countryCode === code) ?? templatePrices[0]!
  const points =
    { MARKETING: price.marketingPoints, AUTHENTICATION: price.authenticationPoints }[template.category] ??
    price.utilityPoints
  const canSend = customerId !== overBudget
  return {
    canSend,
    templateCode,
    language,
    expiresAt: new Date(Date.now() + quoteLife).toISOString(),
    countryCode: price.countryCode,
    countryRegion: price.countryRegion,
    templateCategory: template.category,
    availablePoints: pointsText(balanceOf(call.world)),
    estimatedPoints: points,
    ...(!canSend && {
      denyCode: 'BUDGET_USED_UP',
      denyMessage: call.locale === 'en' ? 'Insufficient points in this month’s budget' : '本月预算积分不足',
    }),
  }
}

const root = '/api/v1/chatChannel/aliChatapp'
const paging = { page: whole, pageSize: whole }
const request = {
  custSpaceId: oneOf(...businessAccounts.map(({ custSpaceId }) => custSpaceId)),
  name: matching(/^[a-z\d_]{1,60}$/),
  language: oneOf('zh_CN', 'zh_HK', 'zh_TW', 'en', 'en_GB', 'en_US'),
  category: oneOf('UTILITY'),
  componentsJson: matching(/^\[.*"BODY".*\]$/s),
  exampleJson: oneOf('{}'),
  variablesJson: listOf(record),
}

export const templateRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: `${root}/chat/list`,
    body: paging,
    answer: ({ body }) => pageOf(businessAccounts, body as object),
  },
  {
    method: 'POST',
    path: `${root}/globalVariable/list`,
    body: paging,
    answer: ({ body }) => pageOf(globalVariables, body as object),
  },
  {
    method: 'POST',
    path: `${root}/template/list`,
    body: { ...paging, custSpaceId: optional(filled), name: optional(filled), auditStatus: optional(filled) },
    answer: listTemplates,
  },
  { method: 'POST', path: `${root}/template/create`, body: request, answer: createTemplate },
  {
    method: 'POST',
    path: `${root}/template/update`,
    body: { ...request, templateCode: filled },
    answer: updateTemplate,
  },
  {
    method: 'POST',
    path: `${root}/template/delete`,
    body: { custSpaceId: filled, templateCode: filled, language: filled },
    answer: (call) => {
      const templates = templatesOf(call)
      templates.splice(templates.indexOf(templateOf(call)), 1)
    },
  },
  {
    method: 'POST',
    path: `${root}/template/syncStatus`,
    body: { custSpaceId: filled, templateCode: filled },
    answer: syncStatus,
  },
  {
    method: 'POST',
    path: '/api/billing/whatsapp-template/quote',
    body: {
      conversationId: id,
      channelId: id,
      customerId: id,
      templateCode: filled,
      language: filled,
      clientRequestId: matching(/^wa_tpl_\d+_[\da-z]{0,6}$/),
    },
    answer: quote,
  },
  {
    method: 'GET',
    path: '/api/billing/whatsapp-template/rules',
    answer: () => ({ rules: templatePrices }),
  },
]
