import { profileOf } from '../data/profile.ts'
import type { Route } from '../router.ts'

export const userRoutes: readonly Route[] = [
  { method: 'GET', path: '/api/user/profile', answer: ({ account }) => profileOf(account) },
]
