/** This file builds messages from templates, and reads the template messages that the server has stored. */
import { firstText, trimmedText, type UnknownRecord } from '@/core/records'
import { readJsonRecord } from '@/domain/messages/rawData'
import { readTemplateComponents, type TemplateComponent, type WhatsAppTemplate } from './template'
import { fillTemplateVariables, isSafeVariableName, type TemplateValues } from './variables'

const renderTemplateText = (components: readonly TemplateComponent[], values: TemplateValues): string =>
  ['HEADER', 'BODY', 'FOOTER']
    .map((type) => components.find((component) => component.type === type)?.text)
    .flatMap((text) => (text ? fillTemplateVariables(text, values) : []))
    .join('\n\n')

export const getTemplateButtonTexts = (components: readonly TemplateComponent[]): string[] =>
  components.flatMap(({ buttons }) => buttons.map(({ text }) => text)).filter(Boolean)

/** The value of a variable that stands for a field of the customer. Empty for all other variables. */
export function resolveCustomerVariable(name: string, info: UnknownRecord, customer: UnknownRecord): string {
  switch (name) {
    case 'customerName': {
      const fullName = [trimmedText(info.firstName), trimmedText(info.lastName)].filter(Boolean).join(' ')
      return fullName || trimmedText(customer.customerName, customer.name)
    }
    case 'customerEmail':
      return trimmedText(info.email, customer.email)
    case 'customerId':
      return trimmedText(info.customerId, customer.ID, customer.id, customer.customerId)
    case 'customerPhone': {
      const number = trimmedText(info.phoneNumber).replace(/\s/g, '')
      if (!number) return trimmedText(customer.customerPhoneData, customer.phone)
      return joinPhone(trimmedText(info.phoneCountry).replace(/^\+/, ''), number)
    }
    default:
      return ''
  }
}

/** Phone numbers without their country code are hardly ever shorter. */
const shortestNumber = 7

/**
 * Writes a number with its country code, such as "+65 80001234". If `number` contains the code already, it isn't
 * repeated.
 */
function joinPhone(country: string, number: string): string {
  if (!country) return number
  if (number.startsWith(`+${country}`)) return `+${country} ${number.slice(country.length + 1)}`.trim()
  // In Singapore (65), "6512 3456" is a whole number: its first digits aren't the country code.
  const isRepeated = number.startsWith(country) && number.length - country.length >= shortestNumber
  return `+${country} ${isRepeated ? number.slice(country.length) : number}`
}

/** The body of the request that sends a template with its values. */
export interface TemplateSendPayload {
  content: string
  displayContent: string
  template: {
    templateCode: string
    language: string
    templateParamsJson: string
    payload: string[]
    metadata: { templateName: string; custSpaceId: string; clientRequestId: string }
  }
}

export function buildTemplateSendPayload(
  { raw, templateCode, language, name, custSpaceId, components }: WhatsAppTemplate,
  given: TemplateValues,
  clientRequestId: string,
): TemplateSendPayload {
  const values = Object.fromEntries(
    Object.entries(given)
      .map(([name, value]) => [name, value.trim()] as const)
      .filter(([name, value]) => isSafeVariableName(name) && value),
  )
  return {
    content: JSON.stringify(raw),
    displayContent: renderTemplateText(components, values),
    template: {
      templateCode,
      language,
      templateParamsJson: JSON.stringify(values),
      payload: getTemplateButtonTexts(components),
      metadata: { templateName: name, custSpaceId, clientRequestId },
    },
  }
}

/** Reads a stored template message. Undefined if it can't be read: then the caller shows the message's plain text. */
export function parseTemplateMessage(stored: unknown): { text: string; buttons: string[] } | undefined {
  const message = readJsonRecord(stored)
  if (!message) return undefined
  const components = componentsOf(message)
  if (!components.length) return undefined
  const given = readJsonRecord(message.templateParams) ?? readJsonRecord(message.templateParamsJson) ?? {}
  const values = Object.fromEntries(Object.entries(given).map(([name, value]) => [name, firstText(value)]))
  return { text: renderTemplateText(components, values), buttons: getTemplateButtonTexts(components) }
}

/**
 * Finds the template's components in a stored message. Some servers store the whole template again inside the text of
 * one of its components.
 */
function componentsOf(message: UnknownRecord): TemplateComponent[] {
  const own = readTemplateComponents(message.componentsJson)
  if (own.length) return own
  const info = readTemplateComponents(readJsonRecord(message.templateInfo)?.componentsJson)
  if (info.length) return info
  const outer = readTemplateComponents(message.components)
  const inner = outer
    .map(({ text }) => readTemplateComponents(readJsonRecord(text)?.componentsJson))
    .find((components) => components.length)
  return inner ?? outer
}
