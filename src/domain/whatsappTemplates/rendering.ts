/** Templates as messages: filled, shown and read back. */
import { recordsOf, type UnknownRecord } from '@/core/records'
import { readJsonRecord } from '@/domain/messages/rawData'
import { readComponentList, type WhatsAppTemplate } from './template'

/** "$(name)" or "{{name}}". With names of any length, a hostile text would be read to its end from each of its signs. */
const variables = /\$\(([^)]{0,200})\)|\{\{([^}]{0,200})\}\}/g

export type TemplateValues = Readonly<Record<string, unknown>>

/** Names that would reach into the works of the language, wherever they come from. */
const isSafeVariableName = (name: string): boolean =>
  name !== '' && !['__proto__', 'prototype', 'constructor'].includes(name)

export const parseTemplateComponents = (components: unknown): UnknownRecord[] =>
  readComponentList(components).map((component) => ({
    ...component,
    type: textOf(component.type).toUpperCase(),
  }))

const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? String(value) : ''

function extractTemplateVariables(text: string): string[] {
  const names = [...text.matchAll(variables)].map(([, round, curly]) => (round ?? curly ?? '').trim())
  return [...new Set(names.filter(isSafeVariableName))]
}

/** The declared variables of a template, and those that only its texts hold. */
export function collectTemplateVariables(template: WhatsAppTemplate): UnknownRecord[] {
  const found = new Map<string, UnknownRecord>()
  for (const entry of recordsOf(template.variablesJson)) {
    const name = textOf(entry.variableCode).trim()
    if (isSafeVariableName(name)) found.set(name, { ...entry, variableCode: name })
  }
  for (const { text, buttons } of parseTemplateComponents(template.componentsJson)) {
    const texts = [text, ...readComponentList(buttons).flatMap((button) => [button.text, button.url])]
    for (const name of texts.flatMap((one) => extractTemplateVariables(textOf(one)))) {
      if (!found.has(name)) found.set(name, { variableCode: name, variableName: name })
    }
  }
  return [...found.values()]
}

/** A variable without a value stays as its name, so that it is seen that one is missing. */
export function fillTemplateVariables(text: string, values: TemplateValues): string {
  return text
    .replace(variables, (_, round?: string, curly?: string) => {
      const name = (round ?? curly ?? '').trim()
      return (Object.hasOwn(values, name) && textOf(values[name] || '')) || name
    })
    .replace(/<br\s*(?:\/\s*)?>/gi, '\n')
}

const findComponent = (components: readonly UnknownRecord[], type: string) =>
  components.find((component) => component.type === type)

const renderTemplateText = (components: readonly UnknownRecord[], values: TemplateValues): string =>
  ['HEADER', 'BODY', 'FOOTER']
    .map((type) => textOf(findComponent(components, type)?.text))
    .filter(Boolean)
    .map((text) => fillTemplateVariables(text, values))
    .join('\n\n')

export const getTemplateButtonTexts = (components: readonly UnknownRecord[]): string[] =>
  readComponentList(findComponent(components, 'BUTTONS')?.buttons)
    .map(({ text, title }) => textOf(text) || textOf(title))
    .filter(Boolean)

/** What a template that names the customer is filled with. */
export function resolveCustomerVariable(name: string, info: UnknownRecord, customer: UnknownRecord): string {
  const first = (...values: unknown[]) => values.map((value) => textOf(value).trim()).find(Boolean) ?? ''
  switch (name) {
    case 'customerName': {
      const fullName = [first(info.firstName), first(info.lastName)].filter(Boolean).join(' ')
      return fullName || first(customer.customerName, customer.name)
    }
    case 'customerEmail':
      return first(info.email, customer.email)
    case 'customerId':
      return first(info.customerId, customer.ID, customer.id, customer.customerId)
    case 'customerPhone': {
      const number = first(info.phoneNumber).replace(/\s/g, '')
      if (!number) return first(customer.customerPhoneData, customer.phone)
      return joinPhone(first(info.phoneCountry).replace(/^\+/, ''), number)
    }
    default:
      return ''
  }
}

/** The number may hold the country's code already. */
function joinPhone(country: string, number: string): string {
  if (!country) return number
  const isRepeated = number.length > country.length && number.startsWith(country)
  const rest = number.startsWith(`+${country}`)
    ? number.slice(country.length + 1)
    : number.slice(isRepeated ? country.length : 0)
  return [`+${country}`, rest].filter(Boolean).join(' ')
}

/** A filled template, ready to be sent. */
export interface TemplateSendPayload {
  content: string
  displayContent: string
  templateInfo: WhatsAppTemplate
  template: {
    templateCode: string | undefined
    language: string | undefined
    templateParamsJson: string
    payload: string[]
    metadata: { templateName: string; custSpaceId: string; clientRequestId: string }
  }
}

export function buildTemplateSendPayload(
  template: WhatsAppTemplate,
  given: TemplateValues,
  custSpaceId: string,
  clientRequestId: string,
): TemplateSendPayload {
  const values = Object.fromEntries(
    Object.entries(given)
      .map(([name, value]) => [name, textOf(value || '').trim()] as const)
      .filter(([name, value]) => isSafeVariableName(name) && value),
  )
  const components = parseTemplateComponents(template.componentsJson)
  return {
    content: JSON.stringify(template),
    displayContent: renderTemplateText(components, values),
    templateInfo: template,
    template: {
      templateCode: template.templateCode,
      language: template.language,
      templateParamsJson: JSON.stringify(values),
      payload: getTemplateButtonTexts(components),
      metadata: { templateName: textOf(template.templateName), custSpaceId, clientRequestId },
    },
  }
}

export interface RenderedTemplate {
  text: string
  buttons: string[]
  components: UnknownRecord[]
  variableValues: Record<string, string>
}

/** A template message as it was stored; undefined when it can't be read, and its plain text stands for it. */
export function parseTemplateMessage(stored: unknown): RenderedTemplate | undefined {
  const message = readJsonRecord(stored)
  if (!message) return undefined
  const components = componentsOf(message)
  if (!components.length) return undefined
  const values = readJsonRecord(message.templateParams) ?? readJsonRecord(message.templateParamsJson) ?? {}
  const variableValues = Object.fromEntries(
    Object.entries(values)
      .filter(([name, value]) => isSafeVariableName(name) && ['string', 'number'].includes(typeof value))
      .map(([name, value]) => [name, String(value)]),
  )
  return {
    text: renderTemplateText(components, variableValues),
    buttons: getTemplateButtonTexts(components),
    components,
    variableValues,
  }
}

/** Some servers store the whole template again inside the text of one of its components. */
function componentsOf(message: UnknownRecord): UnknownRecord[] {
  const own = parseTemplateComponents(message.componentsJson)
  if (own.length) return own
  const info = parseTemplateComponents(readJsonRecord(message.templateInfo)?.componentsJson)
  if (info.length) return info
  const outer = parseTemplateComponents(message.components)
  const inner = outer
    .map(({ text }) => parseTemplateComponents(readJsonRecord(text)?.componentsJson))
    .find((components) => components.length)
  return inner ?? outer
}
