import { productApi } from '@/api/products'
import { recordId, toListPage } from '@/core/answers'
import { firstText, type UnknownRecord } from '@/core/records'
import { rowCreatedTime } from '@/domain/calendar/dateTime'
import { formatMoney } from '@/i18n/numbers'
import type { ResourceField } from '../fields'
import {
  factsOf,
  nameField,
  recordIn,
  type ResourceKind,
  type ResourceRecord,
  typedText,
  withStored,
} from './kind'
import { recordText } from './texts'

const pageSize = 20

const currencies = ['CNY', 'HKD', 'USD', 'EUR'].map((code) => ({ value: code, label: code }))
const methods = [
  { value: 'stripe', label: 'Stripe' },
  { value: 'alipay', label: 'mobile.resourceAlipay' },
]
const states = [
  { value: 1, label: 'mobile.resourceListed' },
  { value: 2, label: 'mobile.resourceUnlisted' },
]

const typeField: ResourceField = {
  key: 'type',
  label: 'mobile.type',
  kind: 'select',
  options: [
    { value: 1, label: 'mobile.resourcePhysical' },
    { value: 2, label: 'mobile.resourceSubscription' },
    { value: 3, label: 'mobile.resourceManualService' },
    { value: 4, label: 'mobile.resourceSingleService' },
  ],
}

/** Replaces a comma by a point: in many countries, the phone's number keyboard has only a comma. */
const typedPrice = (price: unknown) => typedText(price).replace(',', '.')

/** The server stores prices in hundredths, such as cents. */
const toHundredths = (price: unknown): number => Math.round(Number(typedPrice(price)) * 100)
const fromHundredths = (price: unknown): string => String((Number(price) || 0) / 100)

const isPrice = (price: string) =>
  /^\d+(\.\d{1,2})?$/.test(typedPrice(price)) && Number.isSafeInteger(toHundredths(price))

const readProduct = (record: UnknownRecord): ResourceRecord => ({
  id: String(recordId(record)),
  name: firstText(record.name),
  note: formatMoney(firstText(record.currency), fromHundredths(record.price)),
  status: recordText(Number(record.enable) === 2 ? 'resourceUnlisted' : 'resourceListed'),
  createdAt: rowCreatedTime(record),
  form: {
    name: firstText(record.name),
    code: firstText(record.code),
    currency: firstText(record.currency, 'USD'),
    price: fromHundredths(record.price),
    paymentMethods: firstText(record.paymentSupport, 'stripe').split(',').filter(Boolean),
    extraDescription: firstText(record.extraDescription),
    enable: Number(record.enable) === 2 ? 2 : 1,
  },
  facts: factsOf(record),
  mayEdit: true,
  mayDelete: true,
})

const toProduct = (form: UnknownRecord) => ({
  name: typedText(form.name),
  currency: form.currency,
  price: toHundredths(form.price),
  paymentSupport: (form.paymentMethods as string[]).join(','),
  enable: form.enable,
  extraDescription: typedText(form.extraDescription),
})

/** The products that the business sells. */
export const products: ResourceKind = {
  title: 'mobile.products',
  icon: 'bag',
  menu: '',
  consolePath: '/product/list',
  list: async ({ page, query }) => {
    const { list, total } = toListPage(await productApi.getProductList({ page, pageSize, name: query }))
    return { list: list.map(readProduct), total }
  },
  read: async (id) => readProduct(recordIn(await productApi.getProduct(id), 'product')),
  fields: (record) => [
    nameField,
    record
      ? { key: 'code', label: 'mobile.resourceCode', readonly: true }
      : {
          key: 'code',
          label: 'mobile.resourceCode',
          required: true,
          max: 64,
          check: (code) => (/^[\w-]+$/.test(code) ? '' : 'mobile.resourceCodeInvalid'),
        },
    ...(record ? [] : [typeField]),
    {
      key: 'currency',
      label: 'mobile.resourceCurrency',
      kind: 'select',
      options: withStored(currencies, [String(record?.form.currency ?? '')]),
    },
    {
      key: 'price',
      label: 'mobile.resourcePrice',
      kind: 'number',
      required: true,
      check: (price) => (isPrice(price) ? '' : 'mobile.resourceNumberInvalid'),
    },
    {
      key: 'paymentMethods',
      label: 'mobile.resourcePayments',
      kind: 'multi',
      required: true,
      options: withStored(methods, (record?.form.paymentMethods ?? []) as string[]),
    },
    { key: 'extraDescription', label: 'mobile.description', kind: 'textarea', max: 10_000 },
    { key: 'enable', label: 'mobile.status', kind: 'select', options: states },
  ],
  blank: { type: 4, currency: 'USD', paymentMethods: ['stripe'], enable: 1 },
  create: (form) =>
    productApi.createProduct({ ...toProduct(form), code: typedText(form.code), type: form.type }),
  findLike: async ({ name, price }) => {
    const { list } = toListPage(await productApi.getProductList({ page: 1, pageSize, name: typedText(name) }))
    return list.map(readProduct).map(({ id, form }) => {
      // The user may have typed "20.50", which is read back as "20.5". Keep the typed text if the price is the same.
      const isSamePrice = toHundredths(price) === toHundredths(form.price)
      return { ...form, id, ...(isSamePrice && { price }) }
    })
  },
  update: (id, form) => productApi.updateProduct({ ...toProduct(form), id: Number(id) }),
  remove: ({ id }) => productApi.deleteProduct(Number(id)),
}
