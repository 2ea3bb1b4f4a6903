import { computed } from 'vue'
import { userApi } from '@/api/user'
import { firstText } from '@/core/records'
import { saveSession, sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { readCompany } from './company'
import { readProfile, type UserProfile } from './profile'

/** The signed-in user's profile and company. They are loaded separately: if one fails, the other is still shown. */
export function useAccount() {
  const profile = useLoad(async () => readProfile(await userApi.getProfile()), { menu: '' })
  const company = useLoad(async () => readCompany(await userApi.getTenantCorporateInfo()), { menu: '' })

  /** Loads each of the two, unless it is being loaded already. */
  const load = () =>
    Promise.all([profile, company].filter(({ loading }) => !loading).map((one) => one.load()))

  /** Loads both anew, and updates the session, from which the rest of the app reads the user. */
  async function reload() {
    await Promise.all([profile.load(), company.load()])
    if (profile.answer && !profile.error) keepInSession(profile.answer)
  }

  /** Empty if the user has no name. */
  const name = computed(() => {
    const { user } = sessionStore
    return firstText(profile.answer?.name, user?.manager.name, user?.name)
  })

  return { profile, company, name, load, reload }
}

/**
 * Copies only the fields that the user can change on this page. The ids must stay: with another id, the app would
 * believe that another user has signed in.
 */
function keepInSession({ name, email, phone, regionCode, avatar }: UserProfile) {
  const { user } = sessionStore
  if (!user) return
  const own = { name, email, phone, regionCode, avatar }
  sessionStore.user = { ...user, ...own, manager: { ...user.manager, ...own } }
  saveSession()
}
