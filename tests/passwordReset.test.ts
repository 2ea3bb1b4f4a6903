import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, test } from './fixtures'
import { expectError, field, press } from './controls'
import { agree, expectHome, mia, signInByPassword, solveCaptcha } from './signIn'
import { openKeyboard } from './phone'

const drawer = (page: Page) => page.getByRole('dialog', { name: 'Reset password' })

async function openDrawer(page: Page, account = '') {
  await page.goto('/#/pages/login/index')
  await field(page, 'Enter account').fill(account)
  await press(page, 'Forgot password?')
  await expect(drawer(page)).toBeVisible()
}

const submit = (page: Page) => drawer(page).getByRole('button', { name: 'Reset password' }).click()

async function choosePassword(page: Page, password: string, confirmation = password) {
  await field(page, 'New password').fill(password)
  await field(page, 'Confirm password').fill(confirmation)
}

test('a code sent to the phone sets a new password', async ({ page, sandbox }) => {
  await openDrawer(page, mia.phone)
  await expect(field(page, 'Phone')).toHaveValue(mia.phone)
  await field(page, 'Country code').fill('65')
  await expectNoViolations(page)

  await field(page, 'Confirm password').focus()
  await openKeyboard(page)
  await expect(field(page, 'Confirm password')).toBeInViewport({ ratio: 1 })

  await press(page, 'Get code')
  await page.getByText('Close').click()
  await expectError(page, 'Cancelled')
  await expect(page.getByRole('button', { name: 'Get code' })).toBeFocused()
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expect(field(page, 'SMS code')).toBeFocused()
  const code = await sandbox.lastCode()

  await choosePassword(page, 'lettersonly')
  await submit(page)
  await expectError(page, 'Use 8–64 characters, with letters and numbers')
  await choosePassword(page, 'cotton-77', 'cotton-78')
  await submit(page)
  await expectError(page, 'Passwords do not match')
  await choosePassword(page, 'cotton-77')
  await field(page, 'SMS code').fill(code.slice(1))
  await submit(page)
  await expectError(page, 'Fill required fields')
  await field(page, 'SMS code').evaluate(
    (input, copied) => {
      const clipboardData = new DataTransfer()
      clipboardData.setData('text', copied)
      input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
    },
    ` ${code.slice(0, 3)} ${code.slice(3)}`,
  )
  await expect(field(page, 'SMS code')).toHaveValue(code)
  await sandbox.fault({ path: '/api/user/forgetWithSms', status: 503, body: { msg: 'service unavailable' } })
  await submit(page)
  await expectError(page, 'Service unavailable. Try again later.')
  await submit(page)

  await expect(drawer(page)).toBeHidden()
  const toast = page.getByText('Password reset. Log in again.')
  await expect(toast).toBeVisible()
  expect((await toast.boundingBox())?.y, 'above the keyboard').toBeLessThan(500)
  await expect(field(page, 'Enter account')).toHaveValue(mia.phone)
  await expect(field(page, 'Password')).toHaveValue('')
  await agree(page)
  await signInByPassword(page, mia.email)
  await expectError(page, 'Incorrect account or password.')
  await signInByPassword(page, mia.email, 'cotton-77')
  await expectHome(page)
})

test('a code sent by e-mail does, too, and belongs to the address', async ({ page, sandbox }) => {
  await openDrawer(page, mia.email)
  await expect(field(page, 'Phone')).toHaveValue('')
  await field(page, 'Phone').fill(mia.phone)
  await field(page, 'Country code').fill(mia.region)
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expect(page.getByRole('button', { name: /^\d+s$/ })).toBeVisible()
  await drawer(page).getByRole('tab', { name: 'Email' }).click()
  await press(page, 'Get code')
  await expectError(page, 'Fill required fields')
  await field(page, 'Email').fill('mia chen@kestwyn.example')
  await submit(page)
  await expectError(page, 'Enter a valid email')
  await field(page, 'Email').fill('nobody@kestwyn.example')
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expectError(page, 'There is no such account.')

  await field(page, 'Email').fill(mia.email)
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expect(field(page, 'Email code')).toBeFocused()
  await page.keyboard.type(await sandbox.lastCode())
  await choosePassword(page, 'cotton-77')
  await page.keyboard.press('Enter')
  await expect(drawer(page)).toBeHidden()
  await agree(page)
  await signInByPassword(page, mia.email, 'cotton-77')
  await expectHome(page)
})

test('closing the drawer drops what was under way', async ({ page, sandbox }) => {
  await openDrawer(page, mia.phone)
  await field(page, 'Country code').fill(mia.region)
  let deliver = () => {}
  const delivery = new Promise<void>((resolve) => (deliver = resolve))
  await page.route('**/sandbox/captcha.js', (route) => delivery.then(() => route.continue()))
  await press(page, 'Get code')
  await press(page, 'Cancel')
  await expect(drawer(page)).toBeHidden()
  deliver()

  await press(page, 'Forgot password?')
  await field(page, 'Country code').fill(mia.region)
  const sending = await sandbox.fault({ path: '/api/sms/send', hold: true })
  await press(page, 'Get code')
  const sent = page.waitForRequest('**/api/sms/send')
  await solveCaptcha(page)
  await sent
  await page.goBack()
  await expect(drawer(page)).toBeHidden()

  await press(page, 'Forgot password?')
  await expect(field(page, 'Phone')).toHaveValue(mia.phone)
  await field(page, 'Country code').fill(mia.region)
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expect(page.getByRole('button', { name: '60s' })).toBeVisible()
  await sending.release()
})
