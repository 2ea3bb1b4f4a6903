import { translate } from '@/i18n/translate'
import { firstGiven } from './records'
import { sessionStore } from './session'

/**
 * Whose data the app handles now: a text that changes with the session, the user, the tenant and the server. Take it
 * before a request for tenant data and compare it afterwards.
 */
export function getIdentityScope(): string {
  const { authRevision, user, apiBase, productCode } = sessionStore
  const userId = firstGiven(user?.ID, user?.id, '')
  const tenantId = firstGiven(user?.currentTenantId, user?.tenantId, user?.exaTenantId, '')
  return [authRevision, userId, tenantId, apiBase, productCode].join(':')
}

export function assertIdentityScope(scope: string): void {
  if (scope !== getIdentityScope()) throw new Error(translate('mobile.resourceIdentityChanged'))
}
