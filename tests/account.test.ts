import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, type Sandbox, test } from './fixtures'
import { expectError, field, press } from './controls'
import { lookElsewhere, swipe } from './phone'
import { mia, password } from './signIn'

const address = '/pages/account/index'
const basic = '/api/user/profile/basic'

async function openAccount(page: Page, account?: string) {
  await openSignedIn(page, address, account)
  await expect(page.getByRole('heading', { name: 'Personal information' })).toBeVisible()
}

const writes = async (sandbox: Sandbox) =>
  (await sandbox.writes('/api/')).filter(({ path }) => path !== '/api/user/login')

test('a code proves only the address that it was sent to', async ({ page, sandbox }) => {
  await openAccount(page)
  await expectNoViolations(page)
  await press(page, 'Edit · Personal information')
  await expectNoViolations(page)
  await field(page, 'Email').fill('mia@linen.example')
  await press(page, 'Save')
  await press(page, 'Send code')
  await expect(field(page, 'Verification code')).toBeFocused()
  await page.keyboard.type(await sandbox.lastCode())
  await field(page, 'Email').fill('mia.chen@linen.example')
  await expect(field(page, 'Verification code')).toHaveValue('')
  await press(page, 'Save')
  await expectError(page, 'Request and enter a valid verification code')
  await expectNoViolations(page)
  await press(page, 'Close')
  await press(page, 'Discard changes')
  await expect(page.getByRole('main')).toContainText(mia.email)
})

test('what was saved of several changes is not sent again after the rest has failed', async ({
  page,
  sandbox,
}) => {
  await openAccount(page)
  await press(page, 'Edit · Personal information')
  await field(page, 'Name').fill('Mia Chen-Tan')
  await field(page, 'Email').fill('mia@linen.example')
  await field(page, 'Phone').fill('+65 8000 0199')
  await press(page, 'Save')
  await press(page, 'Send code')
  await expect(field(page, 'Verification code')).toBeFocused()
  await page.keyboard.type(await sandbox.lastCode())
  // The server changes the e-mail address and uses up the code, but its answer is lost.
  await sandbox.fault({ method: 'PUT', path: '/api/user/profile/email', cut: true, after: true })
  await press(page, 'Save')

  await expect(page.getByRole('dialog')).toContainText('Change phone')
  await press(page, 'Send code')
  await expect(field(page, 'Verification code')).toBeFocused()
  await page.keyboard.type(await sandbox.lastCode())
  await sandbox.fault({ method: 'PUT', path: basic, status: 503 })
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toContainText('Edit profile')
  await expect(page.getByRole('alert')).toBeVisible()
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('main')).toContainText(/Mia Chen-Tan.*mia@linen\.example.*\+65 80000199/s)
  // The sandbox doesn't log requests whose answer was cut.
  expect((await writes(sandbox)).map(({ path }) => path)).toEqual([
    '/api/email/send',
    '/api/sms/send',
    '/api/user/profile/phone',
    basic,
    basic,
  ])
  // The stored session has the new name, and still belongs to the same user.
  const user = await page.evaluate(() => {
    const record = JSON.parse(localStorage.getItem('vizozedar:mobile:session') ?? '{}') as { user: object }
    return record.user
  })
  expect(user).toMatchObject({
    ID: '4021',
    tenantId: '318',
    name: 'Mia Chen-Tan',
    manager: { name: 'Mia Chen-Tan' },
  })
})

test('a new password takes the old one and a code', async ({ page, sandbox }) => {
  await openAccount(page)
  await page.getByRole('button', { name: 'Password Edit' }).click()
  await expect(page.getByText('Code will be sent to 800****42')).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Send code')
  await expect(field(page, 'Verification code')).toBeFocused()
  await page.keyboard.type(await sandbox.lastCode())
  await field(page, 'Current password').fill(password)
  await field(page, 'New password').fill('cotton-77')
  await field(page, 'Confirm password').fill('cotton-78')
  await press(page, 'Save')
  await expectError(page, 'Use 8–64 characters with letters and numbers. Passwords must match')
  // A password that is too long is refused, not cut.
  await field(page, 'New password').fill('cotton-77'.repeat(8))
  await field(page, 'Confirm password').fill('cotton-77'.repeat(8))
  await press(page, 'Save')
  await expectError(page, 'Use 8–64 characters with letters and numbers. Passwords must match')
  await field(page, 'New password').fill('cotton-77')
  await field(page, 'Confirm password').fill('cotton-77')
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toHaveCount(0)

  // Logging out works offline, too.
  await page.context().setOffline(true)
  await press(page, 'Log out')
  await press(page, 'Confirm')
  await expect(field(page, 'Enter account')).toBeVisible()
  await page.context().setOffline(false)
  const reply = await page.request.post('/api/user/login', {
    data: { phone: mia.email, password: 'cotton-77' },
    headers: { 'x-lang': 'en', 'product-code': 'Marvane' },
  })
  expect(await reply.json()).toMatchObject({ code: 0 })
})

test('company information that can’t be read is not written over', async ({ page, sandbox }) => {
  const path = '/api/user/tenantCorporateInfo'
  await sandbox.fault({ path, status: 500 })
  await openAccount(page)
  await expectError(page, 'Company information could not be loaded. Retry before editing')
  await expect(page.getByRole('button', { name: 'Edit · Company information' })).toBeDisabled()
  await press(page, 'Retry')
  await expect(page.getByRole('main')).toContainText('Retail')
  await press(page, 'Edit · Company information')
  await expectNoViolations(page)
  await field(page, 'Company phone').fill('6000-0188')
  await page.getByRole('checkbox', { name: 'Other' }).click()
  await field(page, 'Other channel').fill('Trade fairs')
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('main')).toContainText('+65 60000188')
  const [saved] = await writes(sandbox)
  expect(saved?.body).toMatchObject({
    phone_number: '60000188',
    industry: 3,
    channel_other_text: 'Trade fairs',
  })
})

test('a photo has to be one, and is shown from its own server', async ({ page, sandbox }) => {
  const pixel =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const png = Buffer.from(pixel, 'base64')
  await page.route('https://files.kestwyn.example/**', (route) =>
    route.fulfill({ body: png, contentType: 'image/png' }),
  )
  // The new photo appears even if the company information is still loading.
  await sandbox.fault({ path: '/api/user/tenantCorporateInfo', hold: true })
  await openAccount(page)
  const choose = async (name: string, buffer: Buffer) => {
    const chooser = page.waitForEvent('filechooser')
    await press(page, 'Upload photo')
    const album = await chooser
    // On a phone, the album covers the app.
    await lookElsewhere(page, () => album.setFiles({ name, mimeType: 'image/png', buffer }))
  }
  const gif = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64')
  const limit = 'Choose a PNG, JPG or WebP image up to 2 MB'
  await choose('me.png', gif)
  await expectError(page, limit)
  await swipe(page, page.getByRole('heading', { name: 'Personal information' }), 0, 200)
  await expect(page.getByRole('alert')).toHaveCount(0)
  await choose('me.png', Buffer.concat([png, Buffer.alloc(2_097_153 - png.length)]))
  await expectError(page, limit)
  await sandbox.fault({
    path: '/api/user/profile/avatar',
    body: { code: 0, data: { url: 'http://files.example/1.png' } },
  })
  await choose('me.png', png)
  await expectError(page, 'No data returned')
  await page.route('**/api/user/profile/avatar', (route) => route.abort(), { times: 1 })
  await choose('me.png', png)
  await expectError(page, 'Connection failed. Check your network.')
  await choose('me.png', png)
  await expect(page.locator('.avatar img')).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('whoever has no name isn’t given a dash for one, and Back leads to More', async ({ page, sandbox }) => {
  await openAccount(page)
  const profile = { manager: { ID: 4021, phone: '312345678', regionCode: '+81', type: 'master' } }
  await sandbox.fault({ path: '/api/user/profile', body: { code: 0, data: profile } })
  await page.evaluate(() => {
    const record = localStorage.getItem('vizozedar:mobile:session') ?? ''
    localStorage.setItem('vizozedar:mobile:session', record.replaceAll('Mia Chen', ''))
  })
  await page.reload()
  await expect(page.getByRole('main')).toContainText('Owner')
  await press(page, 'Edit · Personal information')
  await expect(field(page, 'Name')).toHaveValue('')
  await press(page, 'Save')
  await expectError(page, 'Use 1–40 characters')
  // The user's phone number is from a country that the form doesn't offer. This must not prevent saving a new name.
  await field(page, 'Name').fill('🧵'.repeat(41))
  await expect(field(page, 'Name')).toHaveValue('🧵'.repeat(40))
  await field(page, 'Name').fill('Yuki')
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await expect(page).toHaveURL(/#\/pages\/more\/index/)
})
