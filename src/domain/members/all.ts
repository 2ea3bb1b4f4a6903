import { userApi } from '@/api/user'
import { readAllPages } from '@/core/allPages'
import { type Member, readMember } from './record'

/** The tenant's whole staff. */
export const loadAllMembers = (): Promise<Member[]> =>
  readAllPages((page) => userApi.getUserList({ page, pageSize: 100 }), readMember, {
    idOf: ({ id }) => id,
    changed: 'mobile.emptyResponse',
  })
