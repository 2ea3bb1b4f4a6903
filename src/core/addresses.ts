/** Checks which server addresses the app may use. A wrong address would send the session token to a foreign server. */

const host = String.raw`([a-z\d.-]+|\[[a-f\d:]+\])`
// No backslashes: browsers read them as slashes, so a path could name another host.
const path = String.raw`(/[^\s?#\\]*)?`
const secureHttp = new RegExp(String.raw`^https://${host}(:\d{1,5})?${path}$`, 'i')
const localHttp = new RegExp(String.raw`^http://(localhost|127\.0\.0\.1)(:\d+)?${path}$`)
const secureSocket = new RegExp(String.raw`^wss://${host}(:\d{1,5})?${path}$`, 'i')
const localSocket = new RegExp(String.raw`^ws://(localhost|127\.0\.0\.1)(:\d{1,5})?${path}$`)
const relativePath = /^\/(?!\/)[^\s?#\\]*$/

/**
 * Returns the address without trailing slashes. Throws if the app isn't allowed to use this address. An empty or
 * relative address belongs to the origin that serves the app.
 */
export function normalizeHttpBase(address: unknown, relativeAllowed: boolean): string {
  const base = String(address ?? '')
    .trim()
    .replace(/\/+$/, '')
  if (relativeAllowed && (base === '' || relativePath.test(base) || localHttp.test(base))) return base
  if (secureHttp.test(base)) return base
  throw new Error('mobile.serverRequired')
}

/** The address of the realtime socket, by default on the API server. Empty if the app isn't allowed to use it. */
export function resolveSocketUrl(wsBase: unknown, apiBase: string, origin = ''): string {
  let address = String(wsBase ?? '').trim()
  if (!address) {
    const server = apiBase.startsWith('/') ? origin + apiBase : apiBase || origin
    if (!server) return ''
    address = `${server.replace(/\/+$/, '').replace(/^http(s?):/i, 'ws$1:')}/ws/message/connect`
  }
  return secureSocket.test(address) || (origin !== '' && localSocket.test(address)) ? address : ''
}

/**
 * Whether the app may open, show or pass on an address that comes from outside. It must use https. Plain http is
 * allowed only to this machine, and only if the app itself is served from this machine (`origin`).
 */
export function isSafeAddress(address: string, origin = ''): boolean {
  try {
    const url = new URL(address)
    const isLocal = localHttp.test(origin) && localHttp.test(url.origin)
    return (url.protocol === 'https:' || isLocal) && !url.username && !url.password
  } catch {
    return false
  }
}
