import { userApi } from '@/api/user'
import { readAllPages } from '@/core/allPages'
import { type Member, readMember } from './record'

/** The tenant's whole staff. Each member once, even if the server lists and counts some twice. */
export async function loadAllMembers(): Promise<Member[]> {
  const listed = await readAllPages((page) => userApi.getUserList({ page, pageSize: 100 }), readMember, {
    changed: 'mobile.emptyResponse',
  })
  return [...new Map(listed.map((member) => [member.id, member])).values()]
}
