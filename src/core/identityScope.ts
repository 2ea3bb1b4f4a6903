import { shallowRef, watch } from 'vue'
import { translate } from '@/i18n/translate'
import { firstGiven } from './records'
import { sessionStore } from './session'

const scope = shallowRef(0)

/**
 * Whose data the app handles now, as a number that changes with the session, the user, the tenant and the server. It
 * stays while a user's tenant becomes known, and while nobody is signed in before and after a refused request. Take it
 * before a request for tenant data and compare it afterwards, or watch it.
 */
export const getIdentityScope = (): number => scope.value

/** Fails once the data belongs to somebody else. */
export function assertIdentityScope(taken: number): void {
  if (taken !== scope.value) throw new Error(translate('mobile.resourceIdentityChanged'))
}

watch(
  () => {
    const { token, authRevision, user, apiBase, productCode } = sessionStore
    const tenant = firstGiven(user?.currentTenantId, user?.tenantId, user?.exaTenantId, '')
    return [token ? authRevision : 'nobody', user?.ID ?? '', tenant, apiBase, productCode]
  },
  (now, before) => {
    if (now.some((part, at) => before[at] !== '' && part !== before[at])) scope.value++
  },
  { flush: 'sync' },
)
