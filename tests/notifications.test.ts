import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { press } from './controls'
import { lookElsewhere } from './phone'

const root = '/api/notifications'
const address = '/pages/resource/index?resource=notifications'
const card = (page: Page, text: string | RegExp) =>
  page.getByRole('article').filter({ hasText: text }).first()

test('an update unfolds where it stands, also while only unread ones are shown', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address)
  await expect(page.getByText('20 total')).toBeVisible()
  await expectNoViolations(page)
  await page.getByRole('checkbox', { name: 'Unread only' }).click()
  await expect(page.getByText('11 total')).toBeVisible()

  const update = card(page, 'V3.8.0')
  await sandbox.fault({ path: '/api/platform-releases/detail', status: 500 })
  await update.getByRole('button', { name: 'Expand update' }).click()
  await update.getByRole('button', { name: 'Retry' }).click()
  await expect(update.getByRole('heading', { name: 'Quote, search, translate' })).toBeVisible()
  await expect(update.getByText('Read', { exact: true })).toBeVisible()
  await expectNoViolations(page)
  expect(await sandbox.writes(root)).toHaveLength(1)

  await press(page, 'Mark all as read')
  await expect(page.getByText('1 total', { exact: true })).toBeVisible()
  await update.getByRole('button', { name: 'Collapse update' }).click()
  await expect(page.getByText('No matches')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Mark all as read' })).toBeDisabled()
})

test('an update that is opened stays in place when the long one above it closes', async ({ page }) => {
  await openSignedIn(page, address)
  await page.getByRole('checkbox', { name: 'Unread only' }).click()
  await press(card(page, 'V3.8.0'), 'Expand update')
  await expect(card(page, 'V3.8.0').getByRole('heading', { name: 'Quote, search, translate' })).toBeVisible()
  const button = card(page, 'V3.6.1').getByRole('button', { name: /update$/ })
  const top = async () => Math.round((await button.boundingBox())?.y ?? 0)
  // Scroll in small steps, since only the cards near the screen are drawn.
  await expect(async () => {
    await page.evaluate(() => scrollBy(0, 300))
    await expect(button).toBeInViewport({ timeout: 200 })
  }).toPass()
  // At the edge of the screen, the click itself would scroll the page.
  await button.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  const before = await top()
  await button.click()
  // The first update is read, so it disappears from the list.
  await expect(card(page, 'V3.8.0')).toHaveCount(0)
  await expect(button).toHaveAccessibleName('Collapse update')
  expect(Math.abs((await top()) - before)).toBeLessThan(60)
})

test('a notification leads to what it is about, once it is marked as read', async ({ page, sandbox }) => {
  await openSignedIn(page, address)
  const offline = card(page, '凯思文徐汇')
  const refusal = { method: 'POST', path: `${root}/*`, status: 500, body: { msg: 'Try later' } }
  const { release } = await sandbox.fault({ ...refusal, hold: true })
  await press(offline, 'View channel')
  // The answer comes while the user looks at another app.
  await lookElsewhere(page, async () => {
    await release()
    await expect(offline.getByRole('alert')).toBeVisible()
  })
  await expect(offline.getByRole('alert')).toHaveText('Try later')
  await press(offline, 'View channel')
  await expect(page).toHaveURL(/resource=channels&type=ipad_wechat$/)
  await expect(page.getByRole('button', { name: 'Reauthorize' })).toBeVisible()
  await page.goBack()
  await expect(offline.getByRole('img', { name: 'Unread' })).toHaveCount(0)

  const deleted = card(page, '凯思文旧店')
  await press(deleted, 'View channel')
  await expect(deleted.getByRole('alert')).toHaveText('Channel account deleted.')
  await press(card(page, 'Low points reminder'), 'View points')
  await expect(page).toHaveURL(/resource=points$/)
  await page.goBack()

  // The user has gone elsewhere before the answer arrives, and stays there.
  const plan = card(page, 'Plan expiry reminder')
  const late = await sandbox.fault({ method: 'POST', path: `${root}/*`, hold: true })
  await press(plan, 'View plan')
  await page.evaluate(() => (location.hash = '/pages/settings/index'))
  await expect(plan).toBeHidden()
  await late.release()
  const hidden = page.locator('article', { hasText: 'Plan expiry reminder' }).first()
  await expect(hidden.locator('.dot')).toHaveCount(0)
  await page.goBack()
  await press(plan, 'View plan')
  await expect(page).toHaveURL(/pages\/more\/index$/)
})

test('a list asked for before a mark brings nothing back as unread', async ({ page, sandbox }) => {
  await openSignedIn(page, address)
  await expect(page.getByText('20 total')).toBeVisible()
  const held = await sandbox.fault({ method: 'GET', path: root, hold: true, after: true })
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
  await expect(page.getByRole('button', { name: 'Loading…' })).toBeVisible()
  await press(page, 'Mark all as read')
  await expect(page.getByRole('button', { name: 'Mark all as read' })).toBeDisabled()
  await held.release()
  await expect(page.getByText('40 total')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Mark all as read' })).toBeDisabled()
})

test('the rest is shown when the server can’t reach all, and members without the right are told', async ({
  page,
}) => {
  await openSignedIn(page, address, 'xu.jing@kestwyn.example')
  await page.getByRole('checkbox', { name: 'Unread only' }).click()
  await expect(page.getByText('11 total')).toBeVisible()
  await press(card(page, '凯思文徐汇'), 'View channel')
  await expect(card(page, '凯思文徐汇').getByRole('alert')).toContainText('You do not have access')
  await page.getByRole('radio', { name: 'Plan expiry' }).click()
  await expect(page.getByText('Some notifications failed to load. Retry later.')).toBeVisible()
  await page.getByRole('radio', { name: 'Low points' }).click()
  await expect(page.getByText('Some notifications failed to load. Retry later.')).toHaveCount(0)
})

test('what the server couldn’t mark as read stays unread, and the user can read why', async ({
  page,
  context,
  sandbox,
}) => {
  await openSignedIn(page, address)
  await expect(page.getByText('20 total')).toBeVisible()
  await context.setOffline(true)
  await press(page, 'Mark all as read')
  const problem = page.getByText('Connection failed. Check your network.')
  await expect(problem).toBeVisible()
  // The error stays although the phone is online again and the list is reloaded: this can happen at once.
  const reload = page.waitForResponse((response) => response.url().includes(`${root}?`))
  await context.setOffline(false)
  await reload
  await expect(problem).toBeVisible()

  await page.getByRole('checkbox', { name: 'Unread only' }).click()
  await expect(page.getByText('11 total')).toBeVisible()
  const answer = { code: 0, data: { partialFailure: true } }
  await sandbox.fault({ method: 'POST', path: `${root}/read-all`, body: answer })
  await press(page, 'Mark all as read')
  await press(page, 'Retry')
  await expect(page.getByText('Some notifications failed to load. Retry later.')).toHaveCount(0)
  await expect(page.getByText('11 total')).toBeVisible()
  await press(page, 'Mark all as read')
  await expect(page.getByText('No matches')).toBeVisible()
})
