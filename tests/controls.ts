import { expect, type Page } from '@playwright/test'

export const press = (place: Pick<Page, 'getByRole'>, name: string) =>
  place.getByRole('button', { name, exact: true }).click()

/** Presses a button that closes its sheet, and waits until the sheet is gone. Before that, the page can't be used. */
export async function pressToClose(page: Page, name: string) {
  const button = page.getByRole('button', { name, exact: true })
  const sheet = page.locator('dialog[open]').filter({ has: button })
  await press(sheet, name)
  await expect(sheet).toHaveCount(0)
}

export const field = (place: Pick<Page, 'getByRole'>, name: string) =>
  place.getByRole('textbox', { name, exact: true })

export const expectError = (page: Page, text: string) =>
  expect(page.getByRole('alert').filter({ visible: true })).toHaveText(text)
