import { shallowRef, watch } from 'vue'
import { commonText } from '@/i18n/firstTexts'
import { firstGiven } from './records'
import { sessionStore } from './session'

const scope = shallowRef(0)

/**
 * A number that changes with the session, the user, the tenant and the server, because the app then handles other data.
 * Read it before a request for tenant data and compare it afterwards, or watch it.
 *
 * It stays the same when the user's tenant becomes known only after the sign-in, and when `authRevision` rises while no
 * user is signed in.
 */
export const getIdentityScope = (): number => scope.value

/** Throws if the scope has changed since `taken` was read. */
export function assertIdentityScope(taken: number): void {
  if (taken !== scope.value) throw new Error(commonText('resourceIdentityChanged'))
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

/**
 * Wraps a request that several callers may need at the same time: while it is running, they all get its result. Once the
 * scope has changed, the next caller starts a new one.
 */
export function shareRun<Result>(run: () => Promise<Result>): () => Promise<Result> {
  let running: { since: number; done: Promise<Result> } | undefined
  return () => {
    if (running?.since !== scope.value) {
      const done = run().finally(() => {
        if (running?.done === done) running = undefined
      })
      running = { since: scope.value, done }
    }
    return running.done
  }
}
