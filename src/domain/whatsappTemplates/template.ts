import { firstText, recordsOf, trimmedText, type UnknownRecord } from '@/core/records'
import { readJson } from '@/platform/json'
import { findTemplateVariables, isSafeVariableName } from './variables'

/** A message template of a WhatsApp Business account. */
export interface WhatsAppTemplate {
  /** Tells it from the templates of all accounts. */
  id: string
  /** The business account that has it. */
  custSpaceId: string
  templateCode: string
  name: string
  language: string
  category: string
  /** One of `templateStatuses`, or the server's own word for another. */
  status: string
  /** What the review said. */
  reason: string
  components: readonly TemplateComponent[]
  /** What is filled in for each customer. */
  variables: readonly { code: string; name: string; example: string }[]
  /** As the server has it. Messages carry it whole. */
  raw: UnknownRecord
}

export interface TemplateComponent {
  /** "HEADER", "BODY", "FOOTER", "BUTTONS", or a kind that the app doesn't write. */
  type: string
  format: string
  text: string
  buttons: readonly { type: string; text: string; url: string; phoneNumber: string }[]
}

/** The only category that the app writes: messages about something that the customer has ordered or asked for. */
export const whatsappTemplateCategory = 'UTILITY'

export const whatsappTemplateLanguages = ['zh_CN', 'zh_HK', 'zh_TW', 'en', 'en_GB', 'en_US'] as const

export const templateStatuses = [
  'pass',
  'auditing',
  'unaudit',
  'fail',
  'sendFail',
  'disabled',
  'paused',
] as const

/** Some servers send lists as text. */
export const readList = (list: unknown): UnknownRecord[] =>
  recordsOf(typeof list === 'string' ? readJson(list) : list)

export const readTemplateComponents = (componentsJson: unknown): TemplateComponent[] =>
  readList(componentsJson).map(({ type, format, text, buttons }) => ({
    type: firstText(type).toUpperCase(),
    format: firstText(format),
    text: firstText(text),
    buttons: readList(buttons).map((button) => ({
      type: firstText(button.type),
      text: firstText(button.text, button.title),
      url: firstText(button.url),
      phoneNumber: firstText(button.phone_number, button.phoneNumber),
    })),
  }))

export function readWhatsAppTemplate(raw: UnknownRecord): WhatsAppTemplate {
  const key = {
    custSpaceId: firstText(raw.custSpaceId),
    templateCode: firstText(raw.templateCode),
    language: firstText(raw.language),
  }
  const status = firstText(raw.auditStatus)
  const components = readTemplateComponents(raw.componentsJson)
  return {
    id: JSON.stringify(Object.values(key)),
    ...key,
    name: firstText(raw.templateName),
    category: firstText(raw.category),
    status: templateStatuses.find((known) => known.toLowerCase() === status.toLowerCase()) ?? status,
    reason: firstText(raw.reason),
    components,
    variables: readVariables(raw.variablesJson, components),
    raw,
  }
}

/** Those that the template declares, and those that only its texts hold. */
function readVariables(variablesJson: unknown, components: readonly TemplateComponent[]) {
  const declared = readList(variablesJson).map(({ variableCode, variableName, exampleValue }) => {
    const code = trimmedText(variableCode)
    return { code, name: firstText(variableName, code), example: firstText(exampleValue) }
  })
  const found = components
    .flatMap(({ text, buttons }) => [text, ...buttons.flatMap((button) => [button.text, button.url])])
    .flatMap(findTemplateVariables)
    .map((code) => ({ code, name: code, example: '' }))
  const all = [...declared.filter(({ code }) => isSafeVariableName(code)), ...found]
  return all.filter(({ code }, at) => all.findIndex((one) => one.code === code) === at)
}

const editableStatuses = ['pass', 'fail', 'unaudit']
const editableTypes = ['HEADER', 'BODY', 'FOOTER', 'BUTTONS']
const editableButtons = ['URL', 'PHONE_NUMBER']

const areDifferentAndKnown = (parts: readonly { type: string }[], known: readonly string[]) =>
  new Set(parts.map(({ type }) => type)).size === parts.length &&
  parts.every(({ type }) => known.includes(type))

/** Whether the app's editor can hold all of the template. Anything else would be lost by saving it. */
export const isTemplateEditable = ({ status, category, components }: WhatsAppTemplate): boolean =>
  editableStatuses.includes(status) &&
  (!category || category === whatsappTemplateCategory) &&
  components.some(({ type }) => type === 'BODY') &&
  areDifferentAndKnown(components, editableTypes) &&
  components.every(
    ({ format, buttons }) => (!format || format === 'TEXT') && areDifferentAndKnown(buttons, editableButtons),
  )
