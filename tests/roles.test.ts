import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const rolePath = '/api/role/permissionRole'
const card = (page: Page, name: string) => page.locator('article').filter({ hasText: name })
const menu = (page: Page, name: string) => page.getByRole('checkbox', { name: new RegExp(`^${name}`) })
const openRole = (page: Page, id: number, account?: string) =>
  openSignedIn(page, `/pages/resource-detail/index?resource=roles&id=${id}`, account)

/** A colleague adds a menu to the draft of the role, in another window. */
async function tickElsewhere(page: Page, name: string) {
  const other = await page.context().newPage()
  await other.goto(page.url())
  await menu(other, name).click()
  await press(other, 'Save draft')
  await expect(other.getByRole('contentinfo').getByRole('status')).toHaveText('Draft saved')
  await other.close()
}

test('a failed save keeps the choice, and nothing can be changed while it is saved', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/resource/index?resource=roles')
  await expect(card(page, 'Service agent')).toBeVisible()
  await expectNoViolations(page)
  await card(page, 'Service agent').getByRole('button').first().click()
  await expect(page.getByText('2/11 enabled')).toBeVisible()
  await expectNoViolations(page)
  await menu(page, 'Conversations').click()
  await menu(page, 'Conversations').click()
  await expect(page.getByRole('button', { name: 'Save draft' })).toBeDisabled()
  await sandbox.fault({ method: 'POST', path: `${rolePath}/publish`, status: 403, body: {} })
  await press(page, 'Publish')
  await expect(page.getByRole('alert')).toBeVisible()
  await lookElsewhere(page)
  await expect(page.getByRole('alert')).toBeHidden()

  const search = page.getByPlaceholder('Search menus')
  await search.fill('channel')
  await page.getByRole('tab', { name: 'Data scope' }).click()
  await page.getByRole('tab', { name: 'Menus' }).click()
  await expect(search).toHaveValue('channel')
  await menu(page, 'Channels').click()
  await search.fill('')

  const { release } = await sandbox.fault({
    method: 'PUT',
    path: `${rolePath}/draft`,
    hold: true,
    status: 503,
  })
  await press(page, 'Save draft')
  await expect(menu(page, 'Tags')).toBeDisabled()
  await release()
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(menu(page, 'Channels')).toBeChecked()
  // The save has failed, but the server may have stored the new choice. So the original choice counts as a change.
  await menu(page, 'Channels').click()
  await expect(page.getByRole('button', { name: 'Save draft' })).toBeEnabled()
  await menu(page, 'Channels').click()

  // The phone's Back also asks before it discards the choice.
  await page.goBack()
  await press(page, 'Keep editing')
  await press(page, 'Publish')
  await expect(page.getByRole('contentinfo').getByRole('status')).toHaveText('Published')
  await expect(page.getByRole('button', { name: 'Save draft' })).toBeDisabled()
  await page.reload()
  await expect(menu(page, 'Channels')).toBeChecked()

  // Without a change, publishing doesn't save the draft again.
  const before = (await sandbox.calls(rolePath)).filter(({ method }) => method === 'PUT').length
  await press(page, 'Publish')
  await expect(page.getByRole('contentinfo').getByRole('status')).toHaveText('Published')
  expect((await sandbox.calls(rolePath)).filter(({ method }) => method === 'PUT')).toHaveLength(before)
})

test('a draft that somebody else changed goes live only after a look at it', async ({ page, sandbox }) => {
  await openRole(page, 63)
  await expect(page.getByText('2/11 enabled')).toBeVisible()
  await tickElsewhere(page, 'Roles & access')
  await menu(page, 'Channels').click()
  await press(page, 'Publish')
  await expect(page.getByRole('alert')).toHaveText(
    'Somebody else has just changed this. Check it and try again.',
  )
  // The draft now has the changes of both users.
  await expect(menu(page, 'Roles & access')).toBeChecked()
  await expect(menu(page, 'Channels')).toBeChecked()
  expect((await sandbox.calls(rolePath)).some(({ path }) => path.endsWith('publish'))).toBe(false)
  // The role is published, and only the answer is lost.
  await sandbox.fault({ path: `${rolePath}/publish`, after: true, cut: true })
  await press(page, 'Publish')
  await expect(page.getByRole('contentinfo').getByRole('status')).toHaveText('Published')

  // A colleague saves the draft after the user's save and before its publication. The app must not publish the
  // colleague's changes before the user has seen them.
  await menu(page, 'Channels').click()
  const draft = { method: 'PUT', path: `${rolePath}/draft` }
  const { release } = await sandbox.fault({ ...draft, after: true, hold: true })
  const sent = page.waitForRequest((request) => request.method() === 'PUT')
  await press(page, 'Publish')
  await sent
  await tickElsewhere(page, 'Tags')
  await release()
  await expect(page.getByRole('alert')).toHaveText(/^Somebody else has just changed this\./)
  await expect(menu(page, 'Tags')).toBeChecked()
})

test('a draft that was long on its way doesn’t undo what was published since', async ({ page, sandbox }) => {
  await openRole(page, 63)
  await menu(page, 'Roles & access').click()
  const draft = await sandbox.fault({ method: 'PUT', path: `${rolePath}/draft`, hold: true })
  await press(page, 'Publish')
  await expect(menu(page, 'Roles & access')).toBeDisabled()
  const other = await page.context().newPage()
  await other.goto(page.url())
  await menu(other, 'Channels').click()
  await press(other, 'Publish')
  await expect(other.getByRole('contentinfo').getByRole('status')).toHaveText('Published')
  await other.close()
  await draft.release()
  await expect(page.getByRole('alert')).toHaveText(
    'Somebody else has just changed this. Check it and try again.',
  )
  expect((await sandbox.calls(rolePath)).filter(({ path }) => path.endsWith('publish'))).toHaveLength(1)
})

test('nobody grants more than they hold', async ({ page, sandbox }) => {
  const menuKeys = ['conversation', 'customer', 'settings.role']
  await sandbox.fault({
    path: '/api/menu/getMenu',
    status: 200,
    body: { code: 0, data: { permissionMode: 'enforced', menuKeys, dataScope: 'team' } },
  })
  await openRole(page, 63)
  await expect(menu(page, 'Channels')).toBeDisabled()
  await page.getByRole('checkbox', { name: 'Select all' }).click()
  await expect(page.getByText('3/11 enabled')).toBeVisible()
  await page.getByRole('tab', { name: 'Data scope' }).click()
  await expect(page.getByRole('radio', { name: /^Platform-wide/ })).toBeDisabled()
  await page.getByRole('radio', { name: /^Assigned teams/ }).click()
  await expect(page.getByRole('button', { name: 'Publish' })).toBeEnabled()

  // Tapping the role that is already open only closes the sheet.
  await press(page, 'Change role')
  await page.getByRole('dialog').locator('[aria-current]').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  // This role has more rights than the user, who can neither save nor delete it.
  await press(page, 'Change role')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Bookkeeping/ })
    .click()
  await press(page, 'Discard changes')
  await expect(page.getByText('1/11 enabled')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Publish' })).toBeDisabled()
  await expect(page.getByRole('button', { name: 'Delete role' })).toBeDisabled()
})

test('a role whose answer was lost is not made twice, and goes only while nobody has it', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/resource/index?resource=roles')
  await press(page, 'New')
  await field(page, 'Role name').fill('Fitter')
  await field(page, 'Role code').fill('1fitter')
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toHaveText('Use letters, numbers, underscores or hyphens')
  await field(page, 'Role code').fill('fitter')
  await expectNoViolations(page)
  await sandbox.fault({ method: 'POST', path: rolePath, after: true, status: 504 })
  await press(page, 'Confirm')
  await expect(page.getByText('Unpublished role. No access granted yet.')).toBeVisible()
  expect((await sandbox.calls(rolePath)).filter(({ method }) => method === 'POST')).toHaveLength(1)

  await press(page, 'Delete role')
  const answer = { role: { ID: 70, RoleType: 'custom', DraftDataScope: 'self' }, assignedUserCount: 1 }
  await sandbox.fault({ method: 'GET', path: rolePath, status: 200, body: { code: 0, data: answer } })
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: 'Delete role' }).click()
  await expect(sheet.getByRole('alert')).toContainText('This role is assigned to members.')
  expect((await sandbox.calls(rolePath)).some(({ method }) => method === 'DELETE')).toBe(false)
  await sheet.getByRole('button', { name: 'Delete role' }).click()
  await expect(page.getByRole('main').getByText('9 roles')).toBeVisible()
})

test('where roles decide nothing yet, they can only be looked at', async ({ page }) => {
  await openRole(page, 63, 'elaine.tan@kestwyn.example')
  await expect(menu(page, 'Conversations')).toBeDisabled()
  await expect(page.getByRole('button', { name: 'Publish' })).toBeDisabled()
})
