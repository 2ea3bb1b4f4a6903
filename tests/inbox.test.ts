import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere, putFinger, setClock, swipe } from './phone'

const listPath = '/api/conversation/conversationList'
const row = (page: Page, name: string) => page.locator('.windowed-row').filter({ hasText: name })
const openInbox = async (page: Page) => {
  await openSignedIn(page, '/pages/inbox/index')
  await expect(row(page, 'Hana Sato')).toBeVisible()
}

test('a swiped chat can be pinned, handed over and completed', async ({ page, sandbox }) => {
  await openInbox(page)
  await expectNoViolations(page)
  const chat = row(page, 'Osterby Hotels')
  await swipe(page, chat, -180, 0)
  await chat.getByRole('button', { name: 'Assign' }).click()
  const sheet = page.getByRole('dialog', { name: 'Assign chats' })
  await sheet.getByRole('radio', { name: 'Assign person' }).click()
  await sheet.getByRole('radio', { name: 'Daniel Koh' }).click()
  await expectNoViolations(page)
  // The server assigns the chat, but its answer is lost. The app sees the result in the list and shows no error.
  await sandbox.fault({ path: '/api/conversation/assign', after: true, cut: true })
  await sheet.getByRole('button', { name: 'Confirm' }).click()
  await expect(sheet).toBeHidden()
  await expect(chat).toContainText('Daniel Koh')

  await sandbox.fault({ path: '/api/conversation/pin', after: true, cut: true })
  await swipe(page, chat, -180, 0)
  await chat.getByRole('button', { name: 'Pin chat' }).click()
  await expect(page.getByRole('button', { name: 'Pinned chats · 3' })).toBeVisible()

  // If the server refuses, the app shows the server's message until the next refresh, and the row doesn't change.
  await sandbox.fault({
    path: '/api/conversation/reception',
    status: 409,
    body: { msg: 'Somebody else answers.' },
    times: 2,
  })
  await swipe(page, chat, -180, 0)
  await chat.getByRole('button', { name: 'Complete' }).click()
  await expect(page.getByRole('alert')).toHaveText('Somebody else answers.')
  await swipe(page, row(page, 'Hana Sato'), 0, 200)
  await expect(page.getByRole('alert')).toBeHidden()
  await chat.getByRole('button', { name: 'Complete' }).click()
  await expect(page.getByRole('alert')).toHaveText('Somebody else answers.')
  // While a row's actions are open, a tap on any row closes the actions and the message, but opens no chat.
  await row(page, 'Hana Sato').getByRole('button', { name: 'Hana Sato' }).first().click()
  await expect(page.getByRole('alert')).toBeHidden()
  await sandbox.fault({ path: '/api/conversation/reception', after: true, cut: true })
  await swipe(page, chat, -180, 0)
  await chat.getByRole('button', { name: 'Complete' }).click()
  await expect(chat).toContainText('Completed')
  await expect(chat.getByRole('button', { name: 'Reopen' })).toBeHidden()
  await expect(page.getByRole('alert')).toBeHidden()

  // After the first tap on "Pinned chats", a chat moves to where this button was. The second tap must not open the
  // chat.
  const pinned = page.getByRole('button', { name: 'Pinned chats' })
  await pinned.dblclick()
  await expect(pinned).toHaveAttribute('aria-expanded', 'false')
  await expect(page).toHaveURL(/inbox/)
})

test('of several chosen chats, those that fail stay chosen', async ({ page, sandbox }) => {
  await openInbox(page)
  await press(page, 'Bulk actions')
  await expect(page.getByRole('button', { name: 'Select all' })).toBeVisible()
  // These buttons aren't shown below search results: they would change the chats in the list behind.
  await press(page, 'Search chats')
  await expect(page.getByRole('button', { name: 'Select all' })).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('button', { name: 'Select all' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('button', { name: 'Select all' })).toBeHidden()
  await press(page, 'Bulk actions')
  for (const name of ['Marcus Pereira', 'Wei Ling Tan']) await row(page, name).getByRole('checkbox').click()
  // A swipe doesn't end the selection.
  await swipe(page, row(page, 'Marcus Pereira'), 130, 0)
  await sandbox.fault({ path: '/api/conversation/reception', status: 500 })
  await press(page, 'Complete')
  await expect(row(page, 'Wei Ling Tan')).toContainText('Completed')
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1)
  await expect(row(page, 'Marcus Pereira').getByRole('checkbox')).toBeChecked()
  await expect(page.getByRole('alert')).toBeVisible()

  // The user assigns the failed chat instead. Each error disappears as soon as it is out of date.
  await press(page, 'Assign')
  const sheet = page.getByRole('dialog', { name: 'Assign chats' })
  await sheet.getByRole('radio', { name: 'Assign person' }).click()
  await sheet.getByRole('radio', { name: 'Daniel Koh' }).click()
  await sandbox.fault({ path: '/api/conversation/assign', status: 400, body: { msg: 'Daniel is away.' } })
  await press(sheet, 'Confirm')
  await expect(sheet.getByRole('alert')).toHaveText('Daniel is away.')
  await sheet.getByRole('radio', { name: 'Mia Chen' }).click()
  await expect(sheet.getByRole('alert')).toBeHidden()
  await press(sheet, 'Confirm')
  await expect(sheet).toBeHidden()
  await expect(page.getByRole('alert')).toBeHidden()

  await row(page, 'Marcus Pereira').getByRole('checkbox').click()
  await press(page, 'Complete')
  await expect(row(page, 'Marcus Pereira')).toContainText('Completed')
  await expect(page.getByRole('button', { name: 'Select all' })).toBeHidden()

  // The user also learns of a failure that comes after they have left the selection.
  await press(page, 'Bulk actions')
  await row(page, 'Osterby Hotels').getByRole('checkbox').click()
  const slow = await sandbox.fault({ path: '/api/conversation/reception', status: 500, hold: true })
  await press(page, 'Complete')
  await press(page, 'Cancel')
  await slow.release()
  await expect(page.getByRole('alert')).toBeVisible()

  // Chats that the user chooses while others are being completed stay chosen.
  await press(page, 'Bulk actions')
  await row(page, 'Osterby Hotels').getByRole('checkbox').click()
  const slower = await sandbox.fault({ path: '/api/conversation/reception', hold: true })
  await press(page, 'Complete')
  await row(page, 'Hana Sato').getByRole('checkbox').click()
  await slower.release()
  await expect(row(page, 'Osterby Hotels')).toContainText('Completed')
  await expect(row(page, 'Hana Sato').getByRole('checkbox')).toBeChecked()
})

test('teams whose names only differ at the end can be told apart', async ({ page, sandbox }) => {
  const name = 'Customer service and installation for hotels'
  const teams = ['west', 'east'].map((side, at) => ({ teamId: 11 + at, teamName: `${name}, ${side}` }))
  await sandbox.fault({
    path: '/api/conversation/assignmentTargets',
    body: { code: 0, data: { teams, members: [] } },
  })
  await openInbox(page)
  await swipe(page, row(page, 'Osterby Hotels'), -180, 0)
  await row(page, 'Osterby Hotels').getByRole('button', { name: 'Assign' }).click()
  await page.getByRole('radio', { name: 'Assign team' }).click()
  const names = page.getByRole('dialog').getByText(name)
  await expect(names).toHaveCount(2)
  expect(
    await names.evaluateAll((texts) => texts.every((text) => text.scrollWidth <= text.clientWidth)),
  ).toBe(true)
})

test('filters by agent, tag and state, and shows that it does', async ({ page, sandbox }) => {
  await openInbox(page)
  await press(page, 'Filter')
  const sheet = page.getByRole('dialog', { name: 'Filter chats' })
  await sheet.getByRole('button', { name: 'Mia Chen' }).click()
  // A phone's keyboard adds a space after a suggested word.
  await field(sheet, 'Channel / account').fill('0100 ')
  await sheet.getByRole('searchbox').fill('motor')
  await expect(sheet.getByText('Lifecycle')).toBeHidden()
  await sheet.getByRole('button', { name: 'Motorised' }).click()
  await expect(sheet.getByRole('button', { name: 'Remove tag Motorised' })).toBeVisible()
  await expectNoViolations(page)
  await sheet.getByRole('button', { name: 'Confirm' }).click()
  await expect(row(page, 'Osterby Hotels')).toBeHidden()
  await expect(row(page, 'Hana Sato')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Filter' })).toHaveAttribute('aria-pressed', 'true')
  const last = (await sandbox.calls(listPath)).at(-1)
  expect(last?.query).toMatch(/labelIds=\d+/)
  expect(decodeURIComponent(last?.query ?? '')).toContain('currentManagerIds[]=4021')
})

test('a chat is unpinned among the pinned ones, also when only the answer gets lost', async ({
  page,
  sandbox,
}) => {
  await openInbox(page)
  await page.getByRole('button', { name: 'Group chats' }).first().click()
  await page.getByRole('tab', { name: 'Pinned' }).click()
  await expect(page.locator('.windowed-row')).toHaveCount(2)
  await sandbox.fault({ path: '/api/conversation/pin', after: true, cut: true })
  const chat = row(page, 'Hana Sato')
  await swipe(page, chat, -180, 0)
  await chat.getByRole('button', { name: 'Unpin chat' }).click()
  await expect(chat).toHaveCount(0)
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('searches names and messages, and comes back to the same place', async ({ page, sandbox }) => {
  await openInbox(page)
  await press(page, 'Search chats')
  await page.getByRole('searchbox').fill('hana')
  await expect(page.getByRole('heading', { name: 'Customer names (1)' })).toBeVisible()
  await page.getByRole('searchbox').fill('oak')
  await expect(page.getByRole('heading', { name: /^Messages \(\d+\)$/ })).toBeVisible()
  await expect(page.getByText('oak', { exact: true }).first()).toBeVisible()
  await expectNoViolations(page)
  await page.getByRole('button', { name: 'Hana Sato' }).first().click()
  await expect(page.getByRole('heading', { name: 'Hana Sato' })).toBeVisible()
  await sandbox.hearFrom(801, 'The oak one, please')
  await page.goBack()
  await expect(page.getByRole('searchbox')).toHaveValue('oak')
  await expect(page.getByText('The oak one, please').filter({ visible: true })).toBeVisible()
  await page.goBack()
  await expect(row(page, 'Hana Sato')).toBeVisible()
  await press(page, 'Search chats')
  await press(page, 'Cancel')
  await expect(row(page, 'Hana Sato')).toBeVisible()

  await page.locator('[aria-posinset="12"]').scrollIntoViewIfNeeded()
  await expect(row(page, 'Hana Sato')).not.toBeInViewport()
  await press(page, 'Search chats')
  await press(page, 'Cancel')
  await expect(page.locator('[aria-posinset="12"]')).toBeInViewport()

  // Another tab starts with its first chat, however far the user had scrolled.
  await page.getByRole('tab', { name: 'Mine' }).click()
  await expect(row(page, 'Hana Sato')).toBeInViewport()
})

test('the search fills the list’s width on a computer, too', async ({ page }) => {
  await page.setViewportSize({ width: 1920, height: 1000 })
  await openInbox(page)
  const search = page.getByRole('button', { name: 'Search chats' })
  await expect.poll(async () => (await search.boundingBox())?.width).toBeGreaterThan(500)
  await search.click()
  const words = page.getByRole('searchbox')
  await expect.poll(async () => (await words.boundingBox())?.width).toBeGreaterThan(500)
})

test('no chat moves from under a finger that chooses one after another', async ({ page, sandbox }) => {
  await openInbox(page)
  await press(page, 'Bulk actions')
  const next = row(page, 'Wei Ling Tan')
  const place = await next.boundingBox()
  const finger = await putFinger(page, row(page, 'Osterby Hotels'))
  await sandbox.hearFrom(813, 'Are you there?')
  // The list must not change now, so there is no change to wait for.
  await page.waitForTimeout(1000)
  await finger.lift()
  await expect(row(page, 'Osterby Hotels').getByRole('checkbox')).toBeChecked()
  expect(await next.boundingBox()).toEqual(place)
  await expect(row(page, 'Are you there?')).toBeVisible()
})

test('a finger on its way to a chat opens that one, also when another has just taken its place', async ({
  page,
  sandbox,
}) => {
  await openInbox(page)
  const meant = row(page, 'Osterby Hotels')
  const { x = 0, y = 0 } = (await meant.boundingBox()) ?? {}
  await sandbox.hearFrom(813, 'Are you there?')
  await expect(row(page, 'Are you there?')).toBeVisible()
  expect((await meant.boundingBox())?.y).toBeGreaterThan(y)
  await setClock(page, 0)
  await page.touchscreen.tap(x + 200, y + 20)
  await expect(page.getByRole('heading', { name: 'Osterby Hotels' })).toBeVisible()
})

test('a burst of news costs one reload, and the counts follow', async ({ page, sandbox }) => {
  await openInbox(page)
  // The list is loaded a second time when the socket connects. Wait for that.
  await expect.poll(async () => (await sandbox.calls(listPath)).length).toBeGreaterThan(1)
  const before = (await sandbox.calls(listPath)).length
  for (let news = 0; news < 5; news++) await sandbox.pushFrame({ type: 'new_message', content: {} })
  await expect.poll(async () => (await sandbox.calls(listPath)).length).toBeGreaterThan(before)
  await press(page, 'Choose channel')
  await sandbox.pushFrame({ type: 'conversation_stat', content: { whatsapp: 120, web: 3, website: 4 } })
  const sheet = page.getByRole('dialog', { name: 'Choose channel' })
  await expect(sheet.getByRole('button', { name: 'WhatsApp' })).toContainText('99+')
  await expect(sheet.getByRole('button', { name: 'Website' })).toContainText('7')
  expect((await sandbox.calls(listPath)).length).toBeLessThan(before + 5)
})

test('news that can not be read move nothing under the reader', async ({ page, sandbox }) => {
  await openInbox(page)
  // The list is loaded a second time when the socket connects. Wait for that.
  await expect.poll(async () => (await sandbox.calls(listPath)).length).toBeGreaterThan(1)
  const read = page.locator('[aria-posinset="12"]')
  await read.scrollIntoViewIfNeeded()
  const place = (await read.boundingBox())?.y
  await page.route(`**${listPath}?*`, (route) => route.fulfill({ status: 503 }))
  await sandbox.pushFrame({ type: 'new_message', content: {} })
  await expect(page.getByRole('button', { name: 'Retry' })).toBeAttached()
  expect((await read.boundingBox())?.y).toBe(place)

  // The error disappears together with two of the chats above.
  await page.route(`**${listPath}?*`, async (route) => {
    const response = await route.fetch()
    const json = (await response.json()) as { data: { list: unknown[] } }
    if (route.request().url().includes('page=1&')) json.data.list.splice(4, 2)
    await route.fulfill({ response, json })
  })
  await lookElsewhere(page)
  await expect(page.getByRole('button', { name: 'Retry' })).toBeHidden()
  expect((await page.locator('[aria-posinset="10"]').boundingBox())?.y).toBe(place)
})

test('a chat opens at once with what its row says, and again as it was left', async ({ page, sandbox }) => {
  await openInbox(page)
  const { release } = await sandbox.fault({ path: '/api/conversation/detail', hold: true })
  await row(page, 'Hana Sato').getByRole('button', { name: 'Hana Sato' }).first().click()
  await expect(page.getByRole('heading', { name: 'Hana Sato' })).toBeVisible()
  await expect(page.getByRole('main').getByText('+65 8000 0100')).toBeVisible()
  await expect(page.getByRole('textbox', { name: 'Message' })).toBeHidden()
  await release()
  await expect(page.getByText('Both 1.2 m, and 1.4 m high')).toBeVisible()

  await page.goBack()
  await sandbox.hearFrom(801, 'Hello?')
  const again = await sandbox.fault({ path: '/api/conversation/detail', hold: true })
  await row(page, 'Hana Sato').getByRole('button', { name: 'Hana Sato' }).first().click()
  await expect(page.getByText('Both 1.2 m, and 1.4 m high')).toBeVisible()
  await again.release()
  await expect(page.locator('.bubble').last()).toHaveText('Hello?')
})
