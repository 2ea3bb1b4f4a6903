import { toPhoneTime } from './serverClock'
import { readSavedSession, saveSession, sessionStore, toExpiryMs } from './session'

/**
 * Takes over the new token from the headers of a response. `sent` is the token of the request. If the session has
 * changed since the request, in this tab or another one, the new token is ignored: it would bring back the old session.
 */
export function renewToken(headers: Headers, sent: string): void {
  const token = headers.get('new-token')
  if (!token || !sent || sessionStore.token !== sent || readSavedSession()?.token !== sent) return
  sessionStore.token = token
  sessionStore.expiresAt = toPhoneTime(toExpiryMs(headers.get('new-expires-at'))) || sessionStore.expiresAt
  saveSession()
}
