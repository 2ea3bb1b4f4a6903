/** What the showrooms sell. */
export interface Product {
  ID: number
  name: string
  /** The code on the price tag, which is unique. */
  code: string
  type: 1 | 2 | 3 | 4
  currency: string
  /** In hundredths of the currency's unit. */
  price: number
  paymentSupport: string
  enable: 1 | 2
  extraDescription: string
  createdAt: string
  updatedAt?: string
}

type Offer = [code: string, name: string, price: number, currency?: string]

const offers: Offer[] = [
  ['lamp-1', 'Reading lamp, linen shade', 11_900],
  ['roman-cotton', 'Roman blind, cotton', 18_900],
  ['roman-linen', 'Roman blind, linen', 24_950],
  ['blackout-3', 'Blackout curtain, triple weave', 32_000],
  ['track-4', 'Ceiling track, 4 m', 8_600],
  ['track-motor', 'Motorised track, 3.2 m', 46_500],
  ['sheer-1', 'Sheer curtain', 9_800],
  ['sheer-wave', 'Sheer curtain, wave heading', 12_400],
  ['roller-kids', 'Cordless roller blind for children', 14_250],
  ['zhe-guang', '遮光窗帘，三层织', 128_000, 'CNY'],
  ['dian-dong', '电动轨道，3.2 米', 219_900, 'CNY'],
  ['sha-lian', '纱帘', 36_000, 'CNY'],
  ['er-tong', '儿童房无绳卷帘', 58_000, 'CNY'],
  ['cushion-s', 'Cushion cover, 45 cm', 3_500],
  ['cushion-l', 'Cushion cover, 60 cm', 4_900],
  ['bed-linen', 'Bed linen, washed cotton', 15_900],
  ['throw', 'Wool throw', 13_900],
  ['wallpaper-reed', 'Wallpaper “Reed”, roll', 8_850],
  ['samples', 'Five fabric samples', 0],
  ['measure', 'Measuring at home', 6_000],
  ['install', 'Installation, per window', 4_500],
  ['care-year', 'Care plan, one year', 24_000],
  ['hotel-kit', 'Hotel room set', 89_000, 'HKD'],
  ['outdoor', 'Outdoor roller blind', 27_900],
]

const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()

export const createProducts = (): Product[] =>
  offers.map(([code, name, price, currency = 'SGD'], index) => ({
    ID: 700 + index,
    name,
    code,
    type: /^(measure|install)$/.test(code) ? 3 : code === 'care-year' ? 2 : 1,
    currency,
    price,
    // The app doesn't offer the payment method "terminal", but must keep it when it saves the product.
    paymentSupport: index % 3 ? 'stripe,alipay' : 'stripe,terminal',
    enable: index % 7 === 6 ? 2 : 1,
    extraDescription: '',
    createdAt: daysAgo(index * 11 + 3),
    updatedAt: daysAgo(index * 4 + 1),
  }))
