import {
  type WhatsAppTemplate,
  whatsappTemplateCategory,
  whatsappTemplateLanguages,
} from '@/domain/whatsappTemplates/template'
import { isSafeVariableName } from '@/domain/whatsappTemplates/variables'
import { type PhoneRegion, splitButtonPhone, toButtonPhoneNumber } from './buttonPhone'

/** The values that the user enters in the template editor. */
export interface TemplateForm {
  /** Empty for a new template. */
  templateCode: string
  custSpaceId: string
  name: string
  language: string
  body: string
  headerEnabled: boolean
  headerText: string
  footerEnabled: boolean
  footer: string
  linkEnabled: boolean
  linkButtonText: string
  linkUrl: string
  phoneEnabled: boolean
  phoneButtonText: string
  phoneCountryCode: PhoneRegion
  phoneNumber: string
  /** The stored names and examples of the variables. The user can't change them here, but saving must keep them. */
  variables: WhatsAppTemplate['variables']
}

/** A variable that all templates of the business can use, such as the name of the business. */
export interface TemplateGlobalVariable {
  id: unknown
  code: string
  name: string
  example: string
  extraJson: unknown
}

interface TemplateVariable {
  variableCode: string
  variableName: string
  variableType: 'string'
  exampleValue: string
  sourceType: 'global' | 'template'
  globalVariableId?: unknown
  extraJson?: unknown
}

export interface TemplateRequest {
  custSpaceId: string
  name: string
  language: string
  category: typeof whatsappTemplateCategory
  componentsJson: string
  exampleJson: '{}'
  variablesJson: TemplateVariable[]
}

const samples = {
  en: ['Hello:', 'Nice to say hello.', 'Tell us if you have any questions or need help.'],
  zh_CN: ['您好：', '很高兴和你打招呼。', '如果你有任何疑问或需要帮助请告诉我们。'],
  zh_HK: ['您好：', '很高興和你打招呼。', '如果你有任何疑問或需要幫助請告訴我們。'],
}

/** The initial text of a new template. */
export function templateSampleBody(language: string): string {
  const lines = language.startsWith('en') ? samples.en : language === 'zh_CN' ? samples.zh_CN : samples.zh_HK
  return lines.join('\n')
}

export const blankTemplateForm = (custSpaceId = '', language = 'zh_HK'): TemplateForm => ({
  templateCode: '',
  custSpaceId,
  name: '',
  language,
  body: templateSampleBody(language),
  headerEnabled: false,
  headerText: '',
  footerEnabled: false,
  footer: '',
  linkEnabled: false,
  linkButtonText: '',
  linkUrl: '',
  phoneEnabled: false,
  phoneButtonText: '',
  phoneCountryCode: '+852',
  phoneNumber: '',
  variables: [],
})

export function templateToForm(template: WhatsAppTemplate): TemplateForm {
  const find = (type: string) => template.components.find((component) => component.type === type)
  const [header, body, footer] = [find('HEADER'), find('BODY'), find('FOOTER')]
  const buttons = find('BUTTONS')?.buttons ?? []
  const link = buttons.find(({ type }) => type === 'URL')
  const phone = buttons.find(({ type }) => type === 'PHONE_NUMBER')
  return {
    ...blankTemplateForm(template.custSpaceId, template.language || undefined),
    templateCode: template.templateCode,
    name: template.name,
    body: body?.text ?? '',
    headerEnabled: header !== undefined,
    headerText: header?.text ?? '',
    footerEnabled: footer !== undefined,
    footer: footer?.text ?? '',
    linkEnabled: link !== undefined,
    linkButtonText: link?.text ?? '',
    linkUrl: link?.url ?? '',
    phoneEnabled: phone !== undefined,
    phoneButtonText: phone?.text ?? '',
    ...splitButtonPhone(phone?.phoneNumber ?? ''),
    variables: template.variables,
  }
}

/** A part of a template, as the app sends it to the server. */
export interface WrittenComponent {
  type: 'HEADER' | 'BODY' | 'FOOTER' | 'BUTTONS'
  format?: 'TEXT'
  text?: string
  buttons?: WrittenButton[]
}
interface WrittenButton {
  type: 'URL' | 'PHONE_NUMBER'
  text: string
  url?: string
  phoneNumber?: string
}

export function buildTemplateComponents(form: TemplateForm): WrittenComponent[] {
  const headerText = form.headerEnabled ? form.headerText.trim() : ''
  const footer = form.footerEnabled ? form.footer.trim() : ''
  const buttons: WrittenButton[] = []
  if (form.linkEnabled)
    buttons.push({ type: 'URL', text: form.linkButtonText.trim(), url: form.linkUrl.trim() })
  if (form.phoneEnabled)
    buttons.push({
      type: 'PHONE_NUMBER',
      text: form.phoneButtonText.trim(),
      phoneNumber: toButtonPhoneNumber(form.phoneCountryCode, form.phoneNumber),
    })
  return [
    ...(headerText ? [{ type: 'HEADER', format: 'TEXT', text: headerText } as const] : []),
    { type: 'BODY', text: form.body.trim() },
    ...(footer ? [{ type: 'FOOTER', text: footer } as const] : []),
    ...(buttons.length ? [{ type: 'BUTTONS', buttons } as const] : []),
  ]
}

/** The names of all variables ("$(name)") in the value, without duplicates. */
function templateVariableNames(value: unknown): string[] {
  const names = [...JSON.stringify(value).matchAll(/\$\(([^)]+)\)/g)].map(([, name = '']) => name.trim())
  return [...new Set(names.filter(Boolean))]
}

export function buildTemplateRequest(
  form: TemplateForm,
  globals: readonly TemplateGlobalVariable[] = [],
): TemplateRequest {
  const components = buildTemplateComponents(form)
  const known = new Map(globals.map((global) => [global.code, global]))
  return {
    custSpaceId: form.custSpaceId,
    name: form.name.trim(),
    language: form.language,
    category: whatsappTemplateCategory,
    componentsJson: JSON.stringify(components),
    exampleJson: '{}',
    variablesJson: templateVariableNames(components).map((name) => {
      const stored = form.variables.find(({ code }) => code === name)
      return describeVariable(name, known.get(name), stored)
    }),
  }
}

function describeVariable(
  code: string,
  global: TemplateGlobalVariable | undefined,
  stored: WhatsAppTemplate['variables'][number] | undefined,
): TemplateVariable {
  return {
    variableCode: code,
    variableName: global?.name || stored?.name || code,
    variableType: 'string',
    exampleValue: global?.example || stored?.example || code,
    sourceType: global ? 'global' : 'template',
    ...(global && { globalVariableId: global.id, extraJson: global.extraJson }),
  }
}

// ---- Checks ----

/** Whether a variable can't have this name. WhatsApp would read a number as the variable's position. */
export const isReservedName = (name: string): boolean => /^\d+$/.test(name) || !isSafeVariableName(name)

const webAddress = /^https?:\/\/[^\s/?#:@]+(?::\d{1,5})?(?:[/?#]\S*)?$/i

export const longestBody = 1024
export const longestShortText = 60
export const longestName = 60

/**
 * Each check consists of the key of an error message, and a function that returns true if the form has this error. The
 * user sees only the first error.
 */
const checks = [
  [
    'accountRequired',
    ({ custSpaceId }, accounts) => !accounts.some((one) => one.custSpaceId === custSpaceId),
  ],
  ['nameInvalid', ({ name }) => name.length > longestName || !/^[a-z\d_]+$/.test(name.trim())],
  ['languageRequired', ({ language }) => !whatsappTemplateLanguages.some((known) => known === language)],
  ['bodyInvalid', ({ body }) => !body.trim() || body.length > longestBody],
  [
    'shortTextInvalid',
    ({ headerEnabled, headerText, footerEnabled, footer }) =>
      (headerEnabled && headerText.length > longestShortText) ||
      (footerEnabled && footer.length > longestShortText),
  ],
  ['variableInvalid', (form) => templateVariableNames(buildTemplateComponents(form)).some(isReservedName)],
  [
    'linkInvalid',
    ({ linkEnabled, linkButtonText, linkUrl }) =>
      linkEnabled && (!linkButtonText.trim() || !webAddress.test(linkUrl.trim())),
  ],
  ['phoneButtonTextRequired', ({ phoneEnabled, phoneButtonText }) => phoneEnabled && !phoneButtonText.trim()],
  [
    'phoneInvalid',
    ({ phoneEnabled, phoneCountryCode, phoneNumber }) =>
      phoneEnabled && !toButtonPhoneNumber(phoneCountryCode, phoneNumber),
  ],
] as const satisfies readonly [string, (form: TemplateForm, accounts: readonly Account[]) => boolean][]
type Account = Readonly<Pick<TemplateForm, 'custSpaceId'>>

/** The key of the first error message, without its prefix "waTemplates.". Empty if the form is valid. */
export const validateTemplateForm = (form: TemplateForm, accounts: readonly Account[]) =>
  checks.find(([, fails]) => fails(form, accounts))?.[0] ?? ''
