import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { press } from './controls'
import { lookElsewhere, putFinger } from './phone'

const help = '/pages/support/index?mode=help'
const releases = '/pages/support/index?mode=releases'

test('whoever looks for help finds it, reads on, and comes back to the same place', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, help)
  await expect(page.getByText('12 modules')).toBeVisible()
  await expect(page.getByRole('button', { name: /App Center/ })).toBeDisabled()
  await expectNoViolations(page)

  await page.getByRole('searchbox').fill('chat')
  await expect(page.getByRole('heading', { name: 'Search results' })).toBeVisible()
  await expect(page.getByRole('searchbox')).toBeFocused()
  await press(page, 'Next')
  await expect(page.getByText('2 / 3')).toBeVisible()
  await expectNoViolations(page)

  const found = page.getByRole('button', { name: /^Take over from the bot/ })
  await found.scrollIntoViewIfNeeded()
  const place = await page.evaluate(() => scrollY)
  await found.click()
  await expect(page.getByRole('heading', { name: 'Take over from the bot' })).toBeVisible()
  await page.goBack()
  await expect(found).toBeInViewport()
  expect(await page.evaluate(() => scrollY)).toBe(place)

  // Page 2 of the list is open, and the new search may have only one page. So the list must go back to page 1.
  await page.getByRole('searchbox').fill('chat summary')
  await page.getByRole('button', { name: /^Read a chat in a minute/ }).click()

  // "Browse topics" lists all articles, not only the search results.
  await press(page, 'Browse topics')
  await press(page.getByRole('dialog'), 'Your first day')
  await expect(page.getByRole('heading', { name: 'Your first day' })).toBeVisible()
  await press(page, 'Back')
  await press(page, 'Clear search')
  await expect(page.getByText('12 modules')).toBeVisible()

  // The article can't be opened. The user sees that also after looking at another app, instead of the list.
  await sandbox.fault({ path: '/api/help/article', status: 503 })
  await page.getByRole('button', { name: /^For new users/ }).click()
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await lookElsewhere(page)
  await press(page, 'Retry')
  await expect(page.getByText('12 modules')).toBeVisible()
})

test('articles lead to others, to places in themselves, and out of the app', async ({ page, context }) => {
  await openSignedIn(page, help)
  await page.getByRole('button', { name: /^For new users/ }).click()
  await expect(page.getByRole('heading', { name: 'Go live in 3 minutes' })).toBeVisible()
  await expectNoViolations(page)
  await context.route('https://console.qorvik.example/**', (route) => route.fulfill({ body: 'Console' }))
  const opened = context.waitForEvent('page')
  await page.getByRole('link', { name: 'web console' }).click()
  await (await opened).close()

  await press(page, 'On this page')
  await press(page.getByRole('dialog'), 'Try it')
  await expect(page.getByRole('heading', { name: 'Try it' })).toBeInViewport()
  await page.getByRole('link', { name: 'Before you start' }).click()
  await expect(page.getByRole('heading', { name: 'Before you start' })).toBeInViewport()

  await press(page, 'Browse topics')
  await expectNoViolations(page)
  const billing = page.getByRole('dialog').getByRole('group').filter({ hasText: 'Plans and Renewal' })
  await billing.getByText('Plans and Renewal').click()
  await press(page.getByRole('dialog'), 'Your first day')
  // The directory is as the user left it.
  await press(page, 'Browse topics')
  await expect(billing.getByRole('button')).toHaveCount(0)
  await billing.getByText('Plans and Renewal').click()
  await expect(billing.getByRole('button').first()).toBeVisible()
  await press(page, 'Close')
  await press(page, 'View image')
  await expect(page.getByRole('dialog').getByRole('img')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Your first day' })).toBeVisible()
})

test('a link that was passed on opens without an account', async ({ page, sandbox }) => {
  const list = await sandbox.fault({ path: '/api/help-share/catalog', hold: true })
  await page.goto(`/#${help}&id=first-day`)
  // The connection is slow, and the user pulls the page down. The article must still open.
  const finger = await putFinger(page, page.getByText('Documentation'))
  await finger.moveBy(0, 200)
  await finger.lift()
  // The list arrives while the user is on another page. The phone's Back closes that page, and the article opens.
  await page.evaluate(() => (location.hash = '/pages/settings/index'))
  await expect(page.getByText('Documentation')).toBeHidden()
  await list.release()
  await expect.poll(async () => (await sandbox.calls('/api/help-share/catalog')).length).toBe(1)
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Your first day' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'View image' })).toBeVisible()
  const [asset] = await sandbox.calls('/api/help-share/asset')
  expect(asset?.query).toContain('article=first-day')

  await page.evaluate(() => {
    navigator.share = (link) => Promise.resolve(void (document.title = link?.url ?? ''))
  })
  await press(page, 'Share')
  await expect(page).toHaveTitle('https://app.qorvik.example/#/pages/support/index?mode=help&id=first-day')
  await press(page, 'Back')
  await expect(page.getByText('12 modules')).toBeVisible()
  await press(page, 'Back')
  await expect(page).toHaveURL(/pages\/login\/index/)
})

test('guests are told what went wrong, and can try again', async ({ page, sandbox }) => {
  // The server refuses as if the session had ended, but a guest has no session.
  await sandbox.fault({ path: '/api/help-share/*', status: 401, times: 2 })
  await page.goto(`/#${help}&id=first-day`)
  await expect(page.getByText('Session expired. Log in again')).toBeVisible()
  await press(page, 'Retry')
  await expect(page.getByText('12 modules')).toBeVisible()
})

test('releases come page by page, and what is read stays so in another language', async ({
  page,
  sandbox,
}) => {
  await page.clock.install()
  await openSignedIn(page, releases)
  await expect(page.getByText('Versions: 16')).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Next')
  await expect(page.getByText('2 / 2')).toBeVisible()
  await expect(page.getByText('Latest')).toHaveCount(0)
  await press(page, 'Previous')

  const changeLanguage = async (from: string, to: string) => {
    await press(page, from === 'English' ? 'App menu' : '小程序菜单')
    await page.getByRole('button', { name: from === 'English' ? 'Theme & language' : '外观与语言' }).click()
    await page.getByRole('radio', { name: to }).click()
    await page.keyboard.press('Escape')
  }
  await page.getByRole('button', { name: /^V3\.8\.0/ }).click()
  await expect(page.getByRole('heading', { name: 'Quote, search, translate' })).toBeVisible()
  await changeLanguage('English', '简体中文')
  await expect(page.getByRole('heading', { name: '引用、搜索、翻译' })).toBeVisible()
  // An article that was opened from a release note stays open when the language changes.
  await page.getByRole('link', { name: '回复客户' }).click()
  await expect(page.getByRole('heading', { name: '标记的含义' })).toBeVisible()
  await changeLanguage('简体中文', 'English')
  await expect(page.getByRole('heading', { name: 'What the marks mean' })).toBeVisible()

  // A release that is still loading opens in the new language.
  await page.goBack()
  await sandbox.fault({ path: '/api/platform-releases/detail', hold: true })
  await page.getByRole('button', { name: /^V3\.8\.0/ }).click()
  await changeLanguage('English', '简体中文')
  await expect(page.getByRole('heading', { name: '引用、搜索、翻译' })).toBeVisible()

  // If the user turns the page of the list meanwhile, the release doesn't open, and Back leaves the list. Stop the page's
  // clock, since the list disappears if the release takes long.
  await page.goBack()
  await sandbox.fault({ path: '/api/platform-releases/detail', hold: true })
  await page.clock.pauseAt(Date.now() + 60_000)
  await page.getByRole('button', { name: /^V3\.8\.0/ }).click()
  await press(page, '下一页')
  await page.clock.resume()
  await expect(page.getByText('2 / 2')).toBeVisible()
  await press(page, '返回')
  await expect(page.getByText('2 / 2')).toBeHidden()
})

test('the terms are there for everybody, by section', async ({ page }) => {
  await page.goto('/#/pages/support/index?mode=terms')
  await expect(page.getByRole('heading', { name: 'Qorvik User Service Agreement' })).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Contents')
  await press(page.getByRole('dialog'), '5. Intellectual property')
  await expect(page.getByRole('heading', { name: '5. Intellectual property' })).toBeInViewport()
})
