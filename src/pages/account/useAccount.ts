import { computed } from 'vue'
import { userApi } from '@/api/user'
import { firstText } from '@/core/records'
import { saveSession, sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { readCompany } from './company'
import { readProfile, type UserProfile } from './profile'

/** The signed-in member of staff and the tenant's company. Either may fail alone. */
export function useAccount() {
  const profile = useLoad(async () => readProfile(await userApi.getProfile()), { menu: '' })
  const company = useLoad(async () => readCompany(await userApi.getTenantCorporateInfo()), { menu: '' })

  async function load() {
    if (!profile.loading && !company.loading) await Promise.all([profile.load(), company.load()])
  }

  /** After a change, which the rest of the app should know of, too. */
  async function reload() {
    await Promise.all([profile.load(), company.load()])
    if (profile.answer && !profile.error) keepInSession(profile.answer)
  }

  /** The name that was really given; empty without one. */
  const name = computed(() => {
    const { user } = sessionStore
    return firstText(profile.answer?.name, user?.manager.name, user?.name)
  })

  return { profile, company, name, load, reload }
}

/** Only what was shown and changed here. Ids from another source would make somebody else of the user. */
function keepInSession({ name, email, phone, regionCode, avatar }: UserProfile) {
  const { user } = sessionStore
  if (!user) return
  const own = { name, email, phone, regionCode, avatar }
  sessionStore.user = { ...user, ...own, manager: { ...user.manager, ...own } }
  saveSession()
}
