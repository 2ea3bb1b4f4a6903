import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { press } from './controls'
import { swipe } from './phone'

const card = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name })
const openList = async (page: Page) => {
  await openSignedIn(page, '/pages/marketing/index')
  await expect(page.getByText('45 total')).toBeVisible()
}

test('campaigns are found by kind, status and day, and a wrong range stays in its sheet', async ({
  page,
}) => {
  await openList(page)
  await expect(card(page, 'Quiet for 60 days')).toContainText('Customer reactivation')
  await expect(card(page, 'Quiet for 60 days')).toContainText('The sender account reached its daily limit.')
  await expectNoViolations(page)

  // After the first tap, the row of filters scrolls. The second tap must not select another filter.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.getByRole('radio', { name: 'Paused' }).dblclick({ delay: 50 })
  await expect(page.getByText('2 total')).toBeVisible()
  await press(page, 'Reset')
  await expect(page.getByText('45 total')).toBeVisible()

  await press(page, 'Created')
  const sheet = page.getByRole('dialog', { name: 'Created' })
  await sheet.getByRole('button', { name: /^Start date/ }).click()
  await press(page.getByRole('dialog', { name: 'Start date' }), 'Confirm')
  await sheet.getByRole('button', { name: /^End date/ }).click()
  await page.getByRole('listbox', { name: 'Year' }).press('ArrowUp')
  await press(page.getByRole('dialog', { name: 'End date (optional)' }), 'Confirm')
  await expectNoViolations(page)
  await press(page, 'Confirm')
  await expect(sheet.getByRole('alert')).toHaveText('End date must be on or after start date')
  await press(page, 'Close')
  await expect(page.getByText('End date must be')).toHaveCount(0)
  await expect(page.getByText('45 total')).toBeVisible()
  await press(page, 'Created: newest first')
  await expect(card(page, '家装节倒计时')).toBeVisible()
})

test('a campaign that starts is seen to run, without anybody asking', async ({ page, sandbox }) => {
  await openList(page)
  await page.getByRole('radio', { name: 'Pending' }).click()
  await expect(card(page, 'Order updates by template')).toContainText('Standard')
  await sandbox.errand('Run now')
  await expect(card(page, 'Order updates by template')).toHaveCount(0)
  // The user hasn't asked for this reload, so its failure isn't shown.
  await sandbox.fault({ path: '/api/v1/marketing/campaigns', status: 503 })
  const asked = (await sandbox.calls('/api/v1/marketing/campaigns')).length
  await sandbox.pushFrame({ type: 'marketing_campaign_changed' })
  await expect
    .poll(async () => (await sandbox.calls('/api/v1/marketing/campaigns')).length)
    .toBeGreaterThan(asked)
  await expect(page.getByRole('button', { name: 'Retry' })).toHaveCount(0)
})

test('a refresh that fails is told until the list is up to date', async ({ page, sandbox }) => {
  await openList(page)
  let refused = 0
  await page.route('**/api/v1/marketing/campaigns?*', async (route) => {
    await route.fulfill({ status: 503 })
    refused++
  })
  const retry = page.getByRole('button', { name: 'Retry' })
  await swipe(page, page.getByText('45 total'), 0, 220)
  await expect(retry).toBeVisible()
  const before = refused
  await sandbox.pushFrame({ type: 'marketing_campaign_changed' })
  await expect.poll(() => refused).toBeGreaterThan(before)
  await expect(retry).toBeVisible()
  await page.unrouteAll()
  await sandbox.pushFrame({ type: 'marketing_campaign_changed' })
  await expect(retry).toHaveCount(0)
})
