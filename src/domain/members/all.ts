import { userApi } from '@/api/user'
import { toListPage } from '@/core/answers'
import { type Member, readMember } from './record'

const pageSize = 100

/** The tenant's whole staff, each of them once. */
export async function loadAllMembers(): Promise<Member[]> {
  const members = new Map<number, Member>()
  for (let page = 1; ; page++) {
    const { list, total } = toListPage(await userApi.getUserList({ page, pageSize }))
    for (const member of list.map(readMember)) members.set(member.id, member)
    if (page * pageSize >= total) return [...members.values()]
    if (!list.length) throw new Error('mobile.emptyResponse')
  }
}
