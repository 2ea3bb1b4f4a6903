import { computed } from 'vue'
import { billingApi } from '@/api/billing'
import { userApi } from '@/api/user'
import { recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { onPageShow } from '@/platform/pages'
import { describeIdentity } from './identity'
import { readUsage } from './usage'

export function useMore() {
  // If the profile can't be loaded, the page still shows the previous one or the session's data, and no error.
  const profile = useLoad(async () => recordOf(await userApi.getProfile()), { menu: '' })
  const quotas = useLoad(
    async () => {
      const { resources } = recordOf(await billingApi.getQuotaSummary())
      return Array.isArray(resources) ? (resources as unknown[]) : []
    },
    { menu: '' },
  )

  /** Loads each of the two, unless it is being loaded already. */
  const load = () => Promise.all([profile, quotas].filter(({ loading }) => !loading).map((one) => one.load()))
  onPageShow(load)

  return {
    identity: computed(() => describeIdentity(profile.answer ?? {}, sessionStore.user)),
    usage: computed(() => readUsage(quotas.answer ?? [])),
    error: computed(() => quotas.error),
    load,
  }
}
