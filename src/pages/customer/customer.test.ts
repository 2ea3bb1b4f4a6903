import { describe, expect, it } from 'vitest'
import { readIntent } from './intent/intent'
import { layOutRadar } from './intent/radar'
import { isEmail, readBaseInfo } from './profile/fields'
import { describeRecord, isWantedDeal, readRecord } from './records/records'

it('tells a score of 0 from none', () => {
  const dimensions = [{ code: 'NEED_CLARITY', score: 0 }, { code: 'CLOSING_INTENT', score: null }, null]
  expect(readIntent({ intent: { overallScore: 0, dimensions } })).toEqual({
    overall: 0,
    scores: new Map([['NEED_CLARITY', 0]]),
  })
  expect(readIntent({ intent: null })).toEqual({ overall: undefined, scores: new Map() })
})

it('reads what was typed about a customer, also where that is nothing, but no broken answer', () => {
  const known = { city: 'Ipoh', phoneCountry: '+60', phoneNumber: 'x' }
  expect(readBaseInfo({ baseInfo: { phoneNumber: '' } }, known)).toMatchObject({
    city: 'Ipoh',
    phoneCountry: '60',
    phoneNumber: '',
  })
  expect(readBaseInfo({ baseInfo: null }, known)).toMatchObject({ city: 'Ipoh', email: '' })
  for (const broken of [[], { baseInfo: 'x' }])
    expect(() => readBaseInfo(broken)).toThrow('mobile.emptyResponse')
})

it('draws the radar smaller where the words need the room', () => {
  expect([320, 250].map((width) => layOutRadar(width, 222).radius)).toEqual([72, 58.75])
})

it.each([
  ['', true],
  ['hana@mail.example', true],
  ['hana@mail', false],
  ['hana@.mail.example', false],
  ['hana@mail.', false],
  ['ha na@mail.example', false],
])('takes "%s" for an e-mail address: %s', (text, isRight) => {
  expect(isEmail(text)).toBe(isRight)
})

describe('a deal', () => {
  const deal = { orderNo: 'KL-7', productName: 'Roman blind', amount: 0, currency: 'SGD' }
  const createdAt = new Date(2026, 11, 3, 0, 30).toISOString()

  it('shows an amount of 0, and none where there is none', () => {
    expect(describeRecord(readRecord(deal))).toMatchObject({ title: 'KL-7', text: 'Roman blind' })
    expect(readRecord(deal).amount).toBe('SGD 0.00')
    expect(readRecord({ orderNo: 'KL-7' })).toMatchObject({ text: '—', amount: '' })
  })

  it.each([
    ['ROMAN', '', true],
    ['kl-7', '2026-12-03', true],
    ['', '2026-12-02', false],
    ['silk', '', false],
  ])('is found by "%s" and the day "%s": %s', (words, date, isFound) => {
    for (const time of [createdAt, Date.parse(createdAt)])
      expect(isWantedDeal(readRecord({ ...deal, createdAt: time }), words, date)).toBe(isFound)
  })

  it('without a date is on no day', () => {
    const undated = readRecord(deal)
    expect(['', '2026-12-03'].map((day) => isWantedDeal(undated, '', day))).toEqual([true, false])
  })
})
