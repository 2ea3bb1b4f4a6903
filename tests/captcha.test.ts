import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { expectError, field, press } from './controls'
import { agree, mia, solveCaptcha } from './signIn'

async function fillPhone(page: Page) {
  await page.goto('/#/pages/login/index')
  await page.getByRole('tab', { name: 'Phone login' }).click()
  await agree(page)
  await field(page, 'Country code').fill(mia.region)
  await field(page, 'Phone number').fill(mia.phone)
}

/** Requests an SMS code and waits until the captcha is open. */
async function openCaptcha(page: Page) {
  await fillPhone(page)
  await press(page, 'Get code')
  await expect(slider(page)).toBeVisible()
}

const slider = (page: Page) => page.getByRole('slider', { name: 'Slide to the right' })
const popup = (page: Page) => page.getByRole('dialog', { name: 'Slide to the right' })
const expectSent = (page: Page) => expect(page.getByRole('button', { name: /^\d+s$/ })).toBeVisible()
const failed = 'Verification did not complete. Try again.'

/** Runs the code in `calls` in the page. It can call the captcha's callbacks and pass them a valid `proof`. */
const call = (page: Page, calls: string) =>
  page.evaluate(`{
    const { success, captchaVerifyCallback, onBizResultCallback, onClose, onError } = sandboxCaptcha
    const proof = 'browser.solved.' + Math.random()
    ${calls}
  }`)

const successes = {
  'only success, twice': 'success(proof); success(proof)',
  'success before the app is asked': 'success(proof); captchaVerifyCallback(proof)',
  'the business result while it verifies': 'captchaVerifyCallback(proof); onBizResultCallback(true)',
  'closed as complete while it verifies': 'captchaVerifyCallback(proof); onClose("verifyComplete")',
  'a late failure': 'captchaVerifyCallback(proof).then(() => setTimeout(onError, 50))',
}
for (const [name, calls] of Object.entries(successes)) {
  test(`a solved captcha sends one code: ${name}`, async ({ page, sandbox }) => {
    await openCaptcha(page)
    await call(page, calls)
    await expectSent(page)
    await expect(popup(page)).toBeHidden()
    await expect(page.locator('[id^=vizozedar-captcha]')).toHaveCount(0)
    expect(await sandbox.calls('/api/captcha/aliyun/verify')).toHaveLength(1)
    expect(await sandbox.calls('/api/sms/send')).toHaveLength(1)
  })
}

test('whatever else the widget calls, the captcha is over and can be tried again', async ({
  page,
  sandbox,
}) => {
  await openCaptcha(page)
  const failures = {
    'captchaVerifyCallback(proof); onClose("userDismiss")': 'Cancelled',
    'success("")': failed,
    'onClose()': 'Cancelled',
    'captchaVerifyCallback(proof); captchaVerifyCallback("other")': failed,
    'success("x".repeat(100001))': failed,
    'onError()': failed,
    'onBizResultCallback(true)': failed,
  }
  for (const [calls, error] of Object.entries(failures)) {
    await call(page, calls)
    await expectError(page, error)
    await expect(popup(page)).toBeHidden()
    await press(page, 'Get code')
    await expect(slider(page)).toBeVisible()
  }
  const body = { msg: 'service unavailable' }
  await sandbox.fault({ path: '/api/captcha/aliyun/verify', status: 503, body })
  await solveCaptcha(page)
  await expectError(page, 'Service unavailable. Try again later.')
  expect(await sandbox.calls('/api/sms/send')).toEqual([])
})

test('a script that could not be loaded is tried again, and stays once it is there', async ({
  page,
  sandbox,
}) => {
  const scripts = page.locator('script[src$="/sandbox/captcha.js"]')
  await page.route('**/sandbox/captcha.js', (route) => route.abort(), { times: 1 })
  await fillPhone(page)
  await press(page, 'Get code')
  await expectError(page, failed)
  await expect(scripts).toHaveCount(0)

  await press(page, 'Get code')
  await page.getByRole('button', { name: 'Wrong proof' }).click()
  await expectError(page, failed)
  await press(page, 'Get code')
  await solveCaptcha(page)
  await expectSent(page)
  await expect(scripts).toHaveCount(1)
  expect(await sandbox.calls('/api/sms/send')).toHaveLength(1)
})

test('Back dismisses the captcha, and it gives up by itself after five minutes', async ({
  page,
  sandbox,
}) => {
  await page.clock.install()
  await openCaptcha(page)
  const verification = await sandbox.fault({ path: '/api/captcha/aliyun/verify', hold: true })
  await solveCaptcha(page)
  await page.goBack()
  await expectError(page, 'Cancelled')
  await verification.release()

  await press(page, 'Get code')
  await expect(slider(page)).toBeVisible()
  // The captcha expires after five minutes. Advance the clock by less than that, because it also runs by itself, and a
  // busy machine sometimes needs many seconds for a step.
  await page.clock.fastForward(270_000)
  await expect(slider(page)).toBeVisible()
  await page.clock.fastForward(30_000)
  await expectError(page, failed)
  await expect(popup(page)).toBeHidden()
  // The ticket that arrived after the captcha was dismissed must not be used.
  expect(await sandbox.calls('/api/sms/send')).toEqual([])
})
