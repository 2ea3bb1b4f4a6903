import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, test } from './fixtures'

const chosen = (page: Page) => page.getByTestId('chosen')

test.beforeEach(({ page }) => page.goto('/#/gallery?section=Choices'))

test('arrow keys choose, in one stop of the Tab key, and bring the chosen one into view', async ({
  page,
}) => {
  const tabs = page.getByRole('tablist', { name: 'Campaign' })
  await tabs.getByRole('tab', { name: 'Plan' }).focus()
  await page.keyboard.press('ArrowLeft')
  await expect(tabs.getByRole('tab', { name: 'Delivery' })).toBeFocused()
  await expect(tabs.getByRole('tab', { name: 'Delivery' })).toBeInViewport({ ratio: 1 })
  await page.keyboard.press('Home')
  await page.keyboard.press('ArrowRight')
  await expect(chosen(page)).toContainText('Holiday greetings')
  await page.keyboard.press('Tab')
  await page.keyboard.press('ArrowRight')
  await expect(chosen(page)).toContainText('HTML')
  await page.keyboard.press('Tab')
  await expect(page.getByRole('radio', { name: /^Instagram/ })).toBeFocused()
  await expect(page.getByRole('radio', { name: /^Instagram/ })).toBeInViewport({ ratio: 1 })

  // The arrow key skips the account that is offline.
  await page.getByRole('radio', { name: /^Kestwyn Singapore/ }).focus()
  await page.keyboard.press('ArrowUp')
  await expect(page.getByRole('radio', { name: /^Kestwyn Living/ })).toBeChecked()
})

test('a row takes the tap anywhere, and tabs stay under the header', async ({ page }) => {
  await page.getByText('Inbox, human support and AI').click()
  await page.getByRole('checkbox', { name: /^Customers/ }).click()
  await page.getByRole('checkbox', { name: 'Marketing' }).click()
  await page.getByText('+65 8000 0100').click()
  await expect(chosen(page)).toContainText('5 · 1 · Fitter,Marketing · sg')
  await page.getByText('Subject to channel capabilities').click()
  await expect(page.getByRole('switch', { name: /^Voice replies/ })).not.toBeChecked()

  await page.getByText('The page goes on below the tabs.').last().scrollIntoViewIfNeeded()
  await expect(page.getByRole('tab', { name: 'Plan' })).toBeInViewport({ ratio: 1 })
  await expectNoViolations(page)
  await page.getByRole('button', { name: 'dark', exact: true }).dispatchEvent('click')
  await expectNoViolations(page)
})
