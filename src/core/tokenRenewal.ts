import { readSavedSession, saveSession, sessionStore, toExpiryMs } from './session'

function readRenewedToken(headers: Headers): { token: string; expiresAt: number } {
  return {
    token: headers.get('new-token') ?? '',
    expiresAt: toExpiryMs(headers.get('new-expires-at')),
  }
}

/**
 * Takes over the token that a reply renews, unless the session has changed since the request was sent with `sent`, here or
 * in another tab: that would come back with it.
 */
export function renewToken(headers: Headers, sent: string): void {
  const { token, expiresAt } = readRenewedToken(headers)
  if (!token || !sent || sessionStore.token !== sent || readSavedSession()?.token !== sent) return
  sessionStore.token = token
  if (expiresAt) sessionStore.expiresAt = expiresAt
  saveSession()
}
