/** This file reads the settings of a campaign that sends a template: the template, and the values of its variables. */
import { isRecord, recordsOf, type UnknownRecord } from '@/core/records'
import { readJson } from '@/platform/json'

/** Where the value of a variable comes from: a fixed text for all customers, or a field of the customer. */
export const templateVariableSources = [
  'fixed',
  'customerName',
  'customerPhone',
  'customerEmail',
  'customerId',
] as const

export interface VariableMapping {
  source: (typeof templateVariableSources)[number]
  /** The fixed text. It is kept while another source is chosen, so that the user can switch back. */
  value: string
}

export interface TemplateConfig {
  templateCode: string
  language: string
  variables: Record<string, VariableMapping>
}

export const noTemplate: TemplateConfig = { templateCode: '', language: '', variables: {} }

/** Reads the template of a stored campaign. The result may be malformed: check it with `isValidTemplateConfig`. */
export function readTemplateConfig({ messages, templateConfig }: UnknownRecord): TemplateConfig {
  const message = recordsOf(messages).find(({ type }) => type === 'template')
  const config = message ? readJson(String(message.content)) : templateConfig
  return isRecord(config) ? (config as unknown as TemplateConfig) : noTemplate
}

const isFilled = (text: unknown, most: number) =>
  typeof text === 'string' && text.trim() !== '' && text.length <= most

const isMapping = (mapping: unknown) =>
  isRecord(mapping) &&
  templateVariableSources.some((source) => source === mapping.source) &&
  typeof mapping.value === 'string' &&
  mapping.value.length <= 4000

export function isValidTemplateConfig({ templateCode, language, variables }: TemplateConfig): boolean {
  return (
    isFilled(templateCode, 200) &&
    isFilled(language, 32) &&
    isRecord(variables) &&
    Object.entries(variables).every(([name, mapping]) => isFilled(name, 200) && isMapping(mapping))
  )
}
