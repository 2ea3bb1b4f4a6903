import { isRecord, recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { readStored, readStoredStrictly, removeStored, writeStoredStrictly } from '@/platform/storage'
import type { ResourceType } from './catalogue'
import { checkOrderNumber, demand } from './reply'
import { PurchaseError, sayInstead } from './texts'

/**
 * The storage key for the newest order of a resource. The order is stored until the buyer wants another one, so that it
 * is found again after the app was closed. The key names the user and the tenant, not the session: signing in again
 * keeps the order.
 */
function savedOrderKey(type: ResourceType): string {
  const { user, apiBase, productCode } = sessionStore
  const tenant = user?.tenantId || ''
  const current = user?.currentTenantId || tenant
  const id = user?.ID ?? ''
  if (![current, id].every((part) => /^[1-9]\d*$/.test(String(part))))
    throw new PurchaseError('identityChanged')
  const identity = JSON.stringify([apiBase, String(tenant), String(current), String(id), productCode])
  return `vizozedar:resource-purchase:${encodeURIComponent(identity)}:${type}`
}

/** Stored instead of the order number while the order is being created. */
const expected = ''

/**
 * The number of the stored order; undefined if there is none. Fails if an unknown order may exist: the stored record
 * can't be read, or the app asked the server for a new order and never received the answer.
 */
export function readSavedOrder(type: ResourceType): string | undefined {
  const key = savedOrderKey(type)
  try {
    const saved = readStoredStrictly(key)
    if (!saved) return undefined
    demand(isRecord(saved) && saved.resourceType === type)
    if (saved.orderNo !== expected) return checkOrderNumber(saved.orderNo)
  } catch (failure) {
    throw new PurchaseError('savedOrderFailed', { cause: failure })
  }
  throw new PurchaseError('createUnknown')
}

function keep(type: ResourceType, orderNo: string, trouble: 'saveOrderFailed' | 'orderNotKept') {
  try {
    writeStoredStrictly(savedOrderKey(type), { orderNo, resourceType: type })
  } catch (failure) {
    throw sayInstead(failure, trouble)
  }
}

/** Fails if the order can't be stored. */
export const saveOrder = (type: ResourceType, orderNo: string): void => keep(type, orderNo, 'saveOrderFailed')

/**
 * Call this before creating an order. If the app is reloaded before the server answers, it must not offer to create the
 * same order again.
 */
export const expectOrder = (type: ResourceType): void => keep(type, expected, 'orderNotKept')

/**
 * Undoes `expectOrder`, so that the buyer can order again. Call this only if the server has certainly created no order,
 * or if the buyer has looked for the order in the list of bills.
 */
export function expectNoOrder(type: ResourceType): void {
  const key = savedOrderKey(type)
  if (recordOf(readStored(key)).orderNo === expected) removeStored(key)
}

export const forgetOrder = (type: ResourceType): void => removeStored(savedOrderKey(type))
