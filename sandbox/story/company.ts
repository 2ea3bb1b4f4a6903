export interface Company {
  company_name: string
  contact_name: string
  phone_code: string
  phone_number: string
  industry: number
  channels: number[]
  service_desc: string
  support_desc: string
  channel_other_text: string
}

export const createCompany = (): Company => ({
  company_name: 'Kestwyn Living',
  contact_name: 'Elaine Tan',
  phone_code: '+65',
  phone_number: '60000100',
  industry: 3,
  channels: [1, 3, 4, 5, 7],
  service_desc: 'Curtains, blinds and upholstery made to measure, with fitting in Singapore and Shanghai.',
  support_desc: 'Answer fabric questions in the evening and book measuring visits.',
  channel_other_text: '',
})

const dictionary = (entries: readonly [cn: string, tw: string, en: string][]) =>
  entries.map(([item_value, item_value_tw, item_value_en], index) => ({
    id: index + 1,
    item_value,
    item_value_tw,
    item_value_en,
  }))

export const industries = dictionary([
  ['医疗健康', '醫療健康', 'Healthcare'],
  ['电商', '電商', 'E-commerce'],
  ['零售', '零售', 'Retail'],
  ['本地生活', '本地生活', 'Local services'],
  ['科技', '科技', 'Technology'],
  ['教育', '教育', 'Education'],
  ['其他', '其他', 'Other'],
])
