import { readonly, shallowRef, watch } from 'vue'
import { translate } from '@/i18n/translate'
import { firstGiven } from './records'
import { sessionStore } from './session'

/**
 * Whose data the app handles now: a text that changes with the session, the user, the tenant and the server. Take it
 * before a request for tenant data and compare it afterwards.
 */
export function getIdentityScope(): string {
  const { authRevision, apiBase, productCode } = sessionStore
  return [authRevision, ...userAndTenant(), apiBase, productCode].join(':')
}

function userAndTenant(): unknown[] {
  const { user } = sessionStore
  return [user?.ID ?? '', firstGiven(user?.currentTenantId, user?.tenantId, user?.exaTenantId, '')]
}

export function assertIdentityScope(scope: string): void {
  if (scope !== getIdentityScope()) throw new Error(translate('mobile.resourceIdentityChanged'))
}

const revision = shallowRef(0)

/**
 * Rises whenever the data on the screen belongs to somebody else. In contrast to the scope above it stays while a
 * user's tenant becomes known, and while nobody is signed in before and after a refused request. Reactive.
 */
export const identityRevision = readonly(revision)

watch(
  () => {
    const { token, authRevision, apiBase, productCode } = sessionStore
    return [token ? authRevision : 'nobody', ...userAndTenant(), apiBase, productCode]
  },
  (now, before) => {
    if (now.some((part, at) => before[at] !== '' && part !== before[at])) revision.value++
  },
  { flush: 'sync' },
)
