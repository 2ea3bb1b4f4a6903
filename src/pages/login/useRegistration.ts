import { onScopeDispose, ref } from 'vue'
import { smsApi } from '@/api/sms'
import { normalizeRegion } from '@/core/accountRules'
import { recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useTask } from '@/core/useTask'
import { currentPage, goBack, pageStack, redirectPage, usePage } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import { readRegionOptions, type RegionOption } from './regionOptions'
import { loginText } from './texts'
import { useGuestPage } from './useGuestPage'
import { useRegistrationForm } from './useRegistrationForm'

const loginRoute = 'pages/login/index'

/**
 * Manages the registration page: loads the dialling codes, and opens the login page after the registration. The page
 * that has opened this one can send the account to register, and gets the registered one.
 */
export function useRegistration() {
  const page = usePage()
  const regions = ref<RegionOption[]>([])
  const form = useRegistrationForm(async (account, region) => {
    page.opener.emit('registered', { account, region })
    if (await returnToLogin()) showToast(loginText('accessRegistered'))
  })

  const regionList = useTask(async () => ({ data: await smsApi.regionCode() }))

  const { leaving } = useGuestPage({
    enter: () => {
      form.activate()
      if (!regions.value.length) void loadRegions()
    },
    leave,
  })

  async function loadRegions(): Promise<void> {
    // If the list can't be loaded, the user types the dialling code.
    const answer = await regionList.run().catch(() => undefined)
    if (answer) regions.value = readRegionOptions(answer.data, form.region)
  }

  function leave() {
    regionList.cancel()
    form.deactivate()
  }

  /** Returns whether the login page was opened. If not, the form can be used again. */
  async function returnToLogin(): Promise<boolean> {
    leave()
    const hasLoginBelow = pageStack().at(-2)?.route === loginRoute
    await (hasLoginBelow ? goBack() : redirectPage(`/${loginRoute}`)).catch(() => undefined)
    const left = currentPage() !== page
    if (!left) form.activate()
    return left
  }

  /** Enters the account that the opening page has sent, unless the form has one already. */
  function prefill(value: unknown) {
    const { account, region } = recordOf(value)
    if (form.identity || form.busy || form.sendingCode || typeof account !== 'string' || !account.trim())
      return
    form.setMode(account.includes('@') ? 'email' : 'phone')
    form.identity = account.trim()
    const dialling = typeof region === 'string' ? normalizeRegion(region) : ''
    if (dialling) form.region = dialling
  }
  onScopeDispose(page.opener.on('registrationPrefill', prefill))

  async function refresh(): Promise<void> {
    if (!sessionStore.token && !form.busy && !form.sendingCode) await loadRegions()
  }

  return { form, regions, leaving, returnToLogin, refresh }
}
