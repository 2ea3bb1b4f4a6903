import type { Texts } from '../router.ts'

/** A pack, such as five more seats, that the business can buy in addition to its plan. */
const pack = (
  resourceType: string,
  id: number,
  [name, description]: [name: Texts, description: string | Texts],
  value: string,
  price: string,
  preferredPaymentMethod: 'kpay' | 'stripe',
) => ({
  id: String(id),
  name,
  description,
  resourceType,
  value,
  price,
  currency: 'SGD',
  purchaseTarget: { orderItemType: 'STANDALONE_ENTITLEMENT', resourceType, targetId: String(id + 5000) },
  paymentRouting: { preferredPaymentMethod },
})
export type Pack = ReturnType<typeof pack>

const single: Texts = ['单个坐席', '單個坐席', 'Single seat']
const five: Texts = ['五个坐席', '五個坐席', 'Five seats']

/** There is no pack for Douyin: this tests what the app shows if nothing is for sale. */
export const packs: readonly Pack[] = [
  pack('USER_COUNT', 101, [['单个账号', '單個帳號', 'Single'], ''], '1', '52.00', 'stripe'),
  pack(
    'USER_COUNT',
    102,
    [
      ['团队包', '團隊包', 'Team'],
      ['适合一间展厅', '適合一間展廳', 'For one showroom'],
    ],
    '5',
    '245.00',
    'stripe',
  ),
  pack(
    'USER_COUNT',
    103,
    [
      ['工作室包', '工作室包', 'Studio'],
      ['适合两间展厅和线上客服', '適合兩間展廳和線上客服', 'For two showrooms and an online desk'],
    ],
    '10',
    '480.00',
    'stripe',
  ),
  pack(
    'USER_COUNT',
    104,
    [
      ['集团包', '集團包', 'House'],
      [
        '适合集团的所有展厅、工坊和安装师傅，旺季加人也够用',
        '適合集團的所有展廳、工坊和安裝師傅，旺季加人也夠用',
        'For every showroom, workshop and fitter of a group, with room for seasonal staff',
      ],
    ],
    '50',
    '2250.00',
    'stripe',
  ),
  pack('WECHAT_ECO_MAINLAND_SEAT_COUNT', 201, [single, ''], '1', '76.00', 'kpay'),
  pack(
    'WECHAT_ECO_MAINLAND_SEAT_COUNT',
    202,
    [five, ['适合一个客服小组', '適合一個客服小組', 'For one service team']],
    '5',
    '350.00',
    'kpay',
  ),
  pack('WECHAT_ECO_INTL_SEAT_COUNT', 301, [single, ''], '1', '82.00', 'kpay'),
  pack('WECHAT_ECO_INTL_SEAT_COUNT', 302, [five, ''], '5', '380.00', 'kpay'),
  pack('XIAOHONGSHU_ACCOUNT_COUNT', 401, [single, ''], '1', '68.00', 'kpay'),
]

const subjects: Readonly<Record<string, Texts>> = {
  USER_COUNT: ['账号', '帳號', 'Accounts'],
  WECHAT_ECO_MAINLAND_SEAT_COUNT: ['微信（大陆版）', '微信（大陸版）', 'WeChat · Mainland'],
  WECHAT_ECO_INTL_SEAT_COUNT: ['微信（国际版）', '微信（國際版）', 'WeChat · International'],
  XIAOHONGSHU_ACCOUNT_COUNT: ['小红书', '小紅書', 'Xiaohongshu'],
}

/** The name of the pack in orders and bills, such as "Accounts: Studio". */
export function orderNameOf({ resourceType, name }: Pack): Texts {
  const [zhCn, zhTw, en] = subjects[resourceType] ?? (['', '', ''] as const)
  return [`${zhCn}：${name[0]}`, `${zhTw}：${name[1]}`, `${en}: ${name[2]}`]
}
