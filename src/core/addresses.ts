/** Which server addresses the app talks to. A wrong one would hand the session token to a stranger. */

const host = String.raw`([a-z\d.-]+|\[[a-f\d:]+\])`
// No backslash either: browsers read it as a slash, which turns a path into another host.
const path = String.raw`(/[^\s?#\\]*)?`
const secureHttp = new RegExp(String.raw`^https://${host}(:\d{1,5})?${path}$`, 'i')
const localHttp = new RegExp(String.raw`^http://(localhost|127\.0\.0\.1)(:\d+)?${path}$`)
const secureSocket = new RegExp(String.raw`^wss://${host}(:\d{1,5})?${path}$`, 'i')
const localSocket = new RegExp(String.raw`^ws://(localhost|127\.0\.0\.1)(:\d{1,5})?${path}$`)
const relativePath = /^\/(?!\/)[^\s?#\\]*$/

/** The address without trailing slashes. An empty or relative one stands for the origin that serves the app. */
export function normalizeHttpBase(address: unknown, relativeAllowed: boolean): string {
  const base = String(address ?? '')
    .trim()
    .replace(/\/+$/, '')
  if (relativeAllowed && (base === '' || relativePath.test(base) || localHttp.test(base))) return base
  if (secureHttp.test(base)) return base
  throw new Error('mobile.serverRequired')
}

/** The realtime address to open, or an empty text when none is allowed. */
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
 * Whether an address from outside may be opened, shown or handed on: https, and plain http to this machine only for an
 * app that is itself served from there, as its `origin` tells.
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
