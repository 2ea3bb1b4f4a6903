import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { press } from './controls'
import { lookElsewhere, putFinger } from './phone'

const reports = '/api/dashboard/statistics/report'
const leadList = '/api/dashboard/statistics/leads'

const tab = (page: Page, name: string) => page.getByRole('tab', { name })
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
const card = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
/** Waits until a report is complete: it draws the line "Updated …" after everything else. */
const expectWhole = (page: Page) =>
  expect(page.getByText(/^Updated \d{4}-\d\d-\d\d \d\d:\d\d$/)).toBeVisible()

test('tells how the period went, and leads to the chats behind each figure', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await expectWhole(page)
  await expect(page.getByRole('main').getByRole('heading')).toHaveText([
    'Chat trends',
    'Leads',
    'Daily channels',
    'Chats by channel',
    'First message times',
    'Last message times',
    'Response times',
    'Human handoffs',
    'AI in-hours',
  ])
  await expectNoViolations(page)

  await page.getByRole('radio', { name: '90d' }).click()
  await expectWhole(page)
  await expect(page.getByRole('button', { name: /^Chats 1\d,\d{3} — vs\. prior period$/ })).toBeVisible()
  expect((await sandbox.calls(reports)).map(({ body, status }) => [body, status])).toEqual(
    [7, 90].map((periodDays) => [expect.objectContaining({ periodDays }), 200]),
  )

  await page.getByRole('button', { name: /^Unanswered/ }).click()
  await expect(page).toHaveURL('/#/pages/inbox/index?filter=unreplied')
})

test('the tabs tell how many messages are unread, also of one that comes now', async ({ page, sandbox }) => {
  await openSignedIn(page)
  const inbox = page.getByRole('button', { name: /^Inbox \d+ unread$/ })
  const countOf = async () => Number(/\d+/.exec((await inbox.textContent()) ?? '')?.[0])
  await expect(inbox).toBeVisible()
  const before = await countOf()
  await sandbox.hearFrom(801, 'Hello?')
  await expect.poll(countOf).toBe(before + 1)
  // The number of unread messages must also be shown after a restart of the app.
  await page.goto('/#/pages/more/index')
  const rights = await sandbox.fault({ path: '/api/menu/getMenu', hold: true })
  await page.reload()
  await expect(page.getByRole('button', { name: 'More' })).toBeVisible()
  await rights.release()
  await expect.poll(countOf).toBe(before + 1)
})

test('with text at 200 % a chart shows the whole share of each channel', async ({ page }) => {
  await page.setViewportSize({ width: 180, height: 370 })
  await openSignedIn(page)
  const channels = card(page, 'Chats by channel')
  await expect(channels.getByRole('button', { name: /^WeChat/ })).toHaveText(/\d%$/)
  expect(await channels.evaluate((one) => one.scrollWidth - one.clientWidth)).toBe(0)
})

test('one tooltip follows the taps, and goes when the page moves on', async ({ page }) => {
  await page.emulateMedia({ colorScheme: 'dark' })
  await openSignedIn(page)
  await expectWhole(page)
  const tooltip = page.getByRole('tooltip')
  await page.getByRole('group', { name: 'Chat trends' }).getByRole('button').nth(3).click()
  await expect(tooltip).toContainText(/\d{4}-\d\d-\d\d\s*Chats\s*\d+ chats\s*AI chats\s*\d+ chats/)
  const afterHours = card(page, 'AI in-hours').getByRole('button', { name: 'After-hours' })
  await afterHours.scrollIntoViewIfNeeded()
  await expect(tooltip).toBeHidden()
  await afterHours.click()
  await expect(tooltip).toHaveText(/^AI in-hours\s*After-hours count\s*\d+ chats$/)
  await expectNoViolations(page)
  await tab(page, 'Customer insights').click()
  await expect(tooltip).toBeHidden()
  await expectWhole(page)
  const inactive = page.getByRole('button', { name: 'Newly inactive' })
  await inactive.scrollIntoViewIfNeeded()
  await inactive.click()
  await expect(tooltip).toBeVisible()
  await lookElsewhere(page)
  await expect(tooltip).toBeHidden()
})

test('a finger on a chart scrolls and refreshes the page as anywhere else', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await expectWhole(page)
  const chart = page.getByRole('group', { name: 'Chat trends' })
  const finger = await putFinger(page, chart)
  await finger.moveBy(40, 140)
  await expect(page.getByRole('tooltip')).toBeHidden()
  await finger.lift()
  await expect.poll(async () => (await sandbox.calls(reports)).length).toBe(2)
})

test('a late report gives way to the one that was asked for after it', async ({ page, sandbox }) => {
  const first = await sandbox.fault({ path: reports, hold: true })
  await openSignedIn(page)
  await expect.poll(() => page.getByRole('status').allTextContents()).toContain('Loading…')
  await tab(page, 'Customer insights').click()
  await expect(heading(page, 'Inactivity tiers')).toBeVisible()
  await first.release()
  await expectWhole(page)
  await expect(heading(page, 'Chat trends')).toBeHidden()
})

test('coming back keeps what stands there, open and typed, until newer figures are there', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page)
  await tab(page, 'Customer insights').click()
  await expectWhole(page)
  await press(page, 'Next leads page')
  const leads = card(page, 'Lead details')
  await expect(leads).toContainText(/2 \/ \d+/)
  const place = () => page.evaluate(() => [scrollY, document.documentElement.scrollHeight])
  const before = await place()
  const { release } = await sandbox.fault({ path: reports, hold: true })
  await lookElsewhere(page)
  await expect.poll(async () => (await sandbox.calls(reports)).length).toBe(2)
  await release()
  await expect.poll(async () => (await sandbox.calls(leadList)).length).toBe(3)
  await expect(leads).toContainText(/2 \/ \d+/)
  expect(await place()).toEqual(before)

  await sandbox.fault({ path: reports, status: 500 })
  await lookElsewhere(page)
  await expect(page.getByText('Request failed. Retry.')).toBeVisible()
  await expect(heading(page, 'Inactivity tiers')).toBeVisible()
})

for (const [what, path] of [
  ['permissions', '/api/menu/getMenu'],
  ['the report', reports],
] as const) {
  test(`when ${what} can't be had, the page says so and tries again`, async ({ page, sandbox }) => {
    // Hold the failure back until the page is open. The app requests the permissions earlier, and the page would repeat
    // a failed request at once.
    const fault = await sandbox.fault({ path, status: 500, hold: true })
    await openSignedIn(page)
    await expect(tab(page, 'Overview')).toBeVisible()
    await fault.release()
    await expect(page.getByText('Request failed. Retry.')).toBeVisible()
    await expectNoViolations(page)
    await press(page, 'Retry')
    await expect(heading(page, 'Chat trends')).toBeVisible()
  })
}

test('what was out of reach comes by itself once the phone is online', async ({ page }) => {
  await openSignedIn(page)
  await expectWhole(page)
  await page.context().setOffline(true)
  await page.getByRole('radio', { name: '90d' }).click()
  await expect(page.getByText(/^Connection failed/)).toBeVisible()
  await page.context().setOffline(false)
  await expectWhole(page)
})

test('nobody asks for figures that their role may not see', async ({ page, sandbox }) => {
  await openSignedIn(page, undefined, 'xu.jing@kestwyn.example')
  await expect(page.getByText('Workspace reports are unavailable for this account')).toBeVisible()
  expect(await sandbox.calls(reports)).toEqual([])
})

test('a role for chats alone sees only those on the customers tab', async ({ page, sandbox }) => {
  await openSignedIn(page, undefined, 'ravi.pillai@kestwyn.example')
  await tab(page, 'Customer insights').click()
  await expect(card(page, 'Channels & times').getByRole('button', { name: /^WhatsApp \d+/ })).toBeVisible()
  await expect(page.getByText('No leads yet')).toBeVisible()
  const calls = await sandbox.calls('/api/dashboard')
  expect(calls.at(-1)?.body).toEqual({
    periodDays: 7,
    queries: [{ id: 'conversation_channels', metric: 'conversation_count', groupBy: 'channel_type' }],
  })
})

test('leads are searched, turned page by page, and shown whole', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await tab(page, 'Customer insights').click()
  const leads = card(page, 'Lead details')
  const rows = leads.getByRole('listitem')
  await expect(rows).toHaveCount(5)
  await expectNoViolations(page)

  await press(page, 'Next leads page')
  await expect(leads).toContainText(/2 \/ \d+/)
  const search = leads.getByRole('searchbox', { name: 'Search customers or leads' })
  // Type the whole word at once. On a busy machine, there could be a pause after a few letters, and the app would already
  // search for these.
  await search.evaluate((field: HTMLInputElement) => {
    for (const letter of 'blackout') {
      field.value += letter
      field.dispatchEvent(new Event('input'))
    }
  })
  await expect(leads).toContainText(/1 \/ \d+/)
  await expect(rows.first()).toContainText('Blackout curtains')
  const words = (await sandbox.calls(leadList)).map(({ query }) => new URLSearchParams(query).get('keyword'))
  expect(words).toEqual(['', '', 'blackout'])

  await rows.first().getByRole('button').click()
  const sheet = page.getByRole('dialog', { name: 'Lead details' })
  await expect(sheet).toContainText(/Customer.*Source.*First contact.*Phone.*product\s*Blackout curtains/s)
  await expectNoViolations(page)
  await page.goBack()
  await expect(sheet).toBeHidden()

  await search.fill('nobody at all')
  await expect(leads).toContainText('No matches')
  await press(page, 'Clear lead search')
  await expect(rows).toHaveCount(5)

  // The list can have fewer pages for another period, so it goes back to the first page.
  await press(page, 'Next leads page')
  await expect(leads).toContainText(/2 \/ \d+/)
  await page.getByRole('radio', { name: '30d' }).click()
  await expect(leads).toContainText(/1 \/ \d+/)
})

test('leads that fail or belong to another day leave the last ones standing', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await tab(page, 'Customer insights').click()
  const leads = card(page, 'Lead details')
  await expect(leads.getByRole('listitem')).toHaveCount(5)

  const metadata = { statDate: '2025-01-31', periodDays: 7 }
  await sandbox.fault({ path: leadList, body: { code: 0, data: { rows: [], total: 0, metadata } } })
  await press(page, 'Next leads page')
  await expect(leads).toContainText('Refresh all data to use the same snapshot')
  await expect(leads.getByRole('listitem')).toHaveCount(5)
  await leads.getByRole('button', { name: 'Retry' }).click()
  await expect(leads).not.toContainText('Refresh all data')
})
