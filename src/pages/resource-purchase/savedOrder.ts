import { isRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { readStoredStrictly, removeStored, writeStoredStrictly } from '@/platform/storage'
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

/** Undefined when there is none. A broken record is no missing one: its order may have been paid. */
export function readSavedOrder(type: ResourceType): string | undefined {
  const key = savedOrderKey(type)
  try {
    const saved = readStoredStrictly(key)
    if (!saved) return undefined
    demand(isRecord(saved) && saved.resourceType === type)
    return checkOrderNumber(saved.orderNo)
  } catch (failure) {
    throw new PurchaseError('savedOrderFailed', { cause: failure })
  }
}

/** Fails unless the order will be found again. */
export function saveOrder(type: ResourceType, orderNo: string): void {
  try {
    writeStoredStrictly(savedOrderKey(type), { orderNo, resourceType: type })
  } catch (failure) {
    throw sayInstead(failure, 'saveOrderFailed')
  }
}

export const forgetOrder = (type: ResourceType): void => removeStored(savedOrderKey(type))
