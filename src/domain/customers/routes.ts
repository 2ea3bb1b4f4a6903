import { isId, readId } from '@/core/records'

const listRoute = '/pages/customers/index'
const knownRoute = /^(\/pages\/(?:customers|chat)\/index)(?:\?([^#\r\n]*))?$/

/**
 * Where Back leads from a customer's page that was opened by its address, without a page behind it: to `value` if this
 * is the address of a chat or of the customer list, otherwise to the customer list.
 */
export function sanitizeReturnTo(value: unknown): string {
  if (typeof value !== 'string' || value.length > 65_536) return listRoute
  const route = value.startsWith('/') ? value : decode(value)
  if (route === undefined || route.length > 4096) return listRoute
  const [, path, query = ''] = knownRoute.exec(route) ?? []
  return path === listRoute || (path && namesOneChat(query)) ? route : listRoute
}

function namesOneChat(query: string): boolean {
  const ids = query.split('&').filter((piece) => decode(piece.split('=')[0] ?? '') === 'id')
  const [id = ''] = ids
  return ids.length === 1 && id.startsWith('id=') && readId(id.slice(3)) > 0
}

function decode(text: string): string | undefined {
  try {
    return decodeURIComponent(text)
  } catch {
    return undefined
  }
}

/** Empty if `customerId` isn't valid. `from` is the address of the current page, to which Back should lead. */
export const customerPageUrl = (customerId: unknown, from: string): string =>
  isId(customerId)
    ? `/pages/customer/index?id=${customerId}&returnTo=${encodeURIComponent(sanitizeReturnTo(from))}`
    : ''
