import { isRecord, recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { readStored, readStoredStrictly, removeStored, writeStoredStrictly } from '@/platform/storage'
import type { ResourceType } from './catalogue'
import { checkOrderNumber, demand } from './reply'
import { PurchaseError, sayInstead } from './texts'

/**
 * The last order of each resource stays on the phone until the buyer wants another one, so that it is found again
 * whatever became of the app meanwhile. It belongs to a user at a tenant, not to a session.
 */
function savedOrderKey(type: ResourceType): string {
  const { user, apiBase, productCode } = sessionStore
  const principal = user?.manager ?? user
  const tenant = user?.tenantId || principal?.tenantId || ''
  const current = user?.currentTenantId || tenant
  const id = user?.ID ?? ''
  if (![current, id].every((part) => /^[1-9]\d*$/.test(String(part))))
    throw new PurchaseError('identityChanged')
  const identity = JSON.stringify([apiBase, String(tenant), String(current), String(id), productCode])
  return `vizozedar:resource-purchase:${encodeURIComponent(identity)}:${type}`
}

/** In place of the number of an order that is being created. */
const expected = ''

/**
 * Undefined when there is none. Fails where nobody knows whether there is one: a broken record is no missing one, and an
 * order of which the app heard no more may have been created.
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

/** Fails unless the order will be found again. */
export const saveOrder = (type: ResourceType, orderNo: string): void => keep(type, orderNo, 'saveOrderFailed')

/** Before an order is asked for: a reload must not offer to make it again. */
export const expectOrder = (type: ResourceType): void => keep(type, expected, 'orderNotKept')

/** Once it is certain that no order came of it, or the buyer has looked. */
export function expectNoOrder(type: ResourceType): void {
  const key = savedOrderKey(type)
  if (recordOf(readStored(key)).orderNo === expected) removeStored(key)
}

export const forgetOrder = (type: ResourceType): void => removeStored(savedOrderKey(type))
