import { isRecord, recordsOf, type UnknownRecord } from '@/core/records'

/** A message template of a WhatsApp Business account, as the server keeps it. */
export interface WhatsAppTemplate {
  custSpaceId?: string
  templateCode?: string
  templateName?: string
  language?: string
  category?: string
  auditStatus?: string
  /** JSON text, or the list itself. */
  componentsJson?: unknown
  variablesJson?: unknown
  /** What the review said. */
  reason?: string
}

export interface TemplateButton {
  type: 'URL' | 'PHONE_NUMBER'
  text: string
  url?: string
  phoneNumber?: string
}

export interface TemplateComponent {
  type: 'HEADER' | 'BODY' | 'FOOTER' | 'BUTTONS'
  format?: 'TEXT'
  text?: string
  buttons?: TemplateButton[]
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

/** Tells a template from the others of all accounts. */
export const templateRowKey = ({ custSpaceId, templateCode, language }: WhatsAppTemplate): string =>
  JSON.stringify([custSpaceId, templateCode, language])

/** The components as they are written. */
export function readComponentList(componentsJson: unknown): UnknownRecord[] {
  const list = typeof componentsJson === 'string' ? parseList(componentsJson) : componentsJson
  return recordsOf(list)
}

function parseList(text: string): unknown {
  try {
    return JSON.parse(text) as unknown
  } catch {
    return []
  }
}

const editableStatuses = ['pass', 'fail', 'unaudit']
const editableTypes = ['HEADER', 'BODY', 'FOOTER', 'BUTTONS']
const editableButtons = ['URL', 'PHONE_NUMBER']

const areDifferentAndKnown = (types: unknown[], known: readonly string[]) =>
  new Set(types).size === types.length && types.every((type) => known.includes(type as string))

/** Whether the app's editor can hold all of the template. Anything else would be lost by saving it. */
export function isTemplateEditable({ auditStatus, category, componentsJson }: WhatsAppTemplate): boolean {
  const components = readComponentList(componentsJson)
  const types = components.map(({ type }) => type)
  return (
    editableStatuses.includes(String(auditStatus)) &&
    (!category || category === whatsappTemplateCategory) &&
    types.includes('BODY') &&
    areDifferentAndKnown(types, editableTypes) &&
    components.every(({ type, format, buttons }) => {
      if (type === 'HEADER') return !format || format === 'TEXT'
      if (type !== 'BUTTONS') return true
      const isList = Array.isArray(buttons) && buttons.every(isRecord)
      return (
        isList &&
        areDifferentAndKnown(
          buttons.map((button: UnknownRecord) => button.type),
          editableButtons,
        )
      )
    })
  )
}
