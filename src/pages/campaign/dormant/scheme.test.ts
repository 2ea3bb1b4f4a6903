import { expect, it } from 'vitest'
import { carryMessages, type DormantScheme, isDraftSound, toDraft } from './scheme'

const scheme = (id: number, ...tiers: [id: number, name: string, startDay: number, enabled?: boolean][]) =>
  ({
    id,
    tiers: tiers.map(([tierId, name, startDay, enabled = true]) => ({
      id: tierId,
      name,
      startDay,
      endDay: 0,
      enabled,
    })),
  }) as DormantScheme
const text = (tierId: number, content: string) => ({ tierId, messages: [{ type: 'text', content }] })

it('keeps what was written when a tier is renamed, moved or gets a new number', () => {
  const before = scheme(1, [11, 'Quiet', 30], [12, 'Cooling', 60], [13, 'Lost', 120])
  const after = scheme(1, [21, 'Silent', 30], [22, 'Cooling', 75], [23, 'Gone', 240], [24, 'Off', 365, false])
  const messages = [text(11, 'a'), text(12, 'b'), text(13, 'c')]
  expect(carryMessages(messages, before, after)).toEqual([text(21, 'a'), text(22, 'b'), text(23, '')])
  expect(carryMessages(messages, before, before)).toEqual(messages)
  expect(carryMessages(messages, undefined, scheme(1, [12, 'Any', 5]))).toEqual([text(12, 'b')])
  // The user chooses another scheme, and then returns to the first scheme.
  const other = scheme(2, [31, 'Any', 5])
  expect(carryMessages([text(31, '')], other, before, messages)).toEqual(messages)
})

it('stores only tiers that follow each other', () => {
  const draft = { ...toDraft(), name: 'Showroom' }
  const sound = (...days: string[]) =>
    isDraftSound({ ...draft, tiers: days.map((startDay) => ({ name: 'a', startDay, enabled: false })) })
  expect([sound('30', '60'), sound('1')]).toEqual([true, true])
  expect([sound(), sound('0'), sound('30', '30'), sound('2.5'), sound('30', '20'), sound('')]).not.toContain(
    true,
  )
  expect(isDraftSound(draft)).toBe(false)
})
