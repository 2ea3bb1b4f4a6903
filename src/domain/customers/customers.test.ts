import { describe, expect, it, test } from 'vitest'
import { serve, holdSession } from '@/core/testing'
import { formatCustomerPhone, isCustomerProfileEvent, toCustomerContactSnapshot } from './contact'
import { addNote, appendCustomerNote, hasBatchFailures } from './notes'
import { customerPageUrl, sanitizeReturnTo } from './routes'

describe('the contact of the chat', () => {
  it('is read for the right customer only', () => {
    const info = { customerId: '12', email: ' a@b.c ', phoneCountry: '+852', phoneNumber: '2345' }
    const contact = toCustomerContactSnapshot(12, { baseInfo: info, customerId: 12, profileVersion: 3 })
    expect(contact).toEqual({
      customerId: 12,
      profileVersion: 3,
      email: 'a@b.c',
      phoneCountry: '852',
      phoneNumber: '2345',
    })
    expect(formatCustomerPhone(contact)).toBe('+852 2345')
    expect(toCustomerContactSnapshot(12, { baseInfo: null })).toMatchObject({ profileVersion: 0, email: '' })
  })

  it.each([
    { baseInfo: { customerId: 13 } },
    { baseInfo: null, customerId: 13 },
    { baseInfo: { phoneNumber: 2345 } },
    { baseInfo: null, profileVersion: -1 },
    { email: 'a@b.c' },
    null,
  ])('is refused in %j', (data) => {
    expect(() => toCustomerContactSnapshot(12, data)).toThrow('mobile.emptyResponse')
  })

  it.each([
    [{ phoneNumber: '2345' }, '2345'],
    [{ phoneCountry: '86' }, '--'],
    [undefined, '--'],
  ])('shows the phone of %j as %s', (contact, shown) => {
    expect(formatCustomerPhone(contact)).toBe(shown)
  })

  it.each([
    [{ customerId: 12, profileVersion: 1 }, true],
    [{ customerId: 12, profileVersion: 0 }, false],
    [{ customerId: '12', profileVersion: 1 }, false],
    [{ customerId: 13, profileVersion: 1 }, false],
  ])('takes %j for news of customer 12: %s', (content, isNews) => {
    expect(isCustomerProfileEvent(content, 12)).toBe(isNews)
  })
})

describe('notes', () => {
  it.each([
    [{ failedCount: 0 }, false],
    [{ items: [] }, false],
    [{ items: [{ success: true }, {}] }, false],
    [{ failedCount: 0, failureCount: 2 }, true],
    [{ items: [{ success: false }] }, true],
    [{ successCount: 3 }, true],
    [{}, true],
    [null, true],
  ])('%j counts as a failure: %s', (answer, failed) => {
    expect(hasBatchFailures(answer)).toBe(failed)
  })

  it('are joined to a remark line by line, and never empty', () => {
    expect(appendCustomerNote(' a ', ' b ')).toBe('a\nb')
    expect(appendCustomerNote('', 'b')).toBe('b')
    expect(() => appendCustomerNote('a', ' ')).toThrow('mobile.required')
  })

  test('are added once, also when the answer gets lost', async () => {
    const stored = ['Likes tea']
    holdSession('token')
    const calls = await serve(({ url, body }) => {
      if (url.endsWith('/note/all'))
        return { body: { code: 0, data: { list: stored.map((content) => ({ content })) } } }
      stored.push((JSON.parse(body.toString()) as { remark: string }).remark)
      return stored.length === 2 ? { status: 504, body: {} } : { body: { code: 0, data: { failedCount: 0 } } }
    })
    await addNote(7, ' Calls at noon ')
    await addNote(7, ' Calls at noon ')
    const refuse = (notes: readonly string[]) => {
      throw new Error(`${notes.length} are enough`)
    }
    await addNote(7, 'Likes tea', undefined, refuse)
    await expect(addNote(7, 'Likes coffee', undefined, refuse)).rejects.toThrow('2 are enough')
    expect(stored).toEqual(['Likes tea', 'Calls at noon'])
    expect(calls).toHaveLength(6)
  })
})

describe('the way back from a customer', () => {
  const list = '/pages/customers/index'
  const chat = '/pages/chat/index?id=12'

  it.each([
    [chat, chat],
    [encodeURIComponent(chat), chat],
    ['/pages/chat/index?from=list&id=12', '/pages/chat/index?from=list&id=12'],
    [`${list}?tab=groups`, `${list}?tab=groups`],
    ['/pages/chat/index?id=12&id=13', list],
    ['/pages/chat/index?%69d=12', list],
    ['/pages/chat/index?id=012', list],
    ['/pages/chat/index?id=9007199254740993', list],
    ['/pages/chat/index', list],
    [`${chat}#x`, list],
    ['/pages/customer/index?id=12', list],
    ['https://example.com/pages/chat/index?id=12', list],
    ['%E0%A4%A', list],
    [undefined, list],
  ])('from %s is %s', (asked, route) => {
    expect(sanitizeReturnTo(asked)).toBe(route)
  })

  it('travels with the address, which only a customer has', () => {
    expect(customerPageUrl(12, chat)).toBe(`/pages/customer/index?id=12&returnTo=${encodeURIComponent(chat)}`)
    expect([0, -3, 1.5, '12'].map((id) => customerPageUrl(id, chat))).toEqual(['', '', '', ''])
  })
})
