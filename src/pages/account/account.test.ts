import { beforeEach, expect, test } from 'vitest'
import { sessionStore } from '@/core/session'
import { companyFields, optionLabel, readCompany, toCorporateInfo } from './company'
import { findContactProblem, findNewTargets, passwordTarget, readProfile } from './profile'

beforeEach(() => {
  sessionStore.locale = 'en'
})

const yuki = readProfile({
  manager: { name: 'Yuki', email: 'yuki@kestwyn.example', phone: '312345678', regionCode: '+81' },
})
const email = 'yuki@linen.example'

test.each([
  ['a name alone, with a number from anywhere', { name: 'Yuki T.' }, '', []],
  ['no name', { name: ' ' }, 'mobile.profile.nameInvalid', []],
  ['forty pictures', { name: '🧵'.repeat(40) }, '', []],
  ['a letter more', { name: '🧵'.repeat(40) + 'a' }, 'mobile.profile.nameInvalid', []],
  ['no address any more', { email: '' }, 'mobile.resourceEmailInvalid', []],
  ['no number any more', { phone: '' }, 'mobile.profile.phoneInvalid', []],
  ['another address', { email: ` ${email} ` }, '', [{ email }]],
  ['another number from anywhere', { phone: '312345679' }, 'mobile.profile.phoneInvalid'],
  [
    'both',
    { email, phone: '80000142', regionCode: '+65' },
    '',
    [{ email }, { phone: '80000142', regionCode: '+65' }],
  ],
])('%s', (_, change, problem, targets?: object[]) => {
  const form = { ...yuki, ...change }
  expect(findContactProblem(form, yuki)).toBe(problem)
  if (targets) expect(findNewTargets(form, yuki)).toEqual(targets)
})

test.each([
  [
    { email, phone: '80000142', regionCode: '+65' },
    { phone: '80000142', regionCode: '+65' },
  ],
  [{ email, phone: '80000142', passwordVerifyChannel: 'email' }, { email }],
  [{ email }, { email }],
  [
    { phone: '80000142', passwordVerifyChannel: 'sms' },
    { phone: '80000142', regionCode: '+86' },
  ],
  [{ email, passwordVerifyChannel: 'sms' }, undefined],
  [{}, undefined],
])('the code for a new password of %o goes to %o', (profile, target) => {
  expect(passwordTarget(readProfile(profile))).toEqual(target)
})

test('a company chooses from the server’s catalogues, and from the built-in ones without them', () => {
  const company = readCompany({
    info: { company_name: 'Kestwyn', contactName: 'Elaine', industry: '4', channels: ['11', 2, 99] },
    industry_dict: [{ id: 4, item_value_tw: '紡織' }, { id: 0, item_value: '空' }, { id: 5 }],
    channels_dict: [{ id: 0 }],
  })
  expect(company.industries.map(optionLabel)).toEqual(['紡織'])
  expect(company.form).toMatchObject({ companyName: 'Kestwyn', industry: 4, channels: [2, 11] })
  const keys = (channels: number[]) =>
    companyFields(company, { ...company.form, channels }).map(({ key }) => key)
  expect(keys([11])).toContain('channelOtherText')
  expect(keys([2])).not.toContain('channelOtherText')
  expect(readCompany(null).industries).toHaveLength(7)

  const form = { ...company.form, phoneNumber: '(021) 5555-0100', channels: [], channelOtherText: 'Fax' }
  expect(toCorporateInfo(form, company.industries)).toMatchObject({
    phone_number: '02155550100',
    industry: 4,
    channels: [],
    channel_other_text: 'Fax',
  })
  const pasted = { ...form, phoneCode: '+65', phoneNumber: '\u202a+65 6000\u20110100\u202c' }
  expect(toCorporateInfo(pasted, company.industries).phone_number).toBe('60000100')
  for (const wrong of [
    { companyName: ' ' },
    { phoneNumber: '12 34' },
    { phoneNumber: '- - - -' },
    { industry: 1 },
  ])
    expect(() => toCorporateInfo({ ...form, ...wrong }, company.industries)).toThrow('companyInvalid')
})
