import { profileOf } from '../data/profile.ts'
import type { Route } from '../router.ts'
import { digits, optional, text } from '../shapes.ts'
import { firstMembers } from '../story/members.ts'

export const userRoutes: readonly Route[] = [
  { method: 'GET', path: '/api/user/profile', answer: ({ account }) => profileOf(account) },
  {
    method: 'GET',
    path: '/api/user/userList',
    query: { page: digits, pageSize: digits, name: optional(text), role: optional(text) },
    answer: ({ query: { page, pageSize, name = '' } }) => {
      const found = firstMembers.filter((member) => member.name.toLowerCase().includes(name.toLowerCase()))
      const [number, size] = [Number(page), Number(pageSize)]
      return {
        list: found
          .slice((number - 1) * size, number * size)
          .map(({ id, ...member }) => ({ ID: id, ...member })),
        total: found.length,
      }
    },
  },
]
