import { expect, test } from 'vitest'
import { readBill, readReceipt, readSnapshot, snapshotFacts } from './bill'

const accounts = { resourceType: 'USER_COUNT', purchasedQuota: '10' }

test.each([
  ['as a record', { entitlementSnapshot: { resources: [accounts] } }, [['Accounts', '10']]],
  ['as text', { snapshot: JSON.stringify({ resourceSnapshot: [accounts] }) }, [['Accounts', '10']]],
  ['in parts', { snapshot: { snapshots: [{ resources: [accounts] }, {}] } }, [['Accounts', '10']]],
  ['as broken text', { entitlementSnapshot: '{"resources"' }, undefined],
  ['as a list', { entitlementSnapshot: [accounts] }, undefined],
])('what an order gave comes %s', (_, bill, facts) => {
  const { snapshot } = readBill(bill)
  expect(snapshot && snapshotFacts(snapshot)).toEqual(facts)
})

test('a resource without a name of ours shows its own, and none of it is a quantity', () => {
  const resources = [
    { resourceType: 'TRAINING', resourceName: 'Training', quota: 0 },
    { resourceType: 'STORAGE', value: 5 },
    {},
  ]
  expect(snapshotFacts(readSnapshot({ resources }))).toEqual([
    ['Training', '0'],
    ['STORAGE', '5'],
    ['', ''],
  ])
})

test('lines of a receipt tell their quantity where there is one', () => {
  const lineItems = [{ name: 'Accounts', quantity: 3, amountDisplay: 'SGD 9' }, { name: 'GST' }]
  expect(readReceipt({ lineItems }).lines).toEqual([
    ['Accounts', '× 3 · SGD 9'],
    ['GST', ''],
  ])
})

test.each([
  ['https://files.qorvik.example/a b.pdf', 'https://files.qorvik.example/a%20b.pdf'],
  ['http://files.qorvik.example/a.pdf', ''],
  ['https://mia:secret@files.qorvik.example/a.pdf', ''],
  ['/a.pdf', ''],
  ['javascript:alert(1)', ''],
  [undefined, ''],
])('the document of a receipt at %s is opened at "%s"', (downloadUrl, address) => {
  expect(readReceipt({ downloadUrl }).address).toBe(address)
})
