import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { expectError, field, press } from './controls'
import { agree, expectHome, mia, password, signInByPassword, solveCaptcha } from './signIn'
import { lookElsewhere, swipe } from './phone'

const loginPage = '/#/pages/login/index'

test('signs in by password, and asks for a picture once two tries were refused', async ({
  page,
  sandbox,
}) => {
  await page.goto(loginPage)
  await press(page, 'Log in')
  await expectError(page, 'Accept the terms and privacy policy first')
  await agree(page)
  await press(page, 'Log in')
  await expectError(page, 'Fill required fields')

  await signInByPassword(page, mia.email, 'linen-141')
  await expectError(page, 'Incorrect account or password.')
  await expect(field(page, 'Enter account')).toHaveValue(mia.email)
  await expect(field(page, 'Password')).toHaveValue('linen-141')
  await expect(field(page, 'Code')).toBeHidden()
  await press(page, 'Log in')
  await expect(field(page, 'Code')).toBeVisible()
  const picture = page.getByRole('button', { name: 'New code' }).locator('img')
  await expect(picture).toHaveJSProperty('naturalWidth', 112)

  await field(page, 'Password').fill(password)
  await press(page, 'Log in')
  await expectError(page, 'Fill required fields')
  await field(page, 'Code').fill('nope')
  const refused = (await picture.getAttribute('src')) ?? ''
  await press(page, 'Log in')
  await expectError(page, 'Incorrect code.')
  await expect(field(page, 'Code')).toHaveValue('')
  await expect(picture).not.toHaveAttribute('src', refused)
  await field(page, 'Code').fill(await sandbox.lastCode())
  await field(page, 'Code').press('Enter')
  await expectHome(page)
  await expect(page.getByText('AI coverage')).toBeVisible()
  expect(await sandbox.calls('/api/dashboard/statistics/report')).toHaveLength(1)
  const sent = (await sandbox.calls('/api/user/login')).map(({ body }) => Object.keys(body as object))
  expect(sent[0]).toEqual(['phone', 'password'])
  expect(sent.at(-1)).toEqual(['phone', 'password', 'captcha', 'captchaId'])
})

test('signs in by an SMS code that belongs to the number it was sent to', async ({ page, sandbox }) => {
  await page.clock.install()
  // Signing in by SMS needs no captcha picture, so there its error isn't shown.
  await sandbox.fault({ path: '/api/captcha/get', status: 500 })
  await page.goto(loginPage)
  await expectError(page, 'Request failed. Retry.')
  await page.getByRole('tab', { name: 'Phone login' }).click()
  await expect(page.getByRole('alert')).toHaveCount(0)
  await press(page, 'Get code')
  await expectError(page, 'Accept the terms and privacy policy first')
  await agree(page)
  // Numbers that are copied from a phone's contacts contain invisible characters.
  await field(page, 'Phone number').fill('\u202d8000 0142\u202c')
  await field(page, 'Country code').fill('+6a')
  await press(page, 'Get code')
  await expectError(page, 'Fill required fields')
  await field(page, 'Country code').fill('65')
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expect(page.getByRole('button', { name: '60s' })).toBeDisabled()

  await field(page, 'Phone number').fill('13800000142')
  await field(page, 'Phone number').fill(mia.phone)
  await field(page, 'Code').fill(await sandbox.lastCode())
  await press(page, 'Log in')
  await expectError(page, 'Fill required fields')
  await page.clock.runFor(1000)
  await expect(page.getByRole('button', { name: /^5\ds$/ })).toBeDisabled()
  // The countdown follows the clock, also if the phone was asleep.
  await page.clock.fastForward(59_000)
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expect(field(page, 'Code')).toBeFocused()
  await page.keyboard.type(await sandbox.lastCode())
  await page.keyboard.press('Enter')
  await expectHome(page)
  const [login] = await sandbox.calls('/api/user/loginWithSms')
  expect(login?.body).toMatchObject({ phone: mia.phone, regionCode: '+65' })
})

test('a lost session comes back to the remembered account', async ({ page, sandbox }) => {
  const remember = page.getByRole('checkbox', { name: 'Remember me' })
  await page.goto(loginPage)
  await expect(remember).not.toBeChecked()
  await page.getByText('Remember me').click()
  await agree(page)
  // Phones put invisible marks around a copied phone number.
  await signInByPassword(page, '\u202A8000 0142\u202C')
  await expectHome(page)

  await sandbox.fault({ path: '/api/menu/getMenu', status: 401 })
  await page.reload()
  await expect(field(page, 'Enter account')).toHaveValue(mia.phone)
  await expect(remember).toBeChecked()
  await remember.click()
  await agree(page)
  await signInByPassword(page, mia.email, 'wrong')
  await expectError(page, 'Incorrect account or password.')
  await page.reload()
  await expect(field(page, 'Enter account')).toHaveValue(mia.phone)

  await remember.click()
  await agree(page)
  await signInByPassword(page)
  await expectHome(page)
  expect(await page.evaluate(() => localStorage.getItem('qorvik.mobile.remembered-account'))).toBeNull()
})

for (const [form, address] of [
  ['document', 'resource=documents&groupCode=1'],
  ['channel', 'resource=channels&type=wechat-kf-native'],
])
  test(`the form for a new ${form} asks for the sign-in before the user fills it in`, async ({ page }) => {
    await page.goto(`/#/pages/resource-detail/index?${address}`)
    await expect(field(page, 'Enter account')).toBeVisible()
  })

test('whoever holds a session is on the way home, whatever else fails', async ({ page, sandbox }) => {
  await page.goto(loginPage)
  await page.getByText('Remember me').click()
  await agree(page)
  // The host page can't be read during the whole test. Otherwise the app could ask whether to reload it.
  await page.route(/:\d+\/$/, (route) => route.abort())
  const code = /\.(js|ts|vue)\b/
  await page.route(code, (route) => route.abort())
  await signInByPassword(page)
  await expect(page.getByText('Connection failed. Retry.')).toBeVisible()
  // A new login page, as after a reload, doesn't ask for the password again.
  await page.evaluate(() => (location.hash = '/pages/login/index?again'))
  await expect(page.getByRole('checkbox', { name: 'By signing in' })).not.toBeChecked()
  await page.unroute(code)
  await press(page, 'Log in')
  await expectHome(page)
  expect(await sandbox.calls('/api/user/login')).toHaveLength(1)

  await page.evaluate(() => (location.hash = '/pages/login/index'))
  await expectHome(page)
})

test('a colleague who signs in on a phone whose home page did not open gets no other account', async ({
  page,
}) => {
  await page.goto(loginPage)
  await agree(page)
  // The host page can't be read during the whole test. Otherwise the app could ask whether to reload it.
  await page.route(/:\d+\/$/, (route) => route.abort())
  const code = /\.(js|ts|vue)\b/
  await page.route(code, (route) => route.abort())
  await signInByPassword(page)
  await expect(page.getByText('Connection failed. Retry.')).toBeVisible()
  await page.unroute(code)
  await signInByPassword(page, 'daniel.koh@kestwyn.example')
  await expectHome(page)
  await page.evaluate(() => (location.hash = '/pages/more/index'))
  await expect(page.getByRole('button', { name: /Daniel Koh/ })).toBeVisible()
})

test('menus that fail to load do not undo a sign-in', async ({ page, sandbox }) => {
  await sandbox.fault({ path: '/api/menu/getMenu', status: 500 })
  await page.goto(loginPage)
  await agree(page)
  await signInByPassword(page)
  await expectHome(page)
})

test('without a server address the page offers language and server, and asks for consent on every visit', async ({
  page,
}) => {
  const consent = (name: string) => page.getByRole('checkbox', { name })
  await page.addInitScript(() => {
    const servers = { apiBase: '', wsBase: '', knowledgeBase: '' }
    localStorage.setItem('vizozedar:mobile:preferences', JSON.stringify(servers))
  })
  await page.goto(loginPage)
  await press(page, 'Log in')
  await press(page, 'English')
  await press(page, '繁體中文')
  await expectError(page, '請先閱讀並同意使用者協議與隱私政策')
  await press(page, '繁體中文')
  await press(page, 'English')
  await agree(page)
  // The consent is kept when the user looks at the message with the code in another app.
  await lookElsewhere(page)
  await expect(consent('By signing in')).toBeChecked()
  await page.evaluate(() => (location.hash = '/pages/captcha/index'))
  await expect(page.getByRole('heading', { name: 'Complete the security check' })).toBeVisible()
  await page.goBack()
  await expect(consent('By signing in')).not.toBeChecked()
})

test('the terms open over the form, and a stray swipe loses nothing', async ({ page }) => {
  await page.goto(loginPage)
  await field(page, 'Enter account').fill(mia.email)
  await press(page, 'Terms')
  await expect(page.getByRole('dialog', { name: 'Terms' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'Terms' })).toBeFocused()
  await swipe(page, page.locator('.hero'), 130, 0)
  await expect(field(page, 'Enter account')).toHaveValue(mia.email)
})

test('the page works with the keyboard alone and reads well', async ({ page }) => {
  await page.goto(loginPage)
  await page.getByRole('tab', { name: 'Phone login' }).focus()
  await expectNoViolations(page)
  await page.keyboard.press('Enter')
  await expectNoViolations(page)
  await page.keyboard.press('ArrowLeft')
  await field(page, 'Enter account').focus()
  await page.keyboard.type(mia.email)
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.type(password)
  await page.keyboard.press('Enter')
  await expectError(page, 'Accept the terms and privacy policy first')
  for (let step = 0; step < 4; step++) await page.keyboard.press('Tab')
  await page.keyboard.press('Space')
  for (let step = 0; step < 3; step++) await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expectHome(page)
})

test('all tabs of a browser follow whoever signs in or out in one of them', async ({ page, context }) => {
  await openSignedIn(page, '/pages/more/index')
  await expect(page.getByText('Mia Chen')).toBeVisible()
  const other = await context.newPage()
  await other.goto('/#/pages/settings/index')
  const record = 'vizozedar:mobile:session'
  const reply = await page.request.post('/api/user/login', {
    data: { phone: 'daniel.koh@kestwyn.example', password },
    headers: { 'x-lang': 'en', 'product-code': 'Marvane' },
  })
  const { data } = (await reply.json()) as { data: { token: string; manager: unknown } }
  const session = { token: data.token, user: data.manager, expiresAt: 0 }
  const signIn = () =>
    other.evaluate(([key, value]) => localStorage.setItem(key, value), [
      record,
      JSON.stringify(session),
    ] as const)
  await signIn()
  await expectHome(page)
  await page.goto('/#/pages/more/index')
  await expect(page.getByText('Daniel Koh')).toBeVisible()

  await other.evaluate((key) => localStorage.removeItem(key), record)
  await expect(page.getByRole('button', { name: 'Log in' })).toBeVisible()
  await signIn()
  await expectHome(page)
})
