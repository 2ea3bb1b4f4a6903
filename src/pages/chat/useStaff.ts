import { computed } from 'vue'
import { userApi } from '@/api/user'
import { firstGiven, isRecord, readId, recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import type { StaffMember } from './rules/sender'

/** The signed-in user, with the name and photo shown beside their messages. */
export function useStaff() {
  const profile = useLoad(async (): Promise<UnknownRecord> => {
    const answer = await userApi.getProfile()
    const reply = recordOf(answer)
    return [reply.manager, reply.user].find(isRecord) ?? reply
  })
  // Until the profile has arrived, the name from the session is shown.
  void profile.load()

  return computed((): StaffMember => {
    const { user } = sessionStore
    const manager = user?.manager ?? {}
    const id = readId(user?.ID)
    const answer = profile.answer ?? {}
    const own = id && readId(firstGiven(answer.ID, answer.id)) === id ? answer : {}
    return {
      id,
      name: trimmedText(own.name, manager.name, manager.nickName, user?.name),
      avatar: trimmedText(own.avatar, own.avatarUrl, manager.avatar, manager.avatarUrl, user?.avatar),
    }
  })
}
