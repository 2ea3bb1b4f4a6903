import { expect, test } from 'vitest'
import { isTemplateEditable, readWhatsAppTemplate } from '@/domain/whatsappTemplates/template'
import { splitButtonPhone, toButtonPhoneNumber } from './buttonPhone'
import {
  blankTemplateForm,
  buildTemplateRequest,
  type TemplateForm,
  templateToForm,
  validateTemplateForm,
} from './form'

const form = (change: Partial<TemplateForm> = {}): TemplateForm => ({
  ...blankTemplateForm('space', 'en'),
  name: 'order_ready',
  body: 'Hello $(name)',
  ...change,
})
const full = form({
  headerEnabled: true,
  headerText: ' Order ',
  footerEnabled: true,
  footer: ' ',
  linkEnabled: true,
  linkButtonText: 'Track',
  linkUrl: 'https://kestwyn.example/$( order )',
  phoneEnabled: true,
  phoneButtonText: 'Call',
  phoneNumber: '9123 4567',
})

test('a form becomes the server’s components and comes back', () => {
  const request = buildTemplateRequest(full, [
    { id: 4, code: 'name', name: 'Name', example: '', extraJson: undefined },
  ])
  expect(request.componentsJson).toBe(
    '[{"type":"HEADER","format":"TEXT","text":"Order"},{"type":"BODY","text":"Hello $(name)"},' +
      '{"type":"BUTTONS","buttons":[{"type":"URL","text":"Track","url":"https://kestwyn.example/$( order )"},' +
      '{"type":"PHONE_NUMBER","text":"Call","phoneNumber":"+85291234567"}]}]',
  )
  expect(request.variablesJson).toMatchObject([
    {
      variableCode: 'name',
      variableName: 'Name',
      exampleValue: 'name',
      sourceType: 'global',
      globalVariableId: 4,
    },
    { variableCode: 'order', variableName: 'order', sourceType: 'template' },
  ])
  const stored = readWhatsAppTemplate({
    ...request,
    templateName: request.name,
    templateCode: 't1',
    auditStatus: 'PASS',
  })
  expect(isTemplateEditable(stored)).toBe(true)
  expect(templateToForm(stored)).toEqual({
    ...full,
    templateCode: 't1',
    headerText: 'Order',
    footerEnabled: false,
    footer: '',
    phoneNumber: '91234567',
    variables: stored.variables,
  })
})

test('saving keeps the names and examples of the template’s own variables', () => {
  const variables = [{ code: 'order', name: 'Order number', example: 'KW-1' }]
  expect(buildTemplateRequest(form({ ...full, variables })).variablesJson).toMatchObject([
    { variableCode: 'name', variableName: 'name', exampleValue: 'name' },
    { variableCode: 'order', variableName: 'Order number', exampleValue: 'KW-1' },
  ])
})

test.each([
  ['', {}],
  ['accountRequired', { custSpaceId: 'other' }],
  ['nameInvalid', { name: 'Order' }],
  ['', { name: ' order_2 ' }],
  ['languageRequired', { language: 'fr' }],
  ['', { body: 'x'.repeat(1024) }],
  ['bodyInvalid', { body: 'x'.repeat(1025) }],
  ['shortTextInvalid', { footerEnabled: true, footer: 'x'.repeat(61) }],
  ['variableInvalid', { body: 'Hello $(12)' }],
  ['', { headerText: '$(12)' }],
  ['linkInvalid', { linkEnabled: true, linkButtonText: 'Track', linkUrl: 'https://user@host.example' }],
  ['phoneButtonTextRequired', { phoneEnabled: true, phoneNumber: '1' }],
  ['phoneInvalid', { phoneEnabled: true, phoneButtonText: 'Call', phoneNumber: '1' }],
])('the first problem is told: %s %o', (problem, change) => {
  expect(validateTemplateForm(form(change), [{ custSpaceId: 'space' }])).toBe(problem)
})

test.each([
  ['+852', '9123-4567', '+85291234567'],
  ['+852', '00852 9123 4567', '+85291234567'],
  ['+852', '+86 138 0013 8000', ''],
  ['+86', '０１０ 8888 7777', '+861088887777'],
  ['+86', '8613800138000', '+8613800138000'],
  ['+853', '(28) 123 456', '+85328123456'],
  ['+1', '2025550123', ''],
])('a call button for %s %s', (region, number, whole) => {
  expect(toButtonPhoneNumber(region, number)).toBe(whole)
})

test('a stored number falls into its two parts, or stays whole', () => {
  expect(splitButtonPhone('+85291234567')).toEqual({ phoneCountryCode: '+852', phoneNumber: '91234567' })
  expect(splitButtonPhone('13800138000')).toEqual({ phoneCountryCode: '+852', phoneNumber: '13800138000' })
})
