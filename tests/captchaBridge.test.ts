import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, test } from './fixtures'

const nonce = '0123456789abcdef'.repeat(4)
const failure = 'Verification did not complete. Go back and try again.'

/**
 * Opens the captcha page as a mini program does. Collects in `heard` the messages that the page sends to the mini
 * program.
 */
async function openBridge(page: Page, changes: Record<string, string> = {}) {
  await page.addInitScript(() => {
    const heard: unknown[] = []
    Object.assign(window, { heard })
    window.addEventListener('message', ({ data }) => Array.isArray(data) && heard.push(data))
  })
  const query = new URLSearchParams({ nonce, sceneId: 'browser', prefix: 'sandbox', ...changes })
  await page.goto(`/captcha-bridge.html?${query}`)
}

const heard = (page: Page) => page.evaluate(() => (window as unknown as { heard: unknown[] }).heard)
const status = (page: Page) => page.getByRole('status')

test('the bridge page posts one proof and goes back', async ({ page }) => {
  await openBridge(page)
  await expect(status(page)).toHaveText('Complete the security check')
  await page.getByRole('slider').waitFor()
  await page.evaluate(
    `sandboxCaptcha.success(''); sandboxCaptcha.success('one'); sandboxCaptcha.success('two')`,
  )
  const message = { type: 'vizozedar-captcha-proof', nonce, captchaVerifyParam: 'one' }
  await expect.poll(() => heard(page)).toEqual([[message]])
  await page.evaluate(`sandboxCaptcha.onClose('userDismiss')`)
  expect(await heard(page)).toHaveLength(1)
})

test('leaving without a proof posts nothing', async ({ page }) => {
  await openBridge(page, { language: 'tw', region: 'sgp' })
  await expect(status(page)).toHaveText('請完成安全驗證')
  await expect(page.locator('html')).toHaveAttribute('lang', 'zh-TW')
  await page.getByRole('slider').waitFor()
  await page.evaluate(`sandboxCaptcha.onClose('verifyComplete')`)
  expect(await heard(page)).toEqual([])
  await page.getByRole('button', { name: '關閉' }).click()
  await expect.poll(() => heard(page)).toEqual([[]])
  await page.getByRole('button', { name: '取消' }).click()
  await expect.poll(() => heard(page)).toEqual([[], []])
})

test('an unknown language gets the English texts and reaches the widget unchanged', async ({ page }) => {
  await openBridge(page, { language: 'fr' })
  await page.getByRole('slider').waitFor()
  await expect(page.locator('html')).toHaveAttribute('lang', 'en')
  expect(await page.evaluate('sandboxCaptcha.language')).toBe('fr')
  await page.evaluate('sandboxCaptcha.onError()')
  await expect(status(page)).toHaveText(failure)
})

test('a wrong address, or no host, ends in the failure text', async ({ page }) => {
  const scripts: string[] = []
  page.on('request', (request) => request.url().includes('/sandbox/') && scripts.push(request.url()))
  const wrongQueries: Record<string, string>[] = [
    { nonce: nonce.slice(1) },
    { nonce: nonce.toUpperCase() },
    { region: 'us' },
    { sceneId: 'a b' },
    { prefix: '' },
  ]
  for (const wrong of wrongQueries) {
    await openBridge(page, wrong)
    await expect(status(page)).toHaveText(failure)
  }
  expect(scripts).toEqual([])

  await page.route('**/mini-program.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: '' }),
  )
  await openBridge(page)
  await expect(status(page)).toHaveText(failure)
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(status(page)).toHaveText(failure)
})

async function openInside(page: Page) {
  await page.getByRole('button', { name: 'Open the captcha page' }).click()
  await page.frameLocator('iframe').getByRole('slider').waitFor()
}

test('the captcha page takes a proof only from the frame and the origin that it asked', async ({ page }) => {
  await page.route('https://stranger.example/', (route) =>
    route.fulfill({ contentType: 'text/html', body: '' }),
  )
  await page.goto('/#/gallery?section=OpenedPages')
  await openInside(page)
  const opened = new URL(page.url().replace('#', '')).searchParams.get('nonce')
  const forged = [{ type: 'vizozedar-captcha-proof', nonce: opened, captchaVerifyParam: 'forged' }]
  const frame = page.frames()[1]
  await page.evaluate((message) => window.postMessage(message), forged)
  await frame?.evaluate(() => location.replace('https://stranger.example/'))
  await frame?.waitForURL('https://stranger.example/')
  await frame?.evaluate((message) => parent.postMessage(message, '*'), forged)
  await page.goBack()
  await expect(page.getByTestId('outcome')).toHaveText('Cancelled')

  await openInside(page)
  await page.frameLocator('iframe').getByRole('slider').press('End')
  await expect(page.getByTestId('outcome')).toContainText('"captchaVerifyParam":"browser.solved.')
})

test('without a bridge page the captcha page says that it is unavailable', async ({ page }) => {
  await page.goto('/#/pages/captcha/index')
  await expect(page.getByRole('alert')).toHaveText('SMS login is unavailable. Use your account and password.')
  await expect(page.getByRole('heading', { name: 'Complete the security check' })).toBeVisible()
  await expectNoViolations(page)
})
