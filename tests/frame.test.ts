import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { putFinger, setClock, swipe } from './phone'

const address = '/gallery?section=Frame'

/** Opens `count` pages on top of each other. All show the gallery, a page with examples of the app's widgets. */
async function openPages(page: Page, count: number) {
  await page.goto(`/#${address}&page=1`)
  for (let number = 2; number <= count; number++) {
    await expect(page.getByTestId('refreshes').nth(number - 2)).toBeVisible()
    await page.evaluate((hash) => (location.hash = hash), `${address}&page=${number}`)
  }
  await expect(page).toHaveURL(new RegExp(`page=${count}$`))
  await expect(page.getByTestId('refreshes')).toHaveCount(count)
}

const onPage = (page: Page, number: number) => expect(page).toHaveURL(new RegExp(`page=${number}$`))
const row = (page: Page) => page.getByRole('button', { name: 'A row is page' }).filter({ visible: true })

test('a swipe to the right goes back, wherever it starts', async ({ page }) => {
  await openPages(page, 2)
  await setClock(page, 10_000)
  await swipe(page, row(page), 60, 0)
  await swipe(page, row(page), -130, 0)
  await onPage(page, 2)
  await swipe(page, row(page), 130, 10)
  await onPage(page, 1)
})

test('a swipe that follows a back too soon counts for nothing', async ({ page }) => {
  await openPages(page, 1)
  const inner = page.getByText('A page with its own way back')
  await setClock(page, 10_000)
  await swipe(page, inner, 130, 0)
  await expect(inner).toContainText('used 1 times')
  await setClock(page, 10_649)
  await swipe(page, inner, 130, 0)
  await setClock(page, 10_650)
  await swipe(page, inner, 130, 0)
  await expect(inner).toContainText('used 2 times')
})

test("the phone's Back asks the page before it is left, as the frame's own does", async ({ page }) => {
  await openPages(page, 1)
  await page.evaluate((hash) => (location.hash = hash), `${address}&ask=1&page=2`)
  const question = page.getByRole('alertdialog', { name: 'Leave the gallery?' })
  for (const answer of ['Stay', 'Leave']) {
    await onPage(page, 2)
    await page.evaluate(() => history.back())
    await question.getByRole('button', { name: answer }).click()
  }
  await onPage(page, 1)
  await expect(question).toBeHidden()
})

test('what a finger does to a control, a scroller or selected text stays there', async ({ page }) => {
  await openPages(page, 2)
  const shown = page.getByRole('region', { name: 'Frame' })
  await swipe(page, shown.getByRole('slider'), 130, 0)

  const wide = shown.getByRole('group', { name: 'A wide scroller' })
  await wide.evaluate((scroller) => (scroller.scrollLeft = 200))
  await swipe(page, wide, 130, 0)
  await expect.poll(() => wide.evaluate((scroller) => scroller.scrollLeft)).toBeLessThan(120)

  const inner = shown.getByRole('group', { name: 'An inner scroller' })
  await inner.evaluate((scroller) => (scroller.scrollTop = 150))
  await swipe(page, inner, 0, 130)
  await expect.poll(() => inner.evaluate((scroller) => scroller.scrollTop)).toBeLessThan(60)

  const finger = await putFinger(page, row(page))
  await finger.moveBy(60, 0)
  await finger.addAnother()
  await finger.moveBy(60, 0)
  await finger.lift()

  await shown.getByTestId('refreshes').evaluate((text) => getSelection()?.selectAllChildren(text))
  await swipe(page, row(page), 130, 0)
  // Wait longer than going back or refreshing would take.
  await page.waitForTimeout(1000)
  await onPage(page, 2)
  await expect(shown.getByTestId('refreshes')).toHaveText('Refreshed 0 times')
})

test('a pull from the top refreshes, and says so on the way', async ({ page }) => {
  await openPages(page, 1)
  const indicator = page.locator('main + [role="status"]')
  const finger = await putFinger(page, row(page))
  await finger.moveBy(0, 50)
  await expect(indicator).toHaveText('Pull to refresh')
  await finger.moveBy(0, 60)
  await expect(indicator).toHaveText('Release to refresh')
  await finger.lift()
  await expect(indicator).toHaveText('Loading…')
  await expect(page.getByTestId('refreshes')).toHaveText('Refreshed 1 times')
  await expect(indicator).toBeEmpty()
})

test('tabs and quick access show what the user may use', async ({ page }) => {
  await openSignedIn(page, address, 'xu.jing@kestwyn.example')
  const tabs = page.getByRole('navigation').getByRole('button')
  await expect(tabs).toHaveText(['Home', 'Inbox', 'Customer', 'More'])
  const more = tabs.last()
  await more.click()
  const sheet = page.getByRole('dialog', { name: 'Quick access' })
  await expect(sheet.getByRole('button')).toHaveText(['', 'Mine'])
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()
  await expect(more).toBeFocused()
  await more.click()
  await sheet.getByRole('button', { name: 'Mine' }).click()
  await expect(page).toHaveURL(/pages\/more\/index$/)
})

test('with text at 200 % names stay readable and no page scrolls sideways', async ({ page }) => {
  // At 200 %, the browser lays the page out for half the width and height.
  await page.setViewportSize({ width: 195, height: 422 })
  const pages = {
    home: 'Chat trends',
    inbox: 'Hana Sato',
    customers: 'Hana Sato',
    marketing: 'Morning fabric of the day',
    more: 'Mia Chen',
  }
  await openSignedIn(page)
  for (const [key, name] of Object.entries(pages)) {
    await page.goto(`/#/pages/${key}/index`)
    const text = page.getByText(name, { exact: true }).filter({ visible: true }).first()
    // Poll, since the text is drawn again when newer records arrive.
    await expect.poll(async () => (await text.boundingBox())?.width, name).toBeGreaterThan(40)
    expect(await page.evaluate(() => document.documentElement.scrollWidth), key).toBe(195)
    await expect(page.getByRole('button', { name: 'Marketing', exact: true })).toBeVisible()
  }
})

test('theme and language change at once, by keyboard too, and the panel stays', async ({ page }) => {
  await openPages(page, 1)
  await page.getByRole('button', { name: 'App menu' }).first().click()
  await page.getByRole('button', { name: 'Theme & language' }).press('Enter')
  await expect(page.getByRole('radio', { name: 'Light' })).toBeFocused()
  await page.keyboard.press('ArrowDown')
  await expect(page.getByRole('radio', { name: 'Dark' })).toBeChecked()
  await expect(page.locator('.app-shell').first()).toHaveClass(/dark/)
  await page.getByText('繁體中文').click()
  await expect(page.getByRole('dialog', { name: '外觀與語言' })).toBeVisible()
  await expectNoViolations(page)
})

for (const theme of ['light', 'dark']) {
  test(`frame and busy states are accessible in the ${theme} theme`, async ({ page }) => {
    await openSignedIn(page, address)
    await page.getByRole('button', { name: theme }).click()
    await expect(page.getByRole('button', { name: 'Marketing' })).toBeVisible()
    await expectNoViolations(page)

    await page.evaluate(() => (location.hash = '/gallery?section=BusyStates'))
    await expect(page.getByRole('status')).toContainText(['Loading…', 'Request failed. Retry.', 'No data'])
    await expectNoViolations(page)
  })
}
