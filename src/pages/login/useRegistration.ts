import { onScopeDispose, ref } from 'vue'
import { smsApi } from '@/api/sms'
import { normalizeRegion } from '@/core/accountRules'
import { recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useTask } from '@/core/useTask'
import { translate } from '@/i18n/translate'
import { currentPage, goBack, pageStack, redirectPage, usePage } from '@/platform/pages'
import { showToast } from '@/platform/prompts'
import { readRegionOptions, type RegionOption } from './regionOptions'
import { useGuestPage } from './useGuestPage'
import { useRegistrationForm } from './useRegistrationForm'

const loginRoute = 'pages/login/index'

/** The register page around its form: the dialling codes to choose from, the page that opened it, and the way back. */
export function useRegistration() {
  const page = usePage()
  const regions = ref<RegionOption[]>([])
  const form = useRegistrationForm(async (account, region) => {
    page.opener.emit('registered', { account, region })
    if (await returnToLogin()) showToast(translate('mobile.accessRegistered'))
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
    // Without the list the dialling code is typed.
    const answer = await regionList.run().catch(() => undefined)
    if (answer) regions.value = readRegionOptions(answer.data, form.region)
  }

  function leave() {
    regionList.cancel()
    form.deactivate()
  }

  /** Whether it worked. If not, the user was told, and the form can be used again. */
  async function returnToLogin(): Promise<boolean> {
    leave()
    const hasLoginBelow = pageStack().at(-2)?.route === loginRoute
    await (hasLoginBelow ? goBack() : redirectPage(`/${loginRoute}`)).catch(() => undefined)
    const left = currentPage() !== page
    if (!left) form.activate()
    return left
  }

  /** An account that the page before knows already, unless one was typed. */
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
