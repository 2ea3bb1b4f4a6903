import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const root = '/api/chatChannel/wechat-kf-native'
const address = (id: number | '') =>
  `/pages/resource-detail/index?resource=channels&type=wechat-kf-native&id=${id}`

const stepBack = (page: Page) => page.getByRole('contentinfo').getByRole('button', { name: 'Back' }).click()

test('an account is linked once, however often its first answer is lost', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/more/index')
  await expect(page.getByRole('main')).toBeVisible()
  await page.evaluate((to) => (location.hash = to), address(''))
  await field(page, 'Channel name *').fill('Support')
  await lookElsewhere(page)
  await expect(field(page, 'Channel name *')).toHaveValue('Support')
  await field(page, 'Company ID (CorpID) *').fill('ww5f1234567890c1')
  await expectNoViolations(page)

  await sandbox.fault({ method: 'POST', path: root, after: true, status: 504 })
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toContainText('Could not complete this action.')
  await field(page, 'Channel name *').fill('Support desk')
  await sandbox.fault({ method: 'PUT', path: `${root}/*`, after: true, status: 504 })
  await press(page, 'Save & next')
  await press(page, 'Reload setup')
  await expect(page.getByText('EncodingAESKey (43 characters)')).toBeVisible()
  await expect(page.getByText(/token$/)).toHaveCount(0)
  await expectNoViolations(page)
  const calls = await sandbox.writes(root)
  expect(calls.map(({ method }) => method)).toEqual(['POST', 'POST', 'PATCH', 'PUT'])
  expect(calls[1]?.body).toEqual(calls[0]?.body)
  expect(calls[2]?.body).toMatchObject({ name: 'Support desk' })
  // The user can continue the setup even if the phone has closed the app in the background.
  await page.reload()
  await expect(page.getByText('EncodingAESKey (43 characters)')).toBeVisible()

  await press(page, 'Next')
  const secret = field(page, 'WeChat Customer Service Secret')
  await secret.fill('wrong-one')
  await press(page, 'Load accounts')
  await expect(page.getByText(/^Connection failed/)).toBeVisible()
  await expect(secret).toHaveValue('')
  await secret.fill('right-one')
  await press(page, 'Load accounts')
  await expect(page.getByRole('radio', { name: /Already linked/ })).toBeDisabled()
  await page.getByRole('radio', { name: /售后小凯/ }).click()
  await expectNoViolations(page)
  await press(page, 'Save account')
  // The server verifies the account, and the page repeats its request until that is done.
  await expect(page).toHaveURL(/pages\/more/, { timeout: 40_000 })
})

test('whoever comes back goes on at what is missing, and finds no secret there', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address(952))
  const secret = field(page, 'WeChat Customer Service Secret')
  await secret.fill('half')
  const reveal = page.getByRole('button', { name: 'Show · WeChat Customer Service Secret' })
  await reveal.click()
  await lookElsewhere(page)
  await expect(secret).toHaveValue('')
  await expect(reveal).toBeVisible()
  await stepBack(page)
  await press(page, 'Reveal callback secrets')
  await expect(page.getByText('kf952token')).toBeVisible()
  await lookElsewhere(page)
  await expect(page.getByRole('button', { name: 'Reveal callback secrets' })).toBeVisible()
  await expect(page.getByText('kf952token')).toHaveCount(0)

  // Meanwhile, a colleague has changed the setup, so the server refuses to save the user's changes.
  await stepBack(page)
  await field(page, 'Description').fill('For the showroom')
  await sandbox.fault({ method: 'PATCH', path: `${root}/952`, status: 409 })
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toBeVisible()
  // The page shows the new name when the user returns, and still says that the description isn't saved.
  const renamed = { channelId: '952', revision: '9', name: 'Showroom', state: 'CALLBACK_ERROR' }
  // The page reads the setup several times then.
  const setup = `**${root}/952`
  await page.route(setup, (route) => route.fulfill({ json: { code: 0, data: renamed } }))
  await lookElsewhere(page)
  await expect(field(page, 'Channel name *')).toHaveValue('Showroom')
  await expect(field(page, 'Description')).toHaveValue('For the showroom')
  await page.unroute(setup)
  await press(page, 'Reload setup')
  await expect(secret).toBeVisible()
})

test('a user who has repaired the callback in WeChat’s console finds the account connected', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address(952))
  await expect(page.getByText(/^Connection failed/)).toBeVisible()
  const repaired = { channelId: '952', revision: '9', name: '静安展厅客服', state: 'ACTIVE' }
  await sandbox.fault({ path: `${root}/952`, times: 9, body: { code: 0, data: repaired } })
  await lookElsewhere(page)
  await expect(page.getByRole('button', { name: 'Done' })).toBeVisible()

  // The account also fails again while the user copies the values for the console. The page shows that in the next step.
  await stepBack(page)
  await expect(page.getByRole('button', { name: 'Reveal callback secrets' })).toBeVisible()
  const broken = { ...repaired, revision: '10', state: 'CALLBACK_ERROR' }
  await page.route(`**${root}/952`, (route) => route.fulfill({ json: { code: 0, data: broken } }))
  const values = await sandbox.fault({ path: `${root}/952/callback-config`, hold: true })
  const read = page.waitForResponse(`**${root}/952`)
  await lookElsewhere(page)
  await read
  await values.release()
  await press(page, 'Next')
  await expect(page.getByText(/^Connection failed/)).toBeVisible()
})

test('an account that was added in WeChat’s console is in the list, and the user’s choice stays', async ({
  page,
  sandbox,
}) => {
  await sandbox.fault({ path: `${root}/952/accounts`, body: { code: 0, data: { accounts: [] } } })
  await openSignedIn(page, address(952))
  await expect(page.getByText(/^No accounts found/)).toBeVisible()
  await lookElsewhere(page)
  const account = page.getByRole('radio', { name: /售后小凯/ })
  await account.click()
  const { release } = await sandbox.fault({ path: `${root}/952/accounts`, hold: true })
  const asked = page.waitForRequest(`**${root}/952/accounts`)
  await lookElsewhere(page)
  await asked
  // The user may have copied the secret there, and can paste it at once.
  await expect(field(page, 'WeChat Customer Service Secret')).toBeEnabled()
  await release()
  await expect.poll(async () => (await sandbox.calls(`${root}/952/accounts`)).length).toBe(3)
  await expect(account).toBeChecked()
})

test('a setup that couldn’t be read is there once the phone is back online', async ({ page }) => {
  const connection = `**${root}/952`
  await page.route(connection, (route) => route.abort())
  await openSignedIn(page, address(952))
  await expect(page.getByRole('button', { name: 'Reload setup' })).toBeVisible()
  await page.unroute(connection)
  await lookElsewhere(page)
  await expect(field(page, 'WeChat Customer Service Secret')).toBeVisible()
  // The same if it couldn't be read again.
  await page.route(connection, (route) => route.abort())
  await press(page, 'Refresh connection')
  await expect(page.getByText(/^Could not complete/)).toBeVisible()
  await page.unroute(connection)
  await lookElsewhere(page)
  await expect(page.getByText(/^Could not complete/)).toHaveCount(0)
})

test('a new secret that is wrong is told at once, also for a connected account', async ({
  page,
  sandbox,
}) => {
  // The server may not have the channels of WeChat's customer service among the others.
  await sandbox.fault({ path: '/api/v1/chatChannel/*', status: 404, times: 9 })
  await openSignedIn(page, address(908))
  await expect(page.getByText('小布')).toBeVisible()
  await field(page, 'WeChat Customer Service Secret').fill('wrong-one')
  await press(page, 'Load accounts')
  await expect(page.getByText(/^Connection failed/)).toBeVisible()
})

test('only managers link accounts', async ({ page }) => {
  await openSignedIn(page, address(''), 'ravi.pillai@kestwyn.example')
  await expect(page.getByText('Access denied')).toBeVisible()
})
