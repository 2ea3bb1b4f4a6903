import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { lookElsewhere } from './phone'

const address = '/pages/more/index'
const quotaSummary = '/api/billing/quota-summary'

const usage = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name })
const button = (page: Page, name: string) => page.getByRole('button', { name })

test('shows who is signed in and what is used up, and leads on from there', async ({ page }) => {
  await openSignedIn(page, address)
  await expect(button(page, 'Account settings Mia Chen Admin Kestwyn Living')).toBeVisible()
  await expect(usage(page, 'WeChat seats')).toContainText(
    /Mainland\s*18 \/ 20 seats.*International\s*4 \/ 10 seats/s,
  )
  await expect(usage(page, 'Accounts')).toContainText(/34 \/ 30 accounts.*Quota exceeded/s)
  await expectNoViolations(page)

  for (const [name, target] of [
    ['Buy WeChat seats International', 'resource-purchase/index?resourceType=WECHAT_ECO_INTL_SEAT_COUNT'],
    ['Points', 'resource/index?resource=points'],
    ['WhatsApp Business templates', 'whatsapp-templates/index'],
    ['Tags', 'resource/index?resource=tags'],
    ['About', 'support/index?mode=releases'],
    ['Mia Chen', 'account/index'],
  ] as const) {
    await button(page, name).click()
    await expect(page).toHaveURL(`/#/pages/${target}`)
    await page.goBack()
    await expect(page).toHaveURL(`/#${address}`)
  }
})

test('members see only what they may use', async ({ page }) => {
  await openSignedIn(page, address, 'xu.jing@kestwyn.example')
  await expect(page.getByRole('heading')).toHaveText(['More', 'Usage', 'Account'])
  await expect(button(page, 'templates')).toBeHidden()
})

test('usage that fails can be asked for again, and one that comes twice counts as unknown', async ({
  page,
  sandbox,
}) => {
  await sandbox.fault({ path: quotaSummary, status: 500 })
  await sandbox.fault({ path: '/api/user/profile', status: 500 })
  await openSignedIn(page, address)
  await expect(page.getByRole('alert')).toHaveText('Request failed. Retry.')
  await expect(button(page, 'Mia Chen')).toBeVisible()
  await expect(usage(page, 'Accounts')).toContainText('— / — accounts')
  await expectNoViolations(page)

  // The usage fails again, and can be asked for again although the profile is still awaited.
  await sandbox.fault({ path: quotaSummary, status: 500 })
  const profile = await sandbox.fault({ path: '/api/user/profile', hold: true })
  await button(page, 'Retry').click()
  await expect.poll(async () => (await sandbox.calls(quotaSummary)).length).toBe(2)
  const row = { resourceType: 'USER_COUNT', used: 3, quota: 9 }
  const body = { code: 0, data: { resources: [row, row] } }
  const quotas = await sandbox.fault({ path: quotaSummary, hold: true, body })
  await button(page, 'Retry').click()
  // While the page is loading, returning to it doesn't start another request.
  await lookElsewhere(page)
  await profile.release()
  await quotas.release()
  await expect(usage(page, 'Accounts')).toContainText('— / — accounts')
  expect(await sandbox.calls(quotaSummary)).toHaveLength(3)

  // Repeat this until it passes: while the released answer hasn't arrived, returning to the page loads nothing.
  await expect(async () => {
    await lookElsewhere(page)
    await expect(usage(page, 'Accounts')).toContainText('34 / 30 accounts', { timeout: 1000 })
  }).toPass()
})

test('a picture that cannot be shown leaves the initials', async ({ page, sandbox }) => {
  const profile = (avatar: string) => ({ code: 0, data: { name: 'Mia Chen', avatar } })
  const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg"/>')}`
  await sandbox.fault({ path: '/api/user/profile', body: profile(picture) })
  await openSignedIn(page, address)
  const card = button(page, 'Mia Chen')
  await expect(card.locator('.avatar img')).toBeVisible()
  await sandbox.fault({ path: '/api/user/profile', body: profile('/nowhere.png') })
  await lookElsewhere(page)
  await expect(card.locator('.avatar')).toHaveText('MI')
})
