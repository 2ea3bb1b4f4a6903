import { firstText, recordsOf, trimmedText, type UnknownRecord } from '@/core/records'
import { readJson } from '@/platform/json'
import { findTemplateVariables, isSafeVariableName } from './variables'

/** A message template of a WhatsApp Business account. */
export interface WhatsAppTemplate {
  /** Unique among the templates of all accounts. */
  id: string
  /** The WhatsApp Business account that owns the template. */
  custSpaceId: string
  templateCode: string
  name: string
  language: string
  category: string
  /** One of `templateStatuses`, or an unknown status as the server sent it. */
  status: string
  /** The reason that the review gave for its decision. */
  reason: string
  components: readonly TemplateComponent[]
  /** The placeholders that get a value when the template is sent. */
  variables: readonly { code: string; name: string; example: string }[]
  /** The server's record, unchanged. To send the template, the app has to send this whole record. */
  raw: UnknownRecord
}

export interface TemplateComponent {
  /** "HEADER", "BODY", "FOOTER", "BUTTONS", or a type that the app's editor doesn't know. */
  type: string
  format: string
  text: string
  buttons: readonly { type: string; text: string; url: string; phoneNumber: string }[]
}

/** The only category that the app can create: messages about something that the customer has ordered or asked for. */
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

/** Reads a list, which some servers send as JSON text. */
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

/** The variables that the template declares, and those that only appear in its texts. */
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

/**
 * Whether users can edit the template in the app. Its status must allow that, and the editor must support its category
 * and all its parts: saving would delete parts that the editor doesn't support.
 */
export const isTemplateEditable = ({ status, category, components }: WhatsAppTemplate): boolean =>
  editableStatuses.includes(status) &&
  (!category || category === whatsappTemplateCategory) &&
  components.some(({ type }) => type === 'BODY') &&
  areDifferentAndKnown(components, editableTypes) &&
  components.every(
    ({ format, buttons }) => (!format || format === 'TEXT') && areDifferentAndKnown(buttons, editableButtons),
  )
