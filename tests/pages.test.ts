import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { lookElsewhere } from './phone'

const heading = (number: number, open: number) => `Page ${number} of ${open}`

/** Presses a button in the section "Page stack". The frame around the page has buttons with the same names. */
const pressOn = (page: Page) => (name: string) =>
  page.getByRole('region', { name: 'Page stack' }).getByRole('button', { name, exact: true }).click()

test('pages stack, keep their state and place, and follow the browser back and forth', async ({ page }) => {
  const press = pressOn(page)
  const shown = (number: number, open: number) =>
    expect(page.getByRole('heading', { name: heading(number, open) })).toBeVisible()

  await page.goto('/#/gallery')
  await shown(1, 1)
  await page.getByLabel('State', { exact: true }).fill('kept')
  await page.evaluate(() => window.scrollTo(0, 40))
  await press('Open')
  await shown(2, 2)
  await expect(page).toHaveURL(/#\/gallery\?number=2$/)
  await expect(page.getByTestId('hooks').last()).toHaveText(
    '1 load 1, 1 show 1, 1 hide 2, 2 load 2, 2 show 2',
  )

  await press('Open')
  await shown(3, 3)
  await press('Redirect')
  await shown(4, 3)
  await page.goBack()
  await shown(2, 2)
  await press('Back')
  await shown(1, 1)
  await expect(page.getByLabel('State', { exact: true })).toHaveValue('kept')

  await page.goForward()
  await shown(2, 2)
  await page.reload()
  await shown(2, 2)
  await page.goBack()
  await shown(1, 1)

  await press('Open')
  await shown(2, 2)
  await press('Relaunch')
  await shown(3, 1)
  await page.evaluate(() => (location.hash = '/gallery?number=7'))
  await shown(7, 2)
  await page.evaluate(() => (location.hash = '/nowhere'))
  await expect(page).toHaveURL(/#\/pages\//)
})

test('a page in the background stays asleep when the phone changes its network', async ({ page }) => {
  await page.goto('/#/gallery')
  await expect(page.getByRole('heading', { name: heading(1, 1) })).toBeVisible()
  await lookElsewhere(page, async () => {
    await page.context().setOffline(true)
    await page.context().setOffline(false)
  })
  await pressOn(page)('Open')
  await expect(page.getByTestId('hooks').last()).toContainText(
    '1 load 1, 1 show 1, 1 hide 1, 1 show 1, 1 hide 2',
  )
})

test('Back and Escape close an open sheet first', async ({ page }) => {
  const press = pressOn(page)
  const sheet = page.getByRole('dialog')
  await page.goto('/#/gallery')
  await press('Sheet')
  await expect(sheet).toBeVisible()
  await page.goBack()
  await expect(sheet).toBeHidden()
  await press('Sheet')
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()
  await expect(page.getByRole('button', { name: 'Sheet', exact: true })).toBeFocused()

  await press('Sheet')
  await press('Open from sheet')
  await expect(page.getByRole('heading', { name: heading(2, 2) })).toBeVisible()
  await press('Back')
  await expect(sheet).toBeVisible()
  await press('Close and open')
  await expect(page.getByRole('heading', { name: heading(2, 2) })).toBeVisible()
  await press('Sheet')
  await press('Close and open')
  await expect(page.getByRole('heading', { name: heading(3, 3) })).toBeVisible()
  for (const number of [2, 1]) {
    await page.goBack()
    await expect(page.getByRole('heading', { name: heading(number, number) })).toBeVisible()
    await expect(sheet).toBeHidden()
  }
})

test('a page that is out of reach says so, changes nothing, and opens once the connection is back', async ({
  page,
}) => {
  await page.goto('/#/gallery?section=OpenedPages')
  const open = page.getByRole('button', { name: 'Register a known phone number' })
  await expect(open).toBeVisible()
  await page.context().setOffline(true)
  await open.click()
  await expect(page.getByText('Connection failed. Retry.')).toBeVisible()
  await expect(page).toHaveURL(/OpenedPages/)
  await page.context().setOffline(false)
  await open.click()
  await expect(page).toHaveURL(/login\/register/)
})

test('a page that takes its time opens once, and not for someone who went elsewhere', async ({ page }) => {
  const hold = async (code: RegExp) => {
    let release = () => {}
    const held = new Promise<void>((resolve) => (release = resolve))
    await page.route(code, async (route) => {
      await held
      await route.continue()
    })
    return release
  }
  const releaseCaptcha = await hold(/assets\/captcha-[^/]*js$/)
  const releaseRegister = await hold(/assets\/register-/)
  await page.goto('/#/gallery?section=OpenedPages')

  await page.getByRole('button', { name: 'Open the captcha page' }).click()
  await page.evaluate(() => (location.hash = '/gallery?section=PageStack'))
  await expect(page.getByRole('heading', { name: heading(1, 2) })).toBeVisible()
  await expect(page.getByText('Loading…')).toBeHidden()
  const arrived = page.waitForResponse(/assets\/captcha-[^/]*js$/)
  releaseCaptcha()
  // Wait until the app has run the code, too. If the user were back by then, the page would open.
  await page.evaluate(`import('${(await arrived).url()}').then(() => {})`)
  await page.goBack()

  const register = page.getByRole('button', { name: 'Register a known phone number' })
  await register.click()
  await register.click()
  await expect(page.getByText('Loading…')).toBeInViewport()
  releaseRegister()
  await expect(page).toHaveURL(/login\/register/)
  await page.goBack()
  await expect(register).toBeVisible()
})

test('a page that Back waits for after a reload keeps nobody from going elsewhere', async ({ page }) => {
  await page.goto('/#/pages/login/register')
  await page.evaluate(() => (location.hash = '/gallery?section=OpenedPages'))
  const open = page.getByRole('button', { name: 'Open the captcha page' })
  await expect(open).toBeVisible()
  await page.route(/assets\/register-/, () => undefined)
  await page.reload()
  await expect(open).toBeVisible()
  const asked = page.waitForRequest(/assets\/register-/)
  await page.evaluate(() => history.back())
  await asked
  await expect(page.getByText('Loading…')).toBeVisible()
  await open.click()
  await expect(page).toHaveURL(/captcha/)
  await page.goBack()
  await expect(open).toBeVisible()
})

test('when an update has taken away the code of a page, a fresh start brings the new one', async ({
  page,
}) => {
  const open = page.getByRole('button', { name: 'Register a known phone number' })
  await page.goto('/#/gallery?section=OpenedPages')
  await expect(open).toBeVisible()
  await page.route(/assets\/register-/, (route) => route.fulfill({ status: 404 }))
  await page.route(/:\d+\/$/, async (route) => {
    const reply = await route.fetch()
    await route.fulfill({
      response: reply,
      body: (await reply.text()).replace(/start-[\w-]+\.js/, 'start-2.js'),
    })
  })
  await open.click()
  await expect(page.getByRole('alertdialog')).toContainText('The app was updated.')
  await page.unrouteAll({ behavior: 'wait' })
  const started = page.waitForEvent('load')
  await page.getByRole('button', { name: 'Refresh' }).click()
  await started
  await open.click()
  await expect(page).toHaveURL(/login\/register/)
})
