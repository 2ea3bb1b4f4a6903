import type { Page, Route } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'

const row = (page: Page, name: string) => page.locator('.member').filter({ hasText: name })
const open = (page: Page, id: number) =>
  openSignedIn(page, `/pages/resource-detail/index?resource=team&id=${id}`)

/** A colleague changes the members of a team. */
const saveElsewhere = (page: Page, ID: number, memberIds: number[]) =>
  page.evaluate(
    async (body) => {
      const session = JSON.parse(localStorage.getItem('vizozedar:mobile:session') ?? '') as { token: string }
      const { token } = session
      await fetch('/api/team/addUserTeam', {
        method: 'POST',
        headers: {
          'content-type': 'application/json',
          'x-lang': 'en',
          'product-code': 'Marvane',
          'x-token': token,
          authorization: `Bearer ${token}`,
        },
        body: JSON.stringify(body),
      })
    },
    { ID, memberIds },
  )

test('members join and leave a team that others change, too, and an empty one can be deleted', async ({
  page,
  sandbox,
}) => {
  await open(page, 16)
  await expect(page.getByText('0 team members')).toBeVisible()
  await press(page, 'Add member')
  await press(page, 'Filters')
  await field(page, 'Role name').fill('LEAD')
  await page.getByRole('checkbox', { name: 'Daniel Koh' }).click()
  await field(page, 'Role name').fill('nobody')
  await expect(page.getByText('No matching members')).toBeVisible()
  await field(page, 'Role name').press('Enter')
  await expect(page.getByText('1 selected')).toBeVisible()
  await saveElsewhere(page, 16, [4100])
  await press(page, 'Add to team')
  await expect(row(page, 'Daniel Koh')).toContainText('Showroom lead')
  await expect(row(page, 'Joanne Lim')).toBeVisible()
  await expectNoViolations(page)

  await press(page, 'Delete team')
  await expect(page.getByRole('dialog')).toContainText('Remove all members before deleting this team.')
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Delete team' })).toHaveCount(0)
  await press(page, 'Cancel')
  // The member is removed, but the answer is lost.
  await sandbox.fault({ path: '/api/team/addUserTeam', cut: true, after: true })
  for (const name of ['Joanne Lim', 'Daniel Koh']) {
    await press(page, `Remove member · ${name}`)
    await press(page, 'Remove')
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(row(page, name)).toHaveCount(0)
  }
  await press(page, 'Delete team')
  await page.getByRole('dialog').getByRole('button', { name: 'Delete team' }).click()
  await expect(page).toHaveURL(/resource\/index\?resource=team$/)
})

test('nobody joins whose roles can’t be read', async ({ page, sandbox }) => {
  await open(page, 16)
  await expect(page.getByText('0 team members')).toBeVisible()
  await sandbox.fault({ path: '/api/user/permissionRoles', status: 500 })
  await press(page, 'Add member')
  const failed = page.getByRole('checkbox', { name: 'Unable to load roles' })
  await expect(failed).toBeDisabled()
  await expect(page.getByRole('checkbox', { name: 'Joanne Lim' })).toBeEnabled()
  await expect(page.getByRole('button', { name: 'Add to team' })).toBeDisabled()
  await expectNoViolations(page)
})

test('whoever is searched for can join before the roles of all others are read', async ({ page }) => {
  await open(page, 16)
  await expect(page.getByText('0 team members')).toBeVisible()
  // Except for Rachel Tan, only the roles that are asked for before the search arrive.
  const asked: Route[] = []
  await page.route(/permissionRoles\?userId=(?!4108)/, (route) => void asked.push(route))
  await press(page, 'Add member')
  await expect.poll(() => asked.length).toBe(4)
  await page.getByRole('searchbox', { name: 'Search members' }).fill('rachel')
  await Promise.all(asked.map((route) => route.continue()))
  await expect(page.getByRole('checkbox', { name: 'Rachel Tan' })).toBeEnabled()
})

test('whoever may manage teams but not users isn’t told that roles failed', async ({ page, sandbox }) => {
  const menuKeys = ['conversation', 'settings.team']
  const permissions = { permissionMode: 'enforced', menuKeys, dataScope: 'team' }
  await sandbox.fault({ path: '/api/menu/getMenu', body: { code: 0, data: permissions } })
  for (const path of ['/api/user/assignableRoles', '/api/user/permissionRoles'])
    await sandbox.fault({ path, status: 403, times: 99 })
  await open(page, 11)
  await expect(row(page, 'Rachel Tan')).toContainText('Member')
  await expect(page.getByRole('button', { name: 'Add member' })).toHaveCount(0)
  await page.waitForLoadState('networkidle')
  await expect(page.getByText('Unable to load roles')).toHaveCount(0)
})

test('a team’s members are listed, also if the server sends nothing but them', async ({ page, sandbox }) => {
  const members = [{ ID: 12, name: 'Ravi Pillai' }]
  await sandbox.fault({ path: '/api/team/getUserTeam', times: 9, body: { code: 0, data: members } })
  await open(page, 11)
  await expect(row(page, 'Ravi Pillai')).toBeVisible()
})
