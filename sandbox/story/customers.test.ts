import { afterAll, expect, test, vi } from 'vitest'

afterAll(() => void vi.useRealTimers())

test.each(['00:05', '05:50', '12:00', '23:55'])(
  'at %s, the scenarios are the newest chats',
  async (clock) => {
    vi.useFakeTimers({ now: new Date(`2027-01-01T${clock}+08:00`) })
    vi.resetModules()
    const { allCustomers } = await import('./customers.ts')
    const { scenarios } = await import('./scenarios.ts')
    const ids = scenarios.map(({ id }) => id)
    expect(allCustomers().customers.slice(0, ids.length)).toMatchObject(ids.map((id) => ({ id })))
  },
)
