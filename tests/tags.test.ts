import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press, pressToClose } from './controls'
import { lookElsewhere } from './phone'

const groupsPath = '/api/label/manage/groups'
const card = (page: Page, name: string) => page.locator('.windowed-row').filter({ hasText: name })
const openTags = async (page: Page, account?: string) => {
  await openSignedIn(page, '/pages/resource/index?resource=tags', account)
  await expect(card(page, 'Curtains')).toBeVisible()
}

test('a group that was made is not made twice, whatever fails afterwards', async ({ page, sandbox }) => {
  await openTags(page)
  await expectNoViolations(page)
  await press(page, 'New tag group')
  const sheet = page.getByRole('dialog', { name: 'New tag group' })
  await field(page, 'Group name').fill('Rooms')
  await sheet.getByRole('button', { name: 'Save' }).click()
  await expect(sheet.getByRole('alert')).toHaveText('A group with this name already exists')
  await field(page, 'Group name').fill('Gardens')
  await expectNoViolations(page)
  // The group is made, but the server answers with an error.
  await sandbox.fault({ method: 'POST', path: groupsPath, after: true, status: 503 })
  await sheet.getByRole('button', { name: 'Save' }).click()
  await expect(sheet).toBeHidden()
  await expect(page.getByRole('button', { name: /^Gardens/ })).toBeVisible()
  expect(await sandbox.writes(groupsPath)).toHaveLength(1)

  await press(page, 'Group actions')
  await press(page, 'Edit tag group')
  await field(page, 'Group name').fill('Gardens & terraces')
  await sandbox.fault({ method: 'GET', path: groupsPath, status: 500 })
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await press(page, 'Retry')
  await expect(page.getByRole('button', { name: /^Gardens & terraces/ })).toBeVisible()
})

test('a new group is shown at once, also if the server tells its number', async ({ page }) => {
  await openTags(page)
  await page.route(`**${groupsPath}`, async (route) => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: object }
    await route.fulfill({ response, json: { ...answer, data: { id: 77, ...answer.data } } })
  })
  await press(page, 'New tag group')
  await field(page, 'Group name').fill('Gardens')
  await press(page, 'Save')
  await expect(page.getByRole('button', { name: /^Gardens/ })).toBeVisible()
})

test('tags are made, moved and switched off, and those of a deleted group stay', async ({
  page,
  sandbox,
}) => {
  await openTags(page)
  await press(page, 'New tag')
  await field(page, 'Tag name').fill('Awnings')
  await page.keyboard.press('Escape')
  await press(page, 'Keep editing')
  await pressToClose(page, 'Save')
  await page.getByRole('searchbox').fill('awn')
  await expect(page.getByText('1 tag')).toBeVisible()

  await card(page, 'Awnings').getByRole('button', { name: 'Disable' }).click()
  await press(page, 'Confirm')
  await expect(card(page, 'Awnings')).toContainText('Disabled')
  await card(page, 'Awnings').getByRole('button', { name: 'Move group' }).click()
  const sheet = page.getByRole('dialog', { name: 'Move to group' })
  await sheet.getByRole('searchbox').fill('fair')
  await sheet.getByRole('button', { name: /^Fairs/ }).click()
  await expectNoViolations(page)
  await sheet.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('0 tags')).toBeVisible()

  await page.getByRole('button', { name: /^Interest/ }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Fairs/ })
    .click()
  await expect(card(page, 'Awnings')).toBeVisible()
  // A tap on the group that is already shown closes the sheet, too.
  await page.getByRole('button', { name: /^Fairs/ }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Fairs/ })
    .click()
  await press(page, 'Group actions')
  await press(page, 'Delete tag group')
  // The group is deleted, but the server answers with an error.
  await sandbox.fault({ method: 'DELETE', path: `${groupsPath}/*`, after: true, status: 503 })
  await press(page, 'Confirm')
  await page.getByRole('button', { name: /^Interest/ }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Ungrouped/ })
    .click()
  await expect(card(page, 'Awnings')).toBeVisible()
})

test('a group that is chosen while all are read anew stays chosen', async ({ page, sandbox }) => {
  await openTags(page)
  const reading = await sandbox.fault({ method: 'GET', path: groupsPath, hold: true })
  await card(page, 'Curtains').getByRole('button', { name: 'Disable' }).click()
  await press(page, 'Confirm')
  await page.getByRole('button', { name: /^Interest/ }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Fairs/ })
    .click()
  const answer = page.waitForResponse((reply) => reply.url().includes(`${groupsPath}?`))
  await reading.release()
  await answer
  await press(page, 'New tag')
  await expect(page.getByRole('dialog')).toContainText('Fairs')
})

test('groups keep the order that they were given', async ({ page }) => {
  await openTags(page)
  await press(page, 'Reorder')
  await expect(page.getByRole('button', { name: 'Move up · Interest' })).toBeDisabled()
  await press(page, 'Move up · Rooms')
  await press(page, 'Move up · Rooms')
  await expectNoViolations(page)
  await press(page, 'Save')
  await page.getByRole('button', { name: /^Interest/ }).click()
  const first = page.getByRole('dialog').getByRole('listitem').first()
  await expect(first).toContainText('Rooms')
})

test('the platform’s own tags are found in the user’s language, and its tagging can be stopped', async ({
  page,
  sandbox,
}) => {
  await openTags(page)
  await page.getByRole('tab', { name: 'System tags' }).click()
  await page.getByRole('searchbox').fill('prospect')
  await expect(page.getByText('1 tag')).toBeVisible()
  await expect(card(page, 'Prospect').getByRole('button')).toHaveCount(0)

  const tagging = page.getByRole('switch', { name: 'Dynamic tagging switch' })
  await tagging.click()
  // Meanwhile, a colleague has changed the switch.
  await sandbox.fault({
    method: 'PUT',
    path: '/api/label/tagging/config',
    status: 409,
    body: { msg: 'Changed' },
  })
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toHaveText('Changed')
  await press(page, 'Cancel')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await expect(tagging).toBeChecked()
  await tagging.click()
  await press(page, 'Confirm')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(tagging).not.toBeChecked()

  const { release } = await sandbox.fault({
    method: 'PUT',
    path: '/api/label/tagging/config',
    status: 500,
    body: { msg: 'Busy' },
    hold: true,
  })
  await tagging.click()
  // The answer comes while a sheet is open and the user looks at another app.
  await press(page, 'New tag')
  await lookElsewhere(page, async () => {
    await release()
    await expect(tagging).toBeEnabled()
  })
  await press(page.getByRole('dialog'), 'Close')
  await expect(page.getByRole('alert')).toContainText('Busy')
  await press(page, 'Retry')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await tagging.click()
  await expect(tagging).toBeChecked()
})

test('one retry loads both the groups and the switch for automatic tags', async ({ page, sandbox }) => {
  await sandbox.fault({ path: groupsPath, status: 500 })
  await sandbox.fault({ path: '/api/label/tagging/config', status: 500 })
  await openSignedIn(page, '/pages/resource/index?resource=tags')
  await expect(page.getByRole('alert')).toBeVisible()
  await press(page.getByRole('status').filter({ hasText: 'Request failed' }), 'Retry')
  await expect(card(page, 'Curtains')).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('members without the right see the switch, but can’t turn it', async ({ page }) => {
  await openTags(page, 'daniel.koh@kestwyn.example')
  await expect(page.getByRole('switch')).toBeDisabled()
})
