import type { CorporateInfo } from '@/api/user'
import { toNationalNumber } from '@/core/accountRules'
import { firstGiven, firstText, isRecord, type UnknownRecord } from '@/core/records'
import type { ResourceField } from '@/domain/resources/fields'
import { inCurrentLocale, type TextTriple } from '@/i18n/translate'
import './texts'

interface CompanyForm {
  companyName: string
  contactName: string
  phoneCode: string
  phoneNumber: string
  industry: number | undefined
  channels: number[]
  /** What the company offers its customers. */
  serviceDesc: string
  /** What the company expects from Qorvik. */
  supportDesc: string
  /** The name of a channel that isn't in the list. */
  channelOtherText: string
}

interface CompanyOption {
  id: number
  label: TextTriple
}

export interface Company {
  form: CompanyForm
  channels: readonly CompanyOption[]
  industries: readonly CompanyOption[]
}

const number = (labels: readonly TextTriple[]): CompanyOption[] =>
  labels.map((label, index) => ({ id: index + 1, label }))

const everywhere = (name: string): TextTriple => [name, name, name]

const companyChannelOptions = number([
  ['网站', '網站', 'Website'],
  everywhere('TikTok'),
  ['微信', '微信', 'WeChat'],
  ['邮箱', '電郵', 'Email'],
  everywhere('WhatsApp'),
  everywhere('Facebook'),
  everywhere('Instagram'),
  ['亚马逊', '亞馬遜', 'Amazon'],
  everywhere('Shopify'),
  everywhere('Shopline'),
  ['其他', '其他', 'Other'],
])
const otherChannel = 11

const companyIndustryOptions = number([
  ['医疗健康', '醫療健康', 'Healthcare'],
  ['电商', '電商', 'E-commerce'],
  ['零售', '零售', 'Retail'],
  ['本地生活', '本地生活', 'Local services'],
  ['科技', '科技', 'Technology'],
  ['教育', '教育', 'Education'],
  ['其他', '其他', 'Other'],
])

/** The choices that the server offers, or the built-in ones if it offers none. */
function readOptions(entries: unknown, builtIn: readonly CompanyOption[]): readonly CompanyOption[] {
  const options = (Array.isArray(entries) ? entries : []).filter(isRecord).map((entry): CompanyOption => {
    const { id, item_value: cn, item_value_tw: tw, item_value_en: en } = entry
    return { id: Number(id), label: [firstText(cn, tw, en), firstText(tw, cn, en), firstText(en, cn, tw)] }
  })
  const usable = options.filter(({ id, label }) => id > 0 && label[0])
  return usable.length ? usable : builtIn
}

/** `received` may be null if the company hasn't entered anything yet. */
export function readCompany(received: unknown): Company {
  const answer = received ?? {}
  if (!isRecord(answer)) throw new Error('mobile.emptyResponse')
  const info: UnknownRecord = [answer.corporateInfo, answer.info].find(isRecord) ?? answer
  const text = (...names: string[]) => firstText(...names.map((name) => info[name]))
  const channels = readOptions(answer.channels_dict, companyChannelOptions)
  const chosen = Array.isArray(info.channels) ? info.channels.map(Number) : []
  return {
    channels,
    industries: readOptions(answer.industry_dict, companyIndustryOptions),
    form: {
      companyName: text('companyName', 'company_name'),
      contactName: text('contactName', 'contact_name'),
      phoneCode: text('phoneCode', 'phone_code'),
      phoneNumber: text('phoneNumber', 'phone_number'),
      industry: Number(firstGiven(info.industry)) || undefined,
      // Leave out channels that the server no longer offers: the form doesn't show them, so the user couldn't deselect
      // them.
      channels: channels.map(({ id }) => id).filter((id) => chosen.includes(id)),
      serviceDesc: text('serviceDesc', 'service_desc'),
      supportDesc: text('supportDesc', 'support_desc'),
      channelOtherText: text('channelOtherText', 'channel_other_text'),
    },
  }
}

export const optionLabel = ({ label }: CompanyOption): string => inCurrentLocale(label) ?? ''

const toChoices = (options: readonly CompanyOption[]) =>
  options.map((option) => ({ value: option.id, label: optionLabel(option) }))

export function companyFields({ channels, industries }: Company, form: CompanyForm): ResourceField[] {
  const fields: ResourceField[] = [
    { key: 'companyName', label: 'mobile.profile.companyName', max: 60, required: true },
    { key: 'contactName', label: 'mobile.profile.contact', max: 40, required: true },
    { key: 'phoneCode', label: 'mobile.profile.regionCode', max: 8, inputmode: 'tel' },
    { key: 'phoneNumber', label: 'mobile.profile.companyPhone', max: 20, inputmode: 'tel' },
    {
      key: 'industry',
      label: 'mobile.profile.industry',
      kind: 'select',
      options: toChoices(industries),
      required: true,
    },
    { key: 'channels', label: 'mobile.profile.channels', kind: 'multi', options: toChoices(channels) },
  ]
  if (form.channels.includes(otherChannel))
    fields.push({ key: 'channelOtherText', label: 'mobile.profile.other', max: 30 })
  return [
    ...fields,
    { key: 'serviceDesc', label: 'mobile.profile.service', kind: 'textarea', max: 300 },
    { key: 'supportDesc', label: 'mobile.profile.needs', kind: 'textarea', max: 300 },
  ]
}

/** Converts the form into the server's format. Throws an error if a field is invalid. */
export function toCorporateInfo(form: CompanyForm, industries: readonly CompanyOption[]): CorporateInfo {
  const { industry } = form
  const typedPhone = form.phoneNumber.trim()
  const phone = toNationalNumber(typedPhone, form.phoneCode)
  const isFilled = form.companyName.trim() && form.contactName.trim()
  const isPhone = !typedPhone || (typedPhone.length >= 6 && /^\d{1,20}$/.test(phone))
  if (!isFilled || !isPhone || !industry || !industries.some(({ id }) => id === industry))
    throw new Error('mobile.profile.companyInvalid')
  return {
    company_name: form.companyName.trim(),
    contact_name: form.contactName.trim(),
    phone_code: form.phoneCode.trim(),
    phone_number: phone,
    industry,
    channels: form.channels,
    service_desc: form.serviceDesc,
    support_desc: form.supportDesc,
    channel_other_text: form.channelOtherText,
  }
}
