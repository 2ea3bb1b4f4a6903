import { createQuotas } from '../data/quota.ts'
import type { Route } from '../router.ts'

export const billingRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: '/api/billing/quota-summary',
    answer: ({ world }) => ({ resources: world.data(createQuotas) }),
  },
]
