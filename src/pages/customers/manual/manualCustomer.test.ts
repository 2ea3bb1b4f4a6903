import { expect, it } from 'vitest'
import { findProblems, noCustomer, readImportedId, toImportFile } from './manualCustomer'

it('writes a file that any name survives', async () => {
  const file = toImportFile({ ...noCustomer, name: ' Li "Lily", Wang ' })
  const bytes = new Uint8Array(await file.arrayBuffer())
  expect([...bytes.slice(0, 3)]).toEqual([0xef, 0xbb, 0xbf])
  expect(new TextDecoder().decode(bytes)).toBe('customerName,phone,email\r\n"Li ""Lily"", Wang","",""\r\n')
})

it.each([
  ['+1 (415) 555-1234', '+1 415 555-1234'],
  ['(021) 6123 4567', '021 6123 4567'],
  // The app can't know whether this zero must be dialled, so the user has to correct the number.
  ['+44 (0)20 7946 0000', undefined],
])('takes the brackets from around an area code: %s', async (phone, sent) => {
  const customer = { ...noCustomer, name: 'Li', phone }
  expect(findProblems(customer).phone).toBe(sent ? undefined : 'mobile.cvPhoneCharacters')
  if (sent) expect(await toImportFile(customer).text()).toContain(`"${sent}"`)
})

it.each([
  [{ name: '😀'.repeat(50), note: '😀'.repeat(50), phone: '+65 8000-0142', email: 'a@b.co' }, []],
  [{ name: '😀'.repeat(51), note: 'x'.repeat(51) }, ['name', 'note']],
  [{ name: ' ', phone: '12345', email: 'a@b' }, ['name', 'phone', 'email']],
  [{ name: 'Li', phone: '8000 014a', email: 'a b@c.d' }, ['phone', 'email']],
])('checks what was typed: %o', (typed, wrong) => {
  expect(Object.keys(findProblems({ ...noCustomer, ...typed }))).toEqual(wrong)
})

const item = { success: true, customerId: '7' }
it('believes in a customer only when the answer leaves no doubt', () => {
  expect(readImportedId({ successCount: 1, items: [item] })).toBe(7)
  for (const doubt of [
    undefined,
    { successCount: '1', items: [item] },
    { successCount: 1, failedCount: 1, items: [item] },
    { successCount: 1, items: [item, item] },
    { successCount: 1, items: [{ customerId: 7 }] },
    { successCount: 1, items: [{ success: true, customerId: 0 }] },
  ])
    expect(() => readImportedId(doubt)).toThrow('mobile.requestFailed')
})
