import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const hana = '/pages/customer/index?id=801'
const profile = '/api/customer/customerBaseInfo'
const remark = '/api/customer/batchRemark'

const noteField = (page: Page) => field(page, 'Customer notes')

test('what is typed survives a look at another app and a failed reload', async ({ page, sandbox }) => {
  await openSignedIn(page, hana)
  await field(page, 'City').fill('Penang')
  await noteField(page).fill('Calls before noon')
  await field(page, 'GitHub').fill('hana')

  const before = (await sandbox.calls(profile)).length
  await sandbox.fault({ path: profile, status: 500 })
  await lookElsewhere(page)
  await expect(page.getByText('Request failed. Retry.')).toBeVisible()
  await press(page, 'Retry')
  await expect(page.getByText('Request failed. Retry.')).toBeHidden()
  await expect.poll(async () => (await sandbox.calls(profile)).length).toBe(before + 2)

  await expect(field(page, 'City')).toHaveValue('Penang')
  await expect(noteField(page)).toHaveValue('Calls before noon')
  await expect(field(page, 'GitHub')).toHaveValue('hana')
  await press(page, 'Back')
  await expect(page.getByRole('alertdialog')).toContainText('Discard unsaved changes?')
})

test('a save that breaks off says what is saved, and the next one sends the rest', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, hana)
  // Phone keyboards add a space after a suggested word.
  await field(page, 'First name').fill('Hanako ')
  await noteField(page).fill('Calls before noon')
  await field(page, 'GitHub').fill('hana')
  // The server stores the note, but answers with an error.
  await sandbox.fault({ path: remark, status: 503, after: true })
  await sandbox.fault({ method: 'PUT', path: '/api/customer/customerSocialInfo', status: 503 })
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toContainText(
    'Saved: Basics, Customer notes. Not saved: Social profiles.',
  )

  await press(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()
  await expect(page.getByRole('heading', { name: 'Hanako Sato' })).toBeVisible()
  await expect(field(page, 'First name')).toHaveValue('Hanako')
  await expect(page.getByRole('listitem').filter({ hasText: 'Calls before noon' })).toHaveCount(1)
  await expect(page.getByText('(3/3)')).toBeVisible()
  const writes = await sandbox.writes('/api/customer')
  expect(writes.map(({ method, path }) => `${method} ${path}`)).toEqual([
    `PUT ${profile}`,
    `POST ${remark}`,
    'PUT /api/customer/customerSocialInfo',
    'PUT /api/customer/customerSocialInfo',
  ])
  // All is saved, so Back doesn't ask whether to discard changes.
  await press(page, 'Back')
  await expect(page).toHaveURL(/customers/)
})

test('a read that began before a save brings no old values back', async ({ page, sandbox }) => {
  const social = '/api/customer/customerSocialInfo'
  await openSignedIn(page, hana)
  await field(page, 'GitHub').fill('hana')
  const old = await sandbox.fault({ method: 'GET', path: social, hold: true, after: true })
  const asked = page.waitForRequest((request) => request.url().includes(social))
  await lookElsewhere(page)
  await asked
  const givenUp = page.waitForEvent('requestfailed', (request) => request.url().includes(social))
  await press(page, 'Save')
  await givenUp
  await old.release()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await expect(field(page, 'GitHub')).toHaveValue('hana')
})

test('a save leaves alone what a colleague has changed meanwhile', async ({ page, sandbox }) => {
  await openSignedIn(page, hana)
  await field(page, 'City').fill('Penang')
  const colleague = await page.context().newPage()
  await openSignedIn(colleague, hana)
  for (const [name, text] of Object.entries({ Company: 'Sato Ltd', LinkedIn: 'hana-sato' }))
    await field(colleague, name).fill(text)
  await press(colleague, 'Save')
  await expect(colleague.getByText('Saved', { exact: true })).toBeVisible()

  await field(page, 'GitHub').fill('hana')
  await press(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  const writes = await sandbox.writes('/api/customer')
  expect(writes.slice(-2).map(({ body }) => body)).toMatchObject([
    { city: 'Penang', companyName: 'Sato Ltd' },
    { github: 'hana', linkedin: 'hana-sato' },
  ])
  await expect(field(page, 'Company')).toHaveValue('Sato Ltd')
})

test('what can not be saved is refused in view, before anything is sent', async ({ page, sandbox }) => {
  await openSignedIn(page, hana)
  await noteField(page).fill('😀'.repeat(51))
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toHaveText('Notes must be 50 characters or fewer.')
  await expect(page.getByRole('alert')).toBeInViewport()
  await noteField(page).fill('')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await noteField(page).fill('😀'.repeat(50))
  await field(page, 'Email').fill('hana@mail')
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toHaveText('Enter a valid email')
  await expect(field(page, 'Email')).toBeFocused()
  await page.getByRole('tab', { name: 'Chats' }).click()
  await press(page, 'Save')
  await expect(field(page, 'Email')).toBeFocused()
  expect(await sandbox.writes(profile)).toEqual([])
  await field(page, 'Email').fill('hana@mail.example')
  await press(page, 'Save')
  await expect(page.getByText('(3/3)')).toBeVisible()
})

test('a customer about whom nothing was typed opens, and so does the way back to a chat', async ({
  page,
}) => {
  const chat = '/pages/chat/index?id=806'
  await openSignedIn(page, `/pages/customer/index?id=806&returnTo=${encodeURIComponent(chat)}`)
  await expect(page.getByRole('heading', { name: '周文博' })).toBeVisible()
  await expect(page.getByText('Unassessed', { exact: true }).first()).toBeVisible()
  await expect(field(page, 'First name')).toHaveValue('')
  await expectNoViolations(page)
  await press(page, 'Back')
  await expect(page).toHaveURL(/chat\/index\?id=806/)

  // The chat and the customer's page lead to each other. The history must still contain the chat only once.
  await press(page, 'View details')
  await press(page, 'Open chat')
  await expect(page).toHaveURL(/chat\/index\?id=806/)
  await press(page, 'Back')
  await expect(page).toHaveURL(/inbox\/index/)
})

test("tags are corrected group by group, unless somebody else's correction came first", async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, hana)
  const tagging = '/api/label/customer/tagging'
  await press(page, 'Add tags')
  const sheet = page.getByRole('dialog', { name: 'Add profile tags' })
  await sheet.getByRole('searchbox').fill('hotel')
  await sheet.getByRole('checkbox', { name: /^Hotel/ }).click()
  await sheet.getByRole('button', { name: 'Clear search' }).click()
  // The sheet opens with the first group that the user may change.
  await expect(sheet.getByRole('checkbox', { name: /^High intent/ })).toBeEnabled()
  await sheet.getByRole('tab', { name: /^Lifecycle/ }).click()
  await expect(sheet.getByRole('checkbox', { name: /^New customer/ })).toBeDisabled()
  await expect(sheet.getByRole('button', { name: 'Clear group' })).toBeDisabled()
  await expectNoViolations(page)
  await sandbox.fault({ path: `${tagging}/corrections`, status: 409, body: { code: 409, msg: 'Too late' } })
  await sheet.getByRole('button', { name: 'Save tags' }).click()
  await expect(sheet).toContainText('Too late')
  await lookElsewhere(page)
  await expect(sheet).toContainText('Too late')
  await expect(sheet.getByRole('button', { name: 'Save tags' })).toBeDisabled()

  await sandbox.fault({ path: `${tagging}/edit-context`, status: 500, body: { msg: 'Out of order' } })
  await sheet.getByRole('button', { name: 'Retry' }).click()
  await expect(sheet).toContainText('Out of order')
  await expect(sheet.getByRole('button', { name: 'Save tags' })).toBeDisabled()
  await sheet.getByRole('button', { name: 'Retry' }).click()
  await sheet.getByRole('button', { name: 'Save tags' }).click()
  await expect(sheet).toBeHidden()
  const [correction] = (await sandbox.calls(`${tagging}/corrections`)).slice(-1)
  expect(correction?.body).toMatchObject({ corrections: [{ operation: 'replace', groupCode: 'partner' }] })
})

test('a photo comes from the album or the library', async ({ page, sandbox }) => {
  await openSignedIn(page, hana)
  const sheet = page.getByRole('dialog', { name: 'Change avatar' })
  const pick = async (name: string, mimeType: string, buffer: Buffer) => {
    const chooser = page.waitForEvent('filechooser')
    await sheet.getByRole('button', { name: 'Upload avatar' }).click()
    const album = await chooser
    // On a phone, the album hides the app for a while.
    await lookElsewhere(page)
    await album.setFiles({ name, mimeType, buffer })
  }
  // The library doesn't open at first. After the page has been loaded again, the error is gone.
  await expect(page.getByRole('button', { name: 'Change customer photo' })).toBeVisible()
  await sandbox.fault({ path: '/api/customer/customer', status: 503 })
  await press(page, 'Change customer photo')
  await expect(page.getByRole('alert')).toBeVisible()
  await lookElsewhere(page)
  await expect(page.getByRole('alert')).toBeHidden()

  // The library arrives while the user is on another page. The phone's Back closes that page, and the library is there.
  const { release } = await sandbox.fault({ path: '/api/customer/customer', hold: true })
  await press(page, 'Change customer photo')
  await page.evaluate(() => (location.hash = '/pages/settings/index'))
  await expect(page.getByRole('button', { name: 'Change customer photo' })).toBeHidden()
  await release()
  await expect(page.locator('dialog')).toBeAttached()
  await page.goBack()
  await expect(sheet.getByRole('button', { name: 'Warm portrait' })).toHaveAttribute('aria-pressed', 'true')
  await expectNoViolations(page)

  await pick('photo.heic', 'image/heic', Buffer.from('no browser reads this'))
  await expect(sheet.getByRole('alert')).toHaveText('Choose a PNG, JPG, WebP or GIF image')
  await pick('photo.png', 'image/png', Buffer.alloc(5_242_881))
  await expect(sheet.getByRole('alert')).toHaveText('Image must be 5 MB or less')
  expect(await sandbox.calls('/api/customer/avatar')).toEqual([])

  const picture = await page.screenshot({ clip: { x: 0, y: 0, width: 40, height: 40 } })
  await pick('photo.png', 'image/png', picture)
  await expect(sheet).toBeHidden()
  const face = page.getByRole('button', { name: 'Change customer photo' }).locator('img').first()
  await expect(face).toHaveAttribute('src', /sandbox\/files\/.*avatar_v=3$/)

  await press(page, 'Change customer photo')
  await sheet.getByRole('button', { name: 'Orange cat' }).click()
  await sheet.getByRole('button', { name: 'Use selected avatar' }).click()
  await expect(face).toHaveAttribute('src', /avatar-07\.webp\?avatar_v=4$/)

  // The photo is saved, but the answer is lost. The error asks the user to look, so the page must show the new photo.
  await press(page, 'Change customer photo')
  await sheet.getByRole('button', { name: 'Sunflower' }).click()
  await sandbox.fault({ path: '/api/customer/avatar', after: true, cut: true })
  await sheet.getByRole('button', { name: 'Use selected avatar' }).click()
  await expect(sheet.getByRole('alert')).toContainText('It may have been saved')
  await sheet.getByRole('button', { name: 'Close' }).click()
  await expect(face).toHaveAttribute('src', /avatar-17\.webp\?avatar_v=5$/)
})

test('chats and deals are searched, and a chat leads to its conversation', async ({ page, sandbox }) => {
  await openSignedIn(page, hana)
  const rows = page.getByRole('list').getByRole('listitem')
  await press(page, 'View all scores')
  await page.getByRole('tab', { name: 'Deals' }).click()
  await expect(rows).toHaveCount(4)
  await expect(rows.nth(1)).toContainText('SGD 0')
  await page.getByRole('searchbox').fill('sheer')
  await expect(rows).toHaveCount(1)
  await page.getByRole('searchbox').fill('nothing like it')
  await expect(page.getByText('No matches')).toBeVisible()
  await page.getByRole('tab', { name: 'Details' }).click()
  await expect(page.getByText('88 points').first()).toBeVisible()

  await sandbox.fault({ path: '/api/customer/customerChatHistory', status: 500 })
  await page.getByRole('tab', { name: 'Chats' }).click()
  await press(page, 'Retry')
  await page.getByRole('searchbox').fill('oak')
  await expect(rows).toHaveCount(1)
  await expectNoViolations(page)
  await rows.getByRole('button').click()
  await expect(page).toHaveURL(/chat\/index\?id=801/)
})
