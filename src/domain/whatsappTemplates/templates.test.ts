import { describe, expect, test } from 'vitest'
import { buildTemplateSendPayload, parseTemplateMessage, resolveCustomerVariable } from './rendering'
import { isTemplateEditable, readWhatsAppTemplate } from './template'
import { fillTemplateVariables } from './variables'

test.each([
  ['in review', { auditStatus: 'auditing' }],
  ['marketing', { category: 'MARKETING' }],
  ['with a picture', { componentsJson: [{ type: 'HEADER', format: 'IMAGE' }, { type: 'BODY' }] }],
  [
    'with two links',
    { componentsJson: [{ type: 'BODY' }, { type: 'BUTTONS', buttons: [{ type: 'URL' }, { type: 'URL' }] }] },
  ],
  ['that can’t be read', { componentsJson: '{' }],
])('a template %s can’t be edited', (_, change) => {
  const template = { auditStatus: 'pass', componentsJson: [{ type: 'BODY', text: 'x' }], ...change }
  expect(isTemplateEditable(readWhatsAppTemplate(template))).toBe(false)
})

describe('a sent template', () => {
  const template = readWhatsAppTemplate({
    templateCode: 't1',
    language: 'en',
    componentsJson:
      '[{"type":"body","text":"Hi $(name), {{ day }}<br/>$(__proto__)"},{"type":"FOOTER","text":"Bye"},"x"]',
    variablesJson: [{ variableCode: ' name ', exampleValue: 'Wei' }],
  })

  test('holds the values that were given, and shows which are missing', () => {
    expect(template.variables).toEqual([
      { code: 'name', name: 'name', example: 'Wei' },
      { code: 'day', name: 'day', example: '' },
    ])
    const payload = buildTemplateSendPayload(template, { name: ' Wei ', day: ' ' }, 'key')
    expect(payload).toMatchObject({
      displayContent: 'Hi Wei, day\n__proto__\n\nBye',
      template: { templateParamsJson: '{"name":"Wei"}', payload: [] },
    })
    expect(fillTemplateVariables('$(constructor)$(n)', { n: '0' })).toBe('constructor0')
  })

  test('is read back, also from inside its own text', () => {
    const inner = JSON.stringify(template.raw)
    const stored = { components: [{ type: 'BODY', text: inner }], templateParamsJson: '{"name":"Wei"}' }
    expect(parseTemplateMessage(JSON.stringify(stored))?.text).toContain('Hi Wei')
    expect([parseTemplateMessage('Hello'), parseTemplateMessage({ text: 'x' })]).toEqual([
      undefined,
      undefined,
    ])
  })
})

test.each([
  [{ phoneCountry: '+65', phoneNumber: '+65 8000 1234' }, '+65 80001234'],
  [{ phoneCountry: '65', phoneNumber: '6580001234' }, '+65 80001234'],
  [{ phoneCountry: '65', phoneNumber: '6512 3456' }, '+65 65123456'],
  [{ phoneCountry: '65', phoneNumber: '65' }, '+65 65'],
  [{ phoneNumber: '8000 1234' }, '80001234'],
  [{ phoneCountry: '65' }, 'on record'],
])('a customer’s phone is written in one way: %o', (info, phone) => {
  expect(resolveCustomerVariable('customerPhone', info, { phone: 'on record' })).toBe(phone)
})
