import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const row = (page: Page, name: string) => page.locator('.member').filter({ hasText: name })
const openMembers = async (page: Page, account?: string) => {
  await openSignedIn(page, '/pages/resource/index?resource=users', account)
  await expect(row(page, 'Mia Chen')).toBeVisible()
}

test('names don’t wait for roles and teams, and one that can’t be read spoils no other', async ({
  page,
  sandbox,
}) => {
  const teams = await sandbox.fault({ path: '/api/team/teamList', hold: true })
  await sandbox.fault({ path: '/api/user/permissionRoles', status: 500 })
  await sandbox.fault({ path: '/api/user/permissionRoles', body: { code: 0, data: {} } })
  await openMembers(page)
  await expect(row(page, 'Joanne Lim')).toContainText('Showroom lead / Marketing')
  await expect(page.getByText('Unable to load roles')).toHaveCount(2)
  await teams.release()
  await expect(row(page, 'Joanne Lim')).toContainText('Installation · My team')
  await expect(row(page, '周建平')).toContainText('Role #58')
  await expect(page.getByText('Total 34')).toBeVisible()
  await expectNoViolations(page)
  await page.keyboard.press('End')
  await expect(row(page, '4128')).toContainText('Service agent')
})

test('one more try brings back all that failed with the list', async ({ page, sandbox }) => {
  const paths = ['/api/user/userList', '/api/user/assignableRoles', '/api/team/teamList']
  for (const path of paths) await sandbox.fault({ path, status: 500 })
  const failures = paths.map((path) => page.waitForResponse((reply) => reply.url().includes(path)))
  await openSignedIn(page, '/pages/resource/index?resource=users')
  await Promise.all(failures)
  await press(page, 'Retry')
  await expect(row(page, 'Joanne Lim')).toContainText('Showroom lead / Marketing')
  await expect(row(page, 'Joanne Lim')).toContainText('Installation · My team')
})

test('only what was changed of a member is saved, and a failed step alone is repeated', async ({
  page,
  sandbox,
}) => {
  await openMembers(page)
  await row(page, 'Joanne Lim').click()
  await field(page, 'Name').fill('Joanne Lim-Tan')
  await page.getByRole('button', { name: 'Role Showroom lead / Marketing' }).click()
  await expect(page.getByRole('dialog').getByText('Service agent')).toBeVisible()
  await page.getByRole('dialog').getByText('Service agent').click()
  await press(page, 'Confirm')
  await expect(page.getByText('My data').last()).toBeVisible()
  await expectNoViolations(page)
  await sandbox.fault({ method: 'PUT', path: '/api/user/permissionRoles', status: 503 })
  await press(page, 'Save member')
  await expect(page.getByRole('alert')).toContainText('Some settings were saved.')
  await expect(page.getByText('Done', { exact: true })).toHaveCount(0)
  await press(page, 'Save member')
  await expect(page.getByText('Done', { exact: true })).toBeVisible()
  await expect(row(page, 'Joanne Lim-Tan')).toContainText('Service agent')
  const writes = (await sandbox.calls('/api/user/')).filter(({ method }) => method === 'PUT')
  expect(writes.map(({ path }) => path)).toEqual([
    '/api/user/user',
    '/api/user/permissionRoles',
    '/api/user/permissionRoles',
  ])
})

test('a role that this administrator may not give stays with whoever holds it', async ({ page, sandbox }) => {
  await openMembers(page)
  await row(page, '周建平').click()
  await page.getByRole('button', { name: /^Role / }).click()
  await page.getByRole('dialog').getByText('Marketing', { exact: true }).click()
  await press(page, 'Confirm')
  await press(page, 'Save member')
  await expect(row(page, '周建平')).toContainText('Marketing / Role #58')

  // Meanwhile, a colleague has taken role 58 away from this member. Saving must not give it back.
  await row(page, '周建平').click()
  await page.getByRole('button', { name: /^Role / }).click()
  await page.getByRole('dialog').getByText('Service agent', { exact: true }).click()
  await press(page, 'Confirm')
  const none = { code: 0, data: { roleIds: null } }
  await sandbox.fault({ method: 'GET', path: '/api/user/permissionRoles', times: 99, body: none })
  await press(page, 'Save member')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const writes = await sandbox.writes('/api/user/permissionRoles')
  const anyRole: unknown = expect.any(Number)
  expect(writes.map(({ body }) => body)).toMatchObject([{ roleIds: [anyRole, 58] }, { roleIds: [anyRole] }])
})

test('a name can be changed even if the roles can’t be read', async ({ page, sandbox }) => {
  await openMembers(page)
  await sandbox.fault({ path: '/api/user/assignableRoles', status: 403 })
  await row(page, 'Joanne Lim').click()
  await expect(page.getByRole('alert')).toHaveText('Unable to load roles')
  await field(page, 'Name').fill('Joanne Lim-Tan')
  await press(page, 'Retry')
  await expect(page.getByRole('button', { name: 'Role Showroom lead / Marketing' })).toBeVisible()
  await press(page, 'Save member')
  await expect(row(page, 'Joanne Lim-Tan')).toContainText('Showroom lead / Marketing')
  expect(await sandbox.writes('/api/user/permissionRoles')).toEqual([])
})

test('whoever has no name isn’t given the id as one', async ({ page, sandbox }) => {
  await openMembers(page)
  await page.keyboard.press('End')
  await row(page, '4128').click()
  await expect(field(page, 'Name')).toHaveValue('')
  await press(page, 'Save member')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect((await sandbox.calls('/api/user/')).some(({ method }) => method === 'PUT')).toBe(false)
})

test('whoever has left is deleted, but nobody deletes himself', async ({ page, sandbox }) => {
  await openMembers(page)
  await row(page, 'Mia Chen').click()
  await expect(page.getByRole('button', { name: 'Save member' })).toBeEnabled()
  await expect(page.getByRole('button', { name: 'Delete' })).toHaveCount(0)
  await press(page, 'Close')
  await row(page, 'Hafiz Rahman').click()
  await press(page, 'Delete')
  const question = page.getByRole('dialog', { name: 'Delete' })
  await expect(question).toContainText('Hafiz Rahman')
  await expectNoViolations(page)
  // The member is deleted, but the answer is lost.
  await sandbox.fault({ method: 'DELETE', path: '/api/user/user', cut: true, after: true })
  await press(question, 'Delete')
  await expect(page.getByText('Total 33')).toBeVisible()
  await expect(row(page, 'Hafiz Rahman')).toHaveCount(0)
})

test('where roles decide nothing yet, a member becomes an admin by the account', async ({
  page,
  sandbox,
}) => {
  await openMembers(page, 'elaine.tan@kestwyn.example')
  const choose = async (before: string, after: string) => {
    await page.getByRole('button', { name: `Account type ${before}` }).click()
    await page.getByRole('option', { name: after }).click()
    await press(page, 'Confirm')
  }
  await row(page, 'Joanne Lim').click()
  await choose('Member', 'Admin')
  await expectNoViolations(page)
  // The member becomes an admin, but the server answers with an error. Changing the choice back must then send "user"
  // to the server.
  const path = '/api/user/user'
  const answer = await sandbox.fault({ method: 'PUT', path, after: true, status: 503, hold: true })
  const sent = page.waitForRequest((request) => request.method() === 'PUT')
  await press(page, 'Save member')
  await sent
  await sandbox.fault({ method: 'GET', path, status: 503 })
  await answer.release()
  await expect(page.getByRole('alert')).toBeVisible()
  await choose('Admin', 'Member')
  await press(page, 'Save member')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await row(page, 'Joanne Lim').click()
  await choose('Member', 'Admin')
  await press(page, 'Save member')
  await expect(row(page, 'Joanne Lim')).toContainText('Admin')
  // Changing only the name doesn't send the account type, which a colleague may have changed.
  await row(page, 'Joanne Lim').click()
  await field(page, 'Name').fill('Joanne Lim-Tan')
  await press(page, 'Save member')
  await expect(row(page, 'Joanne Lim-Tan')).toContainText('Admin')
  const writes = (await sandbox.calls('/api/user/')).filter(({ method }) => method === 'PUT')
  expect(writes.map(({ body }) => body)).toEqual([
    ...['manager', 'user', 'manager'].map((type) => ({ ID: 4100, name: 'Joanne Lim', type })),
    { ID: 4100, name: 'Joanne Lim-Tan' },
  ])
})

test('a sheet stays open while it saves, so that nothing arrives after a newer choice', async ({
  page,
  sandbox,
}) => {
  await openMembers(page)
  await row(page, 'Hafiz Rahman').click()
  await page.getByRole('button', { name: 'Role Service agent' }).click()
  await page.getByRole('dialog').getByText('Marketing', { exact: true }).click()
  await press(page, 'Confirm')
  const answer = await sandbox.fault({ method: 'PUT', path: '/api/user/permissionRoles', hold: true })
  await press(page, 'Save member')
  await expect(page.getByRole('button', { name: 'Close' })).toBeDisabled()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeVisible()
  await answer.release()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(row(page, 'Hafiz Rahman')).toContainText('Marketing')
})

test('an invitation is only told as sent when it was', async ({ page }) => {
  await openMembers(page)
  await press(page, 'Add user')
  await expect(page.getByText('Roles (multiple)')).toBeVisible()
  await press(page, 'Send invitation')
  await expect(page.getByText('Choose at least one team')).toBeVisible()
  await field(page, 'Member name').fill('Noah Tan')
  await expect(page.getByText('Enter the member name')).toHaveCount(0)
  await field(page, 'Member email').fill('Noah.Tan@kestwyn.example ')
  const choose = (name: string) => page.getByRole('checkbox', { name, exact: true }).click()
  await choose('Bookkeeping')
  await press(page, 'Send invitation')
  await expect(page.getByText('Choose at least one team')).toBeInViewport()
  await choose('Pop-up store')
  await expectNoViolations(page)
  await press(page, 'Send invitation')
  await expect(page.getByRole('alert')).toHaveText(
    'The selected roles or teams are unavailable. Refresh the options and choose again.',
  )
  await choose('Bookkeeping')
  await choose('Service agent')

  // The form is kept while the user is in another app.
  await lookElsewhere(page)
  // Offline, the request doesn't leave the phone, so the app needn't check whether the invitation was sent.
  await page.context().setOffline(true)
  await press(page, 'Send invitation')
  await expect(page.getByRole('alert')).toHaveText('Connection failed. Check your network.')
  await page.context().setOffline(false)
  await press(page, 'Send invitation')
  await expect(page.getByText('Invitation sent')).toBeVisible()
  await expect(page.getByText('Total 35')).toBeVisible()
})

test('where roles decide nothing yet, members are invited without any', async ({ page, sandbox }) => {
  await openMembers(page, 'elaine.tan@kestwyn.example')
  await expect(row(page, 'Elaine Tan')).toContainText('Owner')
  await press(page, 'Add user')
  await expect(page.getByText('Invite as a regular member')).toBeVisible()
  await field(page, 'Member name').fill('Noah Tan')
  await field(page, 'Member email').fill('noah@kestwyn.example')
  await press(page, 'Send invitation')
  await expect(page.getByText('Total 35')).toBeVisible()
  expect(await sandbox.calls('/api/user/permissionRoles')).toEqual([])
})
