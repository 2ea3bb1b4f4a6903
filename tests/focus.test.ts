import type { Page } from '@playwright/test'
import { expect, openSignedIn, test } from './fixtures'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name }).filter({ visible: true })

async function pressByKey(page: Page, name: string) {
  const target = page.getByRole('button', { name, exact: true })
  await expect(target).toBeEnabled()
  await target.press('Enter')
}

test('the focus goes on where its control has gone, and back where it came from', async ({ page }) => {
  await openSignedIn(page, '/pages/inbox/index')
  const row = button(page, /^Human Hana Sato/)
  await row.focus()
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Hana Sato' })).toBeFocused()
  await pressByKey(page, 'Back')
  await expect(row).toBeFocused()

  // The row's actions disappear while one of them has the focus.
  await pressByKey(page, 'More actions · Hana Sato')
  await pressByKey(page, 'Complete')
  await expect(button(page, 'More actions · Hana Sato')).toBeFocused()

  // A reopened chat disappears from the list of completed ones.
  await page.getByRole('tab', { name: 'Done' }).click()
  await expect(button(page, /Marcus Pereira/)).toHaveCount(0)
  await pressByKey(page, 'More actions · Hana Sato')
  await pressByKey(page, 'Reopen')
  await expect(button(page, 'More actions · Hana Sato')).toHaveCount(0)
  await expect(page.getByRole('listitem').getByRole('button').first()).toBeFocused()
})

test('a list that is read by keys to its end loads more of it, but not all', async ({ page }) => {
  await openSignedIn(page, '/pages/inbox/index')
  const end = button(page, /^(Load more|Loading…)$/)
  await end.focus()
  // If the browser scrolled to the button because of its focus, the list would load one page after the other.
  await expect(end).not.toBeInViewport()
  await expect(end).toBeFocused()
  expect(await page.evaluate(() => document.body.scrollHeight)).toBeLessThan(20_000)
})

test('a chat says what comes, and each message has its menu for keys, too', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/chat/index?id=801')
  const composer = page.getByRole('textbox', { name: 'Message' })
  await composer.fill('At 60 degrees.')
  const spoken = page.getByRole('status').filter({ hasText: /Sent|Read|Hana/ })
  await composer.press('Enter')
  await expect(spoken).toHaveText(/Sent|Read/)
  await sandbox.hearFrom(801, 'Do you iron them?')
  await expect(spoken).toHaveText('Hana Sato: Do you iron them?')

  await page.keyboard.press('Shift+Tab')
  await page.keyboard.press('Shift+Tab')
  await page.keyboard.press('ArrowUp')
  await page.keyboard.press('Enter')
  await pressByKey(page, 'Quote')
  await expect(page.getByText('At 60 degrees.')).toHaveCount(2)
})
