import { expect, test, vi } from 'vitest'
import { billingApi } from '@/api/billing'
import { sessionStore } from '@/core/session'
import { normalizeSessionUser } from '@/core/sessionUser'
import { holdStorage, stored } from '@/platform/testing'
import { hasArrived } from './arrival'
import { isSameOffer, quantityText, readResourcePacks } from './catalogue'
import { resolveCheckoutUrl } from './checkoutAddress'
import { canSwitchPayment, expandPaymentMethods } from './methods'
import { readCheckoutReply, readPaymentOptions } from './order'
import { findOrderNumber } from './reply'
import { createPackOrder } from './requests'
import { forgetOrder, readSavedOrder, saveOrder } from './savedOrder'

const type = 'USER_COUNT'
const item = {
  id: '7',
  name: 'Team',
  resourceType: type,
  price: '245.00',
  currency: 'SGD',
  value: '5',
  purchaseTarget: { orderItemType: 'STANDALONE_ENTITLEMENT', resourceType: type, targetId: '70' },
  paymentRouting: { preferredPaymentMethod: 'kpay', aggregationPaymentMethods: [] },
}
const catalogue = (...items: unknown[]) => ({
  code: 0,
  data: { product: { standaloneSaleableItems: items } },
})
const unavailable = 'mobile.purchase.invalidResponse'

test('a catalogue gives the packs of one resource, whatever is wrong with the others', () => {
  const foreign = { resourceType: 'STORAGE', price: 3 }
  expect(readResourcePacks(catalogue(foreign, item), type)).toMatchObject([{ id: '7', methods: ['kpay'] }])
  expect(readResourcePacks(catalogue(foreign), type)).toEqual([])
})

test.each([
  ['a price that is a number', [{ ...item, price: 245 }]],
  ['a pack of nothing', [{ ...item, value: '0.00' }]],
  ['a strange currency', [{ ...item, currency: 'S$' }]],
  ['no routing, said aloud', [{ ...item, paymentRouting: null }]],
  ['another target', [{ ...item, purchaseTarget: { ...item.purchaseTarget, resourceType: 'STORAGE' } }]],
  ['a pack twice', [item, item]],
  ['an item of no resource', [item, { name: 'Team' }]],
])('a catalogue with %s is good for nothing', (_, items) => {
  expect(() => readResourcePacks(catalogue(...items), type)).toThrow(unavailable)
})

test('an offer changes with its price and not with its name, and one account is no accounts', () => {
  const [pack] = readResourcePacks(catalogue(item), type)
  expect(isSameOffer(pack!, { ...pack!, name: 'Crew' })).toBe(true)
  expect(isSameOffer(pack!, { ...pack!, price: '245' })).toBe(false)
  expect(quantityText({ ...pack!, value: '1.00' }, type)).toBe('Adds 1.00 account')
  expect(quantityText(pack!, 'DOUYIN_ACCOUNT_COUNT')).toBe('Adds 5 seats')
})

test.each([
  [{ billingOrderNo: 'KW1', url: 'https://pay.example/1' }, 'https://pay.example/1'],
  [{ code: '200', data: { billingOrderNo: 'KW1', url: '/pay/1' } }, '/pay/1'],
  [{ code: 7, data: { billingOrderNo: 'KW1', url: '/pay/1' } }, undefined],
  [{ billingOrderNo: 'KW1', url: 'javascript:alert(1)' }, undefined],
  [{ billingOrderNo: 'KW1', url: '/pay 1' }, undefined],
  [{ billingOrderNo: 'KW2', url: '/pay/2' }, undefined],
])('the checkout in %o is %s, and the order is found either way', (reply, address) => {
  if (address) expect(readCheckoutReply(reply, 'KW1')).toEqual({ orderNo: 'KW1', address })
  else expect(() => readCheckoutReply(reply, 'KW1')).toThrow(unavailable)
  expect(findOrderNumber(reply)).toMatch(/^KW/)
})

test('an order is found in what came with a failure', () => {
  const failure = Object.assign(new Error(), { data: { code: 7, data: { billingOrderNo: 'KW1' } } })
  expect(findOrderNumber(failure)).toBe('KW1')
  expect(findOrderNumber({ billingOrderNo: 'KW 1' })).toBeUndefined()
  expect(findOrderNumber(new Error())).toBeUndefined()
})

test('an order is known by its number alone, and the server compares the price that was seen', async () => {
  const [pack] = readResourcePacks(catalogue(item), type)
  const create = vi.spyOn(billingApi, 'createOrder')
  create.mockResolvedValueOnce({ billingOrderNo: 'KW1', url: 'javascript:alert(1)' })
  expect(await createPackOrder(type, pack!)).toEqual({ orderNo: 'KW1', address: '' })

  const changed = 'mobile.purchase.catalogChanged'
  create.mockRejectedValueOnce(new Error(changed))
  await expect(createPackOrder('DOUYIN_ACCOUNT_COUNT', pack!)).rejects.toThrow(changed)
  expect(create.mock.lastCall?.[0]).toMatchObject({ expectedPrice: '245.00', expectedCurrency: 'SGD' })
})

const options = {
  billingOrderNo: 'KW1',
  orderStatus: 'FAILED',
  canSwitch: true,
  availablePaymentMethods: ['kpay'],
}

test.each([
  [{}, true],
  [{ orderStatus: 'PENDING' }, false],
  [{ availablePaymentMethods: [] }, false],
  [{ orderStatus: 'PENDING', switchMode: 'user_initiated' }, true],
  [{ orderStatus: 'CREATED', switchMode: 'USER_INITIATED' }, false],
  [{ switchMode: 'LATER' }, false],
  [{ canSwitch: undefined }, false],
])('with %o the payment method can be changed: %s', (change, isAllowed) => {
  expect(canSwitchPayment(readPaymentOptions({ ...options, ...change }, 'KW1'))).toBe(isAllowed)
})

test.each([{ billingOrderNo: 'KW2' }, { orderStatus: 'PAID' }, { canSwitch: 'true' }])(
  'nothing is told of an order from an answer with %o',
  (change) => {
    expect(() => readPaymentOptions({ ...options, ...change }, 'KW1')).toThrow(unavailable)
  },
)

test('the families of payment methods are opened once each', () => {
  const labels = expandPaymentMethods([' KPay', 'cash', 'stripe', 'kpay']).map(({ label }) => label)
  expect(labels.slice(0, 7)).toEqual([
    'KPay',
    'UnionPay',
    'FPS',
    'Credit card',
    'Alipay',
    'WeChat Pay',
    'Stripe',
  ])
  expect(labels).toHaveLength(11)
})

const base = 'https://api.qorvik.example/v1'

test.each([
  ['/pay/1', 'https://api.qorvik.example/pay/1'],
  ['HTTPS://pay.example/1', 'https://pay.example/1'],
  ['http://pay.example/1', undefined],
  ['//pay.example/1', undefined],
  ['/\\pay.example/1', undefined],
  ['https://mia@pay.example/1', undefined],
  ['https://pay.example/\t1', undefined],
  ['pay/1', undefined],
])('a checkout at %s opens %s', (address, url) => {
  if (url) expect(resolveCheckoutUrl(address, base)).toBe(url)
  else expect(() => resolveCheckoutUrl(address, base)).toThrow('mobile.purchase.invalidPaymentUrl')
})

test('a path opens nothing on a server without https, nor does an endless address', () => {
  expect(() => resolveCheckoutUrl('/pay/1', 'http://localhost:5173')).toThrow()
  const address = 'https://pay.example/'.padEnd(16_384, 'x')
  expect(resolveCheckoutUrl(address, base)).toBe(address)
  expect(() => resolveCheckoutUrl(`${address}x`, base)).toThrow()
})

const books = {
  quotas: { resources: [{ resourceType: type, quota: '35' }] },
  snapshot: {
    orderNo: 'KW1',
    provisionedAt: '2026-05-09 14:22',
    snapshots: [{}, { resources: [{ resourceType: type }] }],
  },
  bills: { list: [{ orderNo: 'KW1' }] },
}

test('resources are there once all the books say so', () => {
  expect(hasArrived('KW1', type, books)).toBe(true)
  const { quotas, snapshot } = books
  for (const change of [
    { bills: { list: null } },
    { quotas: { resources: [...quotas.resources, ...quotas.resources] } },
    { quotas: { resources: [{ resourceType: type, quota: 0 }] } },
    { snapshot: { ...snapshot, orderNo: 'KW2' } },
    { snapshot: { ...snapshot, provisionedAt: '' } },
    { snapshot: { ...snapshot, snapshots: [] } },
  ])
    expect(hasArrived('KW1', type, { ...books, ...change })).toBe(false)
})

test('a saved order belongs to its user at one tenant, and a broken one is no missing one', () => {
  holdStorage()
  const signIn = (ID: number, tenantId: number) =>
    (sessionStore.user = normalizeSessionUser({ manager: { ID }, tenantId }))
  signIn(7, 318)
  saveOrder(type, 'KW1')
  sessionStore.authRevision++
  expect(readSavedOrder(type)).toBe('KW1')
  expect(readSavedOrder('DOUYIN_ACCOUNT_COUNT')).toBeUndefined()
  signIn(8, 318)
  expect(readSavedOrder(type)).toBeUndefined()
  signIn(7, 319)
  expect(readSavedOrder(type)).toBeUndefined()

  signIn(7, 318)
  stored.set([...stored.keys()].join(), '{"orderNo":')
  expect(() => readSavedOrder(type)).toThrow('mobile.purchase.savedOrderFailed')
  forgetOrder(type)
  expect(readSavedOrder(type)).toBeUndefined()
})
