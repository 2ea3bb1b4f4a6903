import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press, pressToClose } from './controls'
import { lookElsewhere, swipe } from './phone'

/** The first row with this name. Other rows can contain the name, too, as the customer's company. */
const row = (page: Page, name: string) => page.locator('.windowed-row').filter({ hasText: name }).first()
const openCustomers = async (page: Page) => {
  await openSignedIn(page, '/pages/customers/index')
  await expect(row(page, 'Hana Sato')).toBeVisible()
}
const choose = async (page: Page, ...names: string[]) => {
  await press(page, 'Bulk actions')
  // A tap anywhere in the row selects the customer, even on the e-mail address.
  for (const name of names) await row(page, name).click({ position: { x: 100, y: 88 } })
}

test('rows wait for no score, and each tab has rows of its own', async ({ page, sandbox }) => {
  const scores = await sandbox.fault({ path: '/api/v1/customer/intent/summaries', hold: true })
  await openCustomers(page)
  const intent = row(page, 'Hana Sato').getByRole('img', { name: /intent|Unassessed/ })
  await expect(intent).toHaveAccessibleName('-- Unassessed')
  await scores.release()
  await expect(intent).toHaveAccessibleName('88 High intent')
  await expectNoViolations(page)
  await sandbox.fault({ path: '/api/v1/customer/intent/summaries', body: { code: 0, data: { items: [] } } })
  await page.getByRole('searchbox').press('Enter')
  await expect(intent).toHaveAccessibleName('-- Unassessed')
  await swipe(page, page.getByRole('button', { name: 'Hana Sato', exact: true }), 0, 160)
  await expect(intent).toHaveAccessibleName('88 High intent')

  const groups = await sandbox.fault({ path: '/api/v1/customer/group/list', hold: true, status: 500 })
  await page.getByRole('tab', { name: 'Groups' }).click()
  await expect(row(page, 'Hana Sato')).toBeHidden()
  await groups.release()
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(page.locator('.windowed-row')).toHaveCount(0)
  await press(page, 'Retry')
  await expect(row(page, 'Showroom friends').getByRole('button', { name: 'Open chat' })).toBeEnabled()
  await expect(row(page, '云杉设计').getByRole('button', { name: 'Open chat' })).toBeDisabled()
  await row(page, '老客户群').getByRole('button', { name: 'Group info' }).click()
  await expect(page.getByRole('dialog')).toContainText('Unavailable')
  await expectNoViolations(page)
})

test('finds customers by filter and by name, and comes back to the same place', async ({ page, sandbox }) => {
  await openCustomers(page)
  await press(page, 'Filter')
  const sheet = page.getByRole('dialog', { name: 'Filter' })
  await sheet.getByRole('button', { name: 'Newsletter' }).click()
  await expectNoViolations(page)
  await sheet.getByRole('button', { name: 'Search', exact: true }).click()
  await expect(page.getByText('0 customers')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Filter' })).toHaveAttribute('aria-pressed', 'true')
  const last = (await sandbox.calls('/api/customer/customerList')).at(-1)
  expect(last?.query).toMatch(/labelIds=\d+/)
  await press(page, 'Clear')
  await expect(row(page, 'Hana Sato')).toBeVisible()

  await page.getByRole('searchbox').fill('tan')
  await expect(page.getByText(/^\d{3} customers$/)).toBeVisible()
  await press(page, 'Clear')
  await expect(row(page, 'Hana Sato')).toBeVisible()
  // Search for the same text again, this time with an input method, which many phones use for English, too.
  await page.getByRole('searchbox').focus()
  const keyboard = await page.context().newCDPSession(page)
  await keyboard.send('Input.imeSetComposition', { text: 'tan', selectionStart: 3, selectionEnd: 3 })
  await expect(page.getByText(/^\d{3} customers$/)).toBeVisible()
  await keyboard.send('Input.insertText', { text: 'tan' })
  const rowAt = (place: number) => page.locator(`[aria-posinset="${place}"]`)
  // Scroll in small steps, since only the rows near the screen are drawn.
  for (const place of [6, 12, 18, 24, 30]) await rowAt(place).scrollIntoViewIfNeeded()
  const far = rowAt(30)
  const name = await far.locator('.row-title').innerText()
  await far.getByRole('button', { name, exact: true }).click()
  await expect(page).toHaveURL(/pages\/customer\/index\?id=\d+/)
  await page.goBack()
  await expect(far).toBeInViewport()
  await expect(far).toContainText(name)
  await expect(page.getByRole('searchbox')).toHaveValue('tan')
})

test('what a sheet could not ask for comes by itself once the phone is online', async ({ page }) => {
  await openCustomers(page)
  await page.context().setOffline(true)
  await press(page, 'Filter')
  const sheet = page.getByRole('dialog', { name: 'Filter' })
  await sheet.getByRole('textbox').first().fill('Hana')
  await expect(sheet.getByRole('button', { name: 'Retry' })).toHaveCount(2)
  await page.context().setOffline(false)
  await expect(sheet.getByRole('button', { name: 'Retry' })).toHaveCount(0)
  await expect(sheet.getByRole('textbox').first()).toHaveValue('Hana')
})

test('whom a deletion leaves stays chosen, by name, also when the answer is lost', async ({
  page,
  sandbox,
}) => {
  await openCustomers(page)
  await choose(page, 'Osterby Hotels', 'Hana Sato', 'Marcus Pereira')
  // The selection is kept during a search.
  await page.getByRole('searchbox').fill('林晓雯')
  await expect(row(page, 'Hana Sato')).toBeHidden()
  await expect(page.getByRole('checkbox', { name: 'Select all' })).not.toBeChecked()

  await press(page, 'Delete selected')
  const sheet = page.getByRole('dialog', { name: 'Delete selected' })
  await expect(sheet).toContainText('Osterby Hotels, Hana Sato, Marcus Pereira')
  await expectNoViolations(page)
  await sheet.getByRole('button', { name: 'Confirm' }).click()
  // The server doesn't delete the hotel, because of open orders.
  await expect(sheet.getByRole('alert')).toHaveText('1 action failed. Review and retry')
  await expect(sheet).toContainText('1 selected')
  await expect(sheet).not.toContainText('Hana Sato')
  await pressToClose(page, 'Cancel')
  await page.getByRole('searchbox').fill('')
  await expect(row(page, 'Osterby Hotels').getByRole('checkbox')).toBeChecked()
  await expect(row(page, 'Hana Sato')).toHaveCount(0)

  await row(page, 'Osterby Hotels').getByRole('checkbox').click()
  await row(page, 'Wei Ling Tan').getByRole('checkbox').click()
  await press(page, 'Delete selected')
  // The server refuses the deletion, and can't read any customer either.
  await sandbox.fault({ path: '/api/customer/customer', body: { code: 7, msg: 'Busy' }, times: 3 })
  await press(sheet, 'Confirm')
  await expect(sheet.getByRole('alert')).toHaveText('Busy')
  await sandbox.fault({ method: 'DELETE', path: '/api/customer/customer', after: true, status: 503 })
  await press(sheet, 'Confirm')
  await expect(sheet).toBeHidden()
  await expect(row(page, 'Wei Ling Tan')).toHaveCount(0)
})

test('a note that was kept without an answer is not added twice', async ({ page, sandbox }) => {
  await openCustomers(page)
  await choose(page, 'Marcus Pereira', 'Arjun Nair')
  await press(page, 'Add note')
  const sheet = page.getByRole('dialog', { name: 'Add notes' })
  await sheet.getByRole('textbox').fill('Back from holidays in May')
  // A tap beside the sheet must not discard the text.
  await page.mouse.click(20, 20)
  await press(page, 'Keep editing')
  await sandbox.fault({ path: '/api/customer/batchRemark', after: true, status: 503 })
  await sheet.getByRole('button', { name: 'Append' }).click()
  await expect(sheet.getByRole('alert')).toHaveText('1 action failed. Review and retry')
  await expect(sheet).toContainText('1 selected')
  await sheet.getByRole('button', { name: 'Append' }).click()
  await expect(sheet).toBeHidden()
  const sent = await sandbox.calls('/api/customer/batchRemark')
  const ids = sent.flatMap(({ body }) => (body as { customerIds: number[] }).customerIds)
  expect(ids.toSorted()).toEqual([803, 812])
})

test('notes for many can be stopped, and those without one stay chosen', async ({ page, sandbox }) => {
  await openCustomers(page)
  await choose(page, 'Hana Sato', 'Marcus Pereira', 'Wei Ling Tan', '周文博', '何雪梅', 'Arjun Nair')
  await press(page, 'Add note')
  const sheet = page.getByRole('dialog', { name: 'Add notes' })
  await sheet.getByRole('textbox').fill('Back from holidays in May')
  const reading = await sandbox.fault({ path: '/api/customer/customer', hold: true, times: 6 })
  await press(sheet, 'Append')
  await press(sheet, 'Stop')
  await reading.release()
  await expect(sheet.getByRole('alert')).toHaveText('Stopped: added for 4, not for 2')
  await expect(sheet).toContainText('何雪梅, Arjun Nair')
  expect(await sandbox.calls('/api/customer/batchRemark')).toHaveLength(4)
})

test('whoever can take no more notes is named with the reason, and a deleted customer is left out', async ({
  page,
  sandbox,
}) => {
  await openCustomers(page)
  await choose(page, 'Marcus Pereira', '林晓雯')
  await press(page, 'Add note')
  const sheet = page.getByRole('dialog', { name: 'Add notes' })
  await sheet.getByRole('textbox').fill('Back from holidays in May')
  await sandbox.fault({ path: '/api/customer/customer', status: 404 })
  await press(sheet, 'Append')
  await expect(sheet.getByRole('alert')).toHaveText('Up to 3 notes')
  await expect(sheet).toContainText('1 selected')
})

test('a tag is added to all who were chosen', async ({ page, sandbox }) => {
  await openCustomers(page)
  await choose(page, 'Marcus Pereira')
  await page.goBack()
  await expect(page.getByRole('checkbox')).toHaveCount(0)
  await choose(page, 'Marcus Pereira', 'Wei Ling Tan')
  await press(page, 'Add tags')
  const sheet = page.getByRole('dialog', { name: 'Add tags' })
  await expect(sheet.getByRole('button', { name: 'Confirm' })).toBeDisabled()
  await sheet.getByRole('searchbox').fill('whole')
  await expect(sheet.getByRole('status').filter({ hasText: 'No matching tags' })).toBeVisible()
  await sheet.getByRole('searchbox').fill('hotel')
  await sheet.getByRole('button', { name: 'Hotel', exact: true }).click()
  await expectNoViolations(page)
  // The sheet closes before the list is loaded again.
  const reading = await sandbox.fault({ path: '/api/customer/customerList', hold: true })
  await sheet.getByRole('button', { name: 'Confirm' }).click()
  await expect(sheet).toBeHidden()
  await reading.release()
  for (const name of ['Marcus Pereira', 'Wei Ling Tan']) await expect(row(page, name)).toContainText('Hotel')
  await expect(page.getByRole('checkbox')).toHaveCount(0)
})

test('no customer moves from under a finger that chooses one after another', async ({ page }) => {
  await page.clock.install()
  await openCustomers(page)
  const next = row(page, 'Wei Ling Tan')
  const place = await next.boundingBox()
  await page.route('**/customerList?*', async (route) => {
    const response = await route.fetch()
    const json = (await response.json()) as { data: { list: unknown[] } }
    json.data.list.reverse()
    await route.fulfill({ response, json })
  })
  // The rows stay for a few seconds. Stop the page's clock, so that they aren't over too soon on a busy machine.
  await page.clock.pauseAt(Date.now() + 60_000)
  await choose(page, 'Hana Sato')
  const reloaded = page.waitForResponse('**/customerList?*')
  await lookElsewhere(page)
  await reloaded
  // The list must not change now, so there is no change to wait for.
  await page.waitForTimeout(1000)
  expect(await next.boundingBox()).toEqual(place)
  await page.clock.runFor(3000)
  await expect(page.locator('.windowed-row').first()).not.toContainText('Hana Sato')
})

test('a customer whose note failed is there, and only the note is sent again', async ({ page, sandbox }) => {
  await openCustomers(page)
  // The search would hide the new customer, so the app has to clear it.
  await page.getByRole('searchbox').fill('hana')
  await page.getByRole('button', { name: 'New customer' }).first().click()
  await press(page, 'Add customer An existing customer with the same name, phone or email will be updated.')
  const sheet = page.getByRole('dialog', { name: 'New customer' })
  await field(page, 'Customer name').fill('Ingrid "Inga" Osterby')
  await field(page, 'Email').fill('ingrid')
  await field(page, 'Customer notes').fill('Met at the fair')
  await sheet.getByRole('button', { name: 'Create customer' }).click()
  await expect(sheet).toContainText('Enter a valid email')
  await expectNoViolations(page)
  await field(page, 'Email').fill('ingrid@osterby.example')
  await sandbox.fault({ path: '/api/customer/batchRemark', status: 503 })
  await sheet.getByRole('button', { name: 'Create customer' }).click()
  await expect(sheet.getByRole('alert')).toContainText('The customer was saved, but notes failed.')
  await expect(field(page, 'Customer name')).toBeDisabled()
  await expect(row(page, 'Ingrid "Inga" Osterby')).toHaveCount(1)
  await sheet.getByRole('button', { name: 'Retry saving notes' }).click()
  await expect(sheet).toBeHidden()
  expect(await sandbox.calls('/api/customer/import')).toHaveLength(1)
})

test('contacts that are synced once are not sent again when the groups fail', async ({ page, sandbox }) => {
  await openCustomers(page)
  await page.getByRole('button', { name: 'New customer' }).first().click()
  await page.getByRole('button', { name: /^WeChat sync/ }).click()
  const sheet = page.getByRole('dialog', { name: 'WeChat sync' })
  await expect(sheet.getByRole('checkbox', { name: '凯思文售后' })).toBeDisabled()
  await sheet.getByRole('radio', { name: 'International' }).click()
  await sheet.getByRole('checkbox', { name: 'Kestwyn Living SG' }).click()
  await sheet.getByRole('button', { name: 'Next' }).click()
  await expect(sheet).toContainText('Kestwyn Living SG: This account is too old to be read.')
  await sheet.getByRole('button', { name: 'Previous' }).click()
  await expect(sheet.getByRole('radio', { name: 'International' })).toBeChecked()
  await sheet.getByRole('checkbox', { name: 'Kestwyn Living SG' }).click()
  await sheet.getByRole('checkbox', { name: '凯思文窗饰' }).click()
  await expectNoViolations(page)

  await sheet.getByRole('button', { name: 'Next' }).click()
  await expect(sheet).toContainText('Contacts 100')
  await expect(sheet).toContainText('Only the records loaded so far will sync.')
  await expectNoViolations(page)
  const more = sheet.getByRole('button', { name: 'Load more' })
  await sandbox.fault({ path: '/api/customer/sync/wechat/contacts/preview', status: 500 })
  await more.click()
  await expect(sheet.getByRole('alert')).toHaveText('Request failed. Retry.')
  await expect(sheet).toContainText('Contacts 100')
  await more.click()
  await expect(sheet).toContainText('Contacts 200')
  await more.click()
  await expect(sheet).toContainText('Contacts 230')
  await expect(more).toHaveCount(0)

  await sandbox.fault({ path: '/api/customer/sync/wechat/groups/confirm', status: 500 })
  await sheet.getByRole('button', { name: 'Sync', exact: true }).click()
  await expect(sheet.getByRole('button', { name: 'Close' })).toBeDisabled()
  await expect(sheet.getByRole('alert')).toContainText('Contacts are synced, but groups failed')
  await sheet.getByRole('button', { name: 'Sync', exact: true }).click()
  await sheet.getByRole('button', { name: 'View groups' }).click()
  await expect(row(page, '面料选样群')).toBeVisible()
  expect(await sandbox.calls('/api/customer/sync/wechat/contacts/confirm')).toHaveLength(1)
})
