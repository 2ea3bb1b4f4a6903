import { userApi } from '@/api/user'
import { commonText } from '@/i18n/firstTexts'
import { getIdentityScope, shareRun } from './identityScope'
import { recordOf } from './records'
import { saveSession, sessionStore } from './session'
import { isCompleteUser, normalizeSessionUser } from './sessionUser'

/** Makes sure that the session contains the user's tenant. If it is missing, loads the user's data from the server. */
export async function ensureUserIdentity(): Promise<void> {
  const { token, user } = sessionStore
  if (!token || !user?.ID) throw new Error(commonText('sessionExpired'))
  if (!isCompleteUser(user)) await completeIdentity()
}

const completeIdentity = shareRun(async () => {
  const scope = getIdentityScope()
  const id = sessionStore.user!.ID
  const answer = await userApi.getInfo({ ID: id })
  if (getIdentityScope() !== scope) throw new Error(commonText('cancelled'))
  const reply = recordOf(answer)
  const manager = normalizeSessionUser(reply.manager, reply)
  if (!isCompleteUser(manager) || manager?.ID !== id) throw new Error(commonText('emptyResponse'))
  const given = recordOf(reply.manager)
  // The answer may lack what the sign-in has told, such as whether the user is an admin.
  const known = { ...sessionStore.user?.manager, ...given }
  sessionStore.user = normalizeSessionUser({ ...sessionStore.user, ...given, manager: known }, reply)
  saveSession()
})
