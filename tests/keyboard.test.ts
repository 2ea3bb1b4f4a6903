import type { Page } from '@playwright/test'
import { press } from './controls'
import { expect, openSignedIn, test } from './fixtures'
import { openKeyboard } from './phone'

/** When the keyboard opens, some browsers make the page smaller, others cover a part of it. */
const keyboards: [name: string, open: (page: Page) => Promise<void>][] = [
  ['makes the page smaller', (page) => page.setViewportSize({ width: 390, height: 500 })],
  ['lies over the page', openKeyboard],
]

const bottom = async (page: Page, selector: string) => {
  const box = await page.locator(selector).last().boundingBox()
  return Math.round(box ? box.y + box.height : 0)
}

for (const [name, open] of keyboards) {
  test.describe(`a keyboard that ${name}`, () => {
    test.beforeEach(async ({ page }) => {
      await page.goto('/#/gallery?section=Conversation&composer=1')
      await expect(page.getByText('Message 199')).toBeInViewport()
    })

    test('leaves the composer and the last messages in sight, also while the composer grows', async ({
      page,
    }) => {
      const composer = page.getByLabel('Composer')
      const gap = async () => (await composer.boundingBox())!.y - (await bottom(page, '.message'))
      const before = await gap()
      await composer.tap()
      await open(page)
      await expect.poll(() => bottom(page, '.app-footer')).toBe(500)
      await expect.poll(gap).toBe(before)
      await composer.fill('One\nTwo\nThree\nFour')
      await expect.poll(() => composer.boundingBox().then((box) => box?.height)).toBeGreaterThan(80)
      await expect.poll(gap).toBe(before)
    })

    test('pushes up what is read further above', async ({ page }) => {
      await page.evaluate(() => window.scrollBy(0, -2000))
      const lastRead = page.getByText('Message 150')
      await lastRead.evaluate((row) => row.scrollIntoView({ block: 'end' }))
      const before = await bottom(page, '.app-footer')
      const gap = async () => (await bottom(page, '.app-footer')) - (await lastRead.boundingBox())!.y
      const distance = await gap()
      await page.getByLabel('Composer').tap()
      await open(page)
      await expect.poll(() => bottom(page, '.app-footer')).toBe(before - 344)
      await expect.poll(gap).toBe(distance)
    })

    test('covers no field that it writes into', async ({ page }) => {
      await page.evaluate(() => (location.hash = '/gallery?section=FormFields&composer=1'))
      const field = page.getByLabel('Description')
      await field.tap()
      await open(page)
      const room = async () =>
        (await page.locator('.app-footer').last().boundingBox())!.y - (await field.boundingBox())!.y
      await expect.poll(room).toBeGreaterThan(88)
    })
  })
}

test('the tabs make way for the keyboard', async ({ page }) => {
  await openSignedIn(page)
  const tab = page.getByRole('button', { name: 'Inbox' })
  await page.getByRole('tab', { name: 'Customer insights' }).click()
  await page.getByRole('searchbox').tap()
  await expect(tab).toBeVisible()
  await page.setViewportSize({ width: 390, height: 500 })
  await expect(tab).toBeHidden()
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(tab).toBeVisible()
})

test('the keyboard leaves the results of a search in sight', async ({ page }) => {
  await openSignedIn(page, '/pages/inbox/index')
  await press(page, 'Filter')
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('searchbox').tap()
  // The keyboard opens only after this. The field may get the focus a moment after the tap.
  await expect(sheet.getByRole('searchbox')).toBeFocused()
  await page.setViewportSize({ width: 390, height: 500 })
  await expect(sheet.getByRole('button', { name: 'New customer' })).toBeInViewport()
})

test('a conversation fills what the keyboard leaves, and a menu stays with its message', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/chat/index?id=801')
  const composer = page.getByRole('textbox', { name: 'Message' })
  await composer.tap()
  await page.setViewportSize({ width: 390, height: 500 })
  const message = page.locator('.bubble').last()
  const menu = page.getByRole('group').filter({ has: page.getByRole('button', { name: 'Quote' }) })
  await message.tap()
  const gap = async () => (await message.boundingBox())!.y - (await menu.boundingBox())!.y
  const before = await gap()
  await page.setViewportSize({ width: 390, height: 844 })
  await expect.poll(() => message.boundingBox().then((box) => box?.y)).toBeGreaterThan(500)
  await expect.poll(gap).toBe(before)
  await page.keyboard.press('Escape')

  // iPhones scroll the whole page up until the field is above the keyboard.
  await composer.tap()
  await page.evaluate(() => Object.defineProperty(visualViewport, 'offsetTop', { value: 344 }))
  await openKeyboard(page)
  const back = page.getByRole('button', { name: 'Back', exact: true })
  await expect.poll(() => back.boundingBox().then((box) => box?.y)).toBeGreaterThanOrEqual(344)
  await expect.poll(() => bottom(page, '.foot')).toBe(844)

  // Long replies that couldn't be sent leave room for the field.
  await sandbox.fault({ method: 'POST', path: '/api/chatMessage/chatMessage', cut: true })
  for (const text of ['One\nTwo\nThree\nFour\nFive\nSix', 'One\nTwo\nThree\nFour\nFive\nSeven']) {
    await composer.fill(text)
    await press(page, 'Send')
    await expect(page.getByRole('alert')).toContainText('Delivery unconfirmed')
  }
  await expect(page.getByText('Seven')).toBeAttached()
  expect(await bottom(page, '.foot .composer')).toBe(844)
})
