import { type Call, refuse, type Texts } from './router.ts'
import type { Account } from './story/accounts.ts'

const mayUse = ({ permissionMode, menuKeys }: Account, menu: string): boolean =>
  permissionMode !== 'enforced' || menuKeys.includes(menu)

export const isManager = ({ type }: Account): boolean => type !== 'user'

const denied: Texts = ['无权限', '沒有權限', 'Access denied']

/** Refuses the request if the account isn't allowed to use the menu. */
export function demand(call: Call, menu: string): void {
  if (!mayUse(call.account, menu)) throw refuse(call, 403, denied)
}

export function demandManager(call: Call): void {
  if (!isManager(call.account)) throw refuse(call, 403, denied)
}
