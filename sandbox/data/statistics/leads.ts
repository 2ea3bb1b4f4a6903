import { type Customer, seededRandom } from './model.ts'
import type { Span } from './span.ts'
import { timeOf } from './story.ts'

const surnames = [
  ['陈', 'Chen'],
  ['林', 'Lim'],
  ['王', 'Wang'],
  ['许', 'Koh'],
  ['郑', 'Teh'],
  ['沈', 'Shen'],
  ['周', 'Chow'],
  ['吴', 'Goh'],
  ['欧阳', 'Ouyang'],
  ['何', 'Ho'],
] as const
const chineseNames = [
  '雅婷',
  '建国',
  '思远',
  '晓雯',
  '明',
  '佳怡',
  '子涵',
  '文博',
  '丽',
  '俊杰',
  '海燕',
  '一诺',
]
const englishNames = [
  'Wei Ling',
  'Adrian',
  'Priya',
  'Hui Min',
  'Marcus',
  'Siti',
  'Grace',
  'Jun Hao',
  'Farah',
  'Nicole',
  'Ravi',
  'Mei',
]
const companies = [
  'Osterby Hotels',
  'Tanjong Studio',
  '木兰设计',
  'Halden & Rowe',
  '云栖民宿',
  'Pasir Clinics',
]
const wishes = [
  'Roman blinds',
  'Blackout curtains',
  'Motorised tracks',
  'Sheer curtains',
  '遮光窗帘',
  '电动轨道',
]

/** The accounts that customers wrote to. Of the others only the kind is known. */
const accountNames: Readonly<Record<string, string>> = {
  whatsapp: 'Kestwyn Singapore',
  meta_instagram: '@kestwyn.living',
}

/** What a customer left, the same at every look. */
function describeLead({ id, channel, firstAt }: Customer) {
  const random = seededRandom(id)
  const pick = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)] as T
  const [chinese, english] = pick(surnames)
  const isChinese = channel === 'wechat' || channel === 'jijyun_social_xiaohongshu'
  const name = isChinese ? chinese + pick(chineseNames) : `${pick(englishNames)} ${english}`
  const mailbox = `${english}${id}`.toLowerCase()
  return {
    customerId: id,
    // Some never told their name.
    customerName: random() < 0.04 ? '' : name,
    firstTouchChannelName: accountNames[channel] ?? '',
    firstTouchChannelType: channel,
    firstTouchAt: timeOf(firstAt),
    leadFields: {
      name,
      phone: `${isChinese ? '+86 138' : '+65 8'}000 ${String(id).slice(-4)}`,
      ...(random() < 0.5 && { email: `${mailbox}@mail.example` }),
      ...(random() < 0.22 && { company: pick(companies) }),
      ...(random() < 0.35 && { product: pick(wishes), windows: 1 + Math.floor(random() * 9) }),
      ...(random() < 0.12 && { tags: ['showroom visit'] }),
    },
  }
}

export interface LeadSearch {
  words: string
  page: number
  pageSize: number
}

/** One page of the leads whose name, channel account or details hold the words, the newest first. */
export function findLeads({ leads }: Span, { words, page, pageSize }: LeadSearch) {
  const wanted = words.trim().toLowerCase()
  const found = leads
    .toSorted((one, other) => other.firstAt - one.firstAt)
    .map(describeLead)
    .filter(({ customerName, firstTouchChannelName, leadFields }) =>
      [customerName, firstTouchChannelName, ...Object.values(leadFields)]
        .join('\n')
        .toLowerCase()
        .includes(wanted),
    )
  return { rows: found.slice((page - 1) * pageSize, page * pageSize), total: found.length }
}
