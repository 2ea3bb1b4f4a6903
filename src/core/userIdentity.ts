import { userApi } from '@/api/user'
import { commonText } from '@/i18n/firstTexts'
import { recordOf } from './records'
import { saveSession, sessionStore } from './session'
import { isCompleteUser, normalizeSessionUser } from './sessionUser'

let pending: { scope: string; done: Promise<void> } | undefined

/** Makes sure that the session contains the user's tenant. If it is missing, loads the user's data from the server. */
export async function ensureUserIdentity(): Promise<void> {
  const user = normalizeSessionUser(sessionStore.user)
  if (!sessionStore.token || !user?.ID) throw new Error(commonText('sessionExpired'))
  if (isCompleteUser(user)) {
    sessionStore.user = user
    return
  }
  const scope = completionScope()
  if (pending?.scope !== scope) {
    const done = completeIdentity(user.ID, scope).finally(() => {
      if (pending?.done === done) pending = undefined
    })
    pending = { scope, done }
  }
  await pending.done
}

function completionScope(): string {
  const { authRevision, apiBase, productCode, user } = sessionStore
  return JSON.stringify([authRevision, apiBase, productCode, normalizeSessionUser(user)?.ID])
}

async function completeIdentity(id: string, scope: string): Promise<void> {
  const answer = await userApi.getInfo({ ID: id })
  if (completionScope() !== scope) throw new Error(commonText('cancelled'))
  const reply = recordOf(answer)
  const manager = normalizeSessionUser(reply.manager, reply)
  if (!isCompleteUser(manager) || manager?.ID !== id) throw new Error(commonText('emptyResponse'))
  const given = recordOf(reply.manager)
  // The answer may lack what the sign-in has told, such as whether the user is an admin.
  const known = { ...sessionStore.user?.manager, ...given }
  sessionStore.user = normalizeSessionUser({ ...sessionStore.user, ...given, manager: known }, reply)
  saveSession()
}
