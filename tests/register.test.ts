import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, test } from './fixtures'
import { expectError, field, press } from './controls'
import { agree, expectHome, signInByPassword, solveCaptcha } from './signIn'

const registerPage = '/#/pages/login/register'

async function choosePassword(page: Page) {
  await field(page, 'Password').fill('cotton-77')
  await field(page, 'Confirm password').fill('cotton-77')
}

const consent = (page: Page) =>
  page.getByRole('checkbox', { name: 'I agree to the terms and privacy policy' })

async function getCode(page: Page) {
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expect(field(page, 'Code')).toBeFocused()
}

test('registers an e-mail address, which can sign in afterwards', async ({ page, sandbox }) => {
  await page.goto(registerPage)
  await expect(field(page, 'Email')).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Get code')
  await expectError(page, 'Enter a valid email')
  await field(page, 'Email').fill('lena@linen.example')
  await getCode(page)
  await page.keyboard.type(await sandbox.lastCode())
  await press(page, 'Register')
  await expectError(page, 'Use 8–64 characters, with letters and numbers')
  await choosePassword(page)
  await press(page, 'Register')
  await expectError(page, 'Accept the terms and privacy policy first')
  await consent(page).click()
  await press(page, 'Register')

  await expect(page.getByText('Account created. Log in to continue.')).toBeVisible()
  await expect(page).toHaveURL(/login\/index/)
  await agree(page)
  await signInByPassword(page, 'lena@linen.example', 'cotton-77')
  await expectHome(page)
  await page.evaluate((address) => (location.hash = address), registerPage.slice(2))
  await expectHome(page)
})

test('registers a phone number; a failure that may be none drops the code', async ({ page, sandbox }) => {
  await page.clock.install()
  await page.goto('/#/gallery?section=OpenedPages')
  await press(page, 'Register a known phone number')
  await expect(field(page, 'Phone')).toHaveValue('90001234')
  const region = page.getByRole('button', { name: 'Country code' })
  await expect(region).toContainText('+65')
  await region.click()
  await page.getByText('+852 Hong Kong').click()
  await press(page, 'Confirm')
  await expect(region).toContainText('+852')
  await choosePassword(page)
  await consent(page).click()
  await getCode(page)
  await field(page, 'Code').fill(await sandbox.lastCode())
  await sandbox.fault({ path: '/api/user/signinWithSms', status: 502, body: {} })
  await press(page, 'Register')
  await expectError(page, 'Registration unconfirmed. Try signing in or get a new code.')
  await expect(field(page, 'Code')).toHaveValue('')

  await getCode(page)
  await field(page, 'Code').fill(await sandbox.lastCode())
  await page.clock.fastForward(300_000)
  await press(page, 'Register')
  await expectError(page, 'Code expired. Get a new code.')

  await getCode(page)
  await field(page, 'Code').fill(await sandbox.lastCode())
  await press(page, 'Register')
  await expect(page).toHaveURL(/login\/index/)
  const [, registration] = await sandbox.calls('/api/user/signinWithSms')
  expect(registration?.body).toMatchObject({ phone: '90001234', regionCode: '+852' })
  await page.goBack()
  await expect(page.getByTestId('outcome')).toHaveText('Registered {"account":"90001234","region":"+852"}')
})

test('secrets are dropped when another page covers the form, and the way back is the login page', async ({
  page,
}) => {
  await page.route('**/api/sms/regionCode', (route) => route.abort())
  await page.goto('/#/pages/login/index')
  await page.evaluate((address) => (location.hash = address), registerPage.slice(2))
  await page.getByRole('tab', { name: 'Phone', exact: true }).click()
  await field(page, 'Country code').fill('65')
  await field(page, 'Phone').fill('90001234')
  await choosePassword(page)
  await page.evaluate(() => (location.hash = '/pages/captcha/index'))
  await expect(page.getByRole('heading', { name: 'Complete the security check' })).toBeVisible()
  await page.goBack()
  await expect(field(page, 'Phone')).toHaveValue('90001234')
  await expect(field(page, 'Password')).toHaveValue('')
  await press(page, 'Log in')
  await expect(page.getByRole('tab', { name: 'Phone login' })).toBeVisible()
  expect(await page.evaluate(() => (history.state as { depth: number }).depth)).toBe(0)
})
