import { afterEach, expect, it, vi } from 'vitest'
import { type CustomerFilter, noFilter, toCustomerQuery, toGroupQuery } from './query'

afterEach(() => vi.unstubAllEnvs())

const sent = (filter: Partial<CustomerFilter>) =>
  JSON.parse(JSON.stringify(toCustomerQuery({ ...noFilter, ...filter }, 1, ''))) as object

it.each<[Partial<CustomerFilter>, object]>([
  [{}, {}],
  [{ lead: 'no' }, { hasLead: false }],
  [
    { channel: 'line', source: 'import' },
    { channels: ['line'], sourceType: 'import' },
  ],
  [
    { tag: { id: 51, name: 'VIP' }, agent: { id: 4021, name: 'Mia' } },
    { labelIds: [51], sales: 4021 },
  ],
])('asks for %o', (filter, query) => {
  expect(sent(filter)).toEqual({ page: 1, pageSize: 20, keyword: '', ...query })
})

it('ends with the last day, also when the clocks change in it', () => {
  vi.stubEnv('TZ', 'Europe/Berlin')
  const { startTime, endTime } = toCustomerQuery(
    { ...noFilter, start: '2024-03-31', end: '2024-03-31' },
    1,
    '',
  )
  expect(startTime).toBe(Date.parse('2024-03-31T00:00:00+01:00') / 1000)
  expect(endTime).toBe(Date.parse('2024-04-01T00:00:00+02:00') / 1000)
  expect(toGroupQuery({ ...noFilter, end: '2024-03-31' }, 1, '')).toMatchObject({ createdEndTime: endTime })
})
