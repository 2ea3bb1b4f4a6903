import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere, swipe } from './phone'

const openChannel = async (page: Page, id: number, panel = '') => {
  await openSignedIn(page, `/pages/resource-detail/index?resource=channels&id=${id}&panel=${panel}`)
  await expect(field(page, 'Channel name')).toBeVisible()
}
const row = (page: Page, name: string) => page.locator('main .row').filter({ hasText: name, visible: true })

test('a channel shows also if its people can’t be read, and is renamed once', async ({ page, sandbox }) => {
  await sandbox.fault({ path: '/api/chatChannel/getTeamChannel', status: 500 })
  await openChannel(page, 903)
  await expect(row(page, 'Service bot')).toContainText('Linnea')
  await expectNoViolations(page)

  await expect(page.getByRole('button', { name: 'Save settings' })).toBeDisabled()
  await field(page, 'Channel name').fill(' Kestwyn on Instagram ')
  await sandbox.fault({ path: '/api/chatChannel/profile', status: 400 })
  await press(page, 'Save settings')
  await expect(page.getByRole('alert')).toBeVisible()
  await swipe(page, row(page, 'Service bot'), 0, 300)
  await expect(page.getByRole('alert')).toHaveCount(0)
  await page.getByRole('button', { name: 'Save settings' }).dblclick()
  await expect(page.getByRole('heading', { name: 'Kestwyn on Instagram' })).toBeVisible()
  await expect(field(page, 'Channel name')).toHaveValue('Kestwyn on Instagram')
  expect(await sandbox.calls('/api/chatChannel/profile')).toHaveLength(2)
})

test('another bot, other people and other hours show at once', async ({ page, sandbox }) => {
  await openChannel(page, 901, 'bot')
  await page.getByRole('radio', { name: 'None' }).click()
  await press(page, 'Save assignment')
  await expect(row(page, 'Service bot')).toContainText('No bot assigned')
  await expect(row(page, 'Bot hours')).toContainText('Off')

  // A colleague chooses a team while the user adds a member to those who have the channel. They all keep it.
  await press(page, 'Change · Assigned members')
  await page.getByRole('checkbox', { name: /Daniel Koh/ }).click()
  const chosen = { teams: [{ id: 11, name: 'Singapore showroom' }], members: [] }
  await sandbox.fault({ path: '/api/chatChannel/getTeamChannel', body: { code: 0, data: chosen } })
  await press(page, 'Save assignment')
  await expect(row(page, 'Assigned members')).toContainText('Mia Chen, Ravi Pillai, Daniel Koh')

  await press(page, 'Change · Assigned members')
  await page.getByRole('radio', { name: 'Unassigned' }).click()
  await press(page, 'Save assignment')
  await expect(row(page, 'Assigned members')).toContainText('Unassigned')

  // The answer to the first save is lost, and with it the new ids of the saved days. The app must read these ids before
  // the second save: the server refuses days without them.
  await sandbox.fault({ path: '/api/chatChannel/saveWorkTimeConf', after: true, cut: true })
  for (const day of ['Sunday', 'Monday']) {
    await row(page, 'Bot hours').click()
    await page.getByRole('checkbox', { name: day }).click()
    await press(page, 'Save')
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
})

test('a phone’s account is connected anew by a code, which notices when it was scanned', async ({
  page,
  sandbox,
}) => {
  const sheet = page.getByRole('dialog')
  // Only the list of channels says that the first one is offline.
  for (const [id, account] of [
    [941, 'kestwyn_xuhui'],
    [2005, '+60 8000 2005'],
  ] as const) {
    await openChannel(page, id, 'authorize')
    await expect(sheet).toContainText(account)
    await expect(sheet.getByRole('img', { name: 'Scan QR code' })).toBeVisible()
  }
  await expect(sheet).toContainText('Needs attention')
  await expectNoViolations(page)
  await sandbox.errand('Scan')
  await expect(sheet).toContainText('Connected', { timeout: 30_000 })
  await expect(sheet.getByRole('img')).toHaveCount(0)

  // Requesting a new QR code would end the connection. So the app must not do that, not even after a reload.
  const path = '/api/v1/chatChannel/getActivateInfo'
  const codes = await sandbox.calls(path)
  await page.reload()
  await expect(sheet).toContainText('Connected')
  await press(page, 'Close')
  await expect(page.getByRole('button', { name: 'Reconnect' })).toHaveCount(0)
  expect(await sandbox.calls(path)).toHaveLength(codes.length)
})

test('an account that is being connected isn’t interrupted by a new code', async ({ page, sandbox }) => {
  await openChannel(page, 2005, 'authorize')
  const code = page.getByRole('img', { name: 'Scan QR code' })
  await expect(code).toBeVisible()
  const renewed = page.waitForResponse('**/getActivateInfo')
  await press(page, 'Refresh status')
  await renewed
  await expect(code).toBeVisible()

  const scanned = { channel: { id: 2005, type: 'whatsapp', activate: 2 } }
  await sandbox.fault({ path: '/api/v1/chatChannel/2005', times: 99, body: { code: 0, data: scanned } })
  await lookElsewhere(page)
  await expect(page.getByRole('status').filter({ hasText: 'Activating' })).toBeVisible()
  const shown = await code.elementHandle()
  await press(page, 'Refresh status')
  await expect(page.getByRole('button', { name: 'Refresh status' })).toBeEnabled()
  expect(await shown?.evaluate((picture) => picture.isConnected)).toBe(true)
})

test('a shop whose setup was left unfinished is finished on its own page', async ({ page }) => {
  await openChannel(page, 936)
  await press(page, 'Continue setup')
  const sheet = page.getByRole('dialog')
  await expect(sheet.getByText('kw936token')).toBeVisible()
  await press(sheet, 'Verify connection')
  await press(sheet, 'Done')
  await expect(page.getByText('Verified')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Continue setup' })).toHaveCount(0)
})

test('a check that finds the secret wrong says so until it is right', async ({ page, sandbox, context }) => {
  await sandbox.fault({ path: '/api/chatChannel/line/925/validate', body: { code: 0, data: {} } })
  await openChannel(page, 925)
  await press(page, 'Reconnect')
  await expect(page.getByRole('alert')).toHaveText('Credential error')

  // Meanwhile, the secret is right again, and a colleague reconnects the channel.
  const other = await context.newPage()
  await other.goto(page.url())
  await press(other, 'Reconnect')
  await expect(other.getByRole('dialog')).toContainText('Connected')
  await lookElsewhere(page)
  await expect(page.getByRole('dialog')).toContainText('Connected')
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('the rules for new friends keep what phones don’t show', async ({ page, sandbox }) => {
  await openChannel(page, 901)
  await row(page, 'Auto-add friends').click()
  await field(page, 'Daily limit').fill('101')
  await press(page, 'Save rules')
  await expect(page.getByRole('alert')).toHaveText('Fill required fields')
  await field(page, 'Daily limit').fill(' 7 ')
  await field(page, 'Greeting').fill('Hello from Kestwyn')
  await expectNoViolations(page)
  await press(page, 'Save rules')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const writes = await sandbox.writes('/api/v1/customer/auto-friend/config')
  expect(writes.map(({ body }) => body)).toEqual([
    expect.objectContaining({
      dailyLimit: 7,
      allocationStrategy: 'BALANCED',
      verificationGroups: [
        expect.objectContaining({ channelIds: [910], verifyText: 'Hello from Kestwyn' }),
        expect.objectContaining({ channelIds: [902, 931], verifyText: 'Hello from Kestwyn' }),
      ],
    }),
  ])
})

test('only WhatsApp’s business accounts have templates', async ({ page }) => {
  await openChannel(page, 907)
  await row(page, 'Templates').click()
  await page.getByRole('button', { name: /^samples_sent/ }).click()
  await expect(page.getByRole('button', { name: /^samples_sent/ })).toHaveAttribute('aria-expanded', 'true')
  await expectNoViolations(page)
  await press(page, 'Create template')
  await expect(page).toHaveURL(/whatsapp-templates.*cams-kestwyn-907/)

  await openChannel(page, 901)
  await row(page, 'Templates').click()
  await expect(page.getByText('No channel templates')).toBeVisible()
})
