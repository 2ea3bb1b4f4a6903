import { expect, type Page } from '@playwright/test'

/** The sandbox's member of staff who may see everything. */
export const mia = { email: 'mia.chen@kestwyn.example', phone: '80000142', region: '+65' }
export const password = 'linen-140'

export const press = (place: Pick<Page, 'getByRole'>, name: string) =>
  place.getByRole('button', { name, exact: true }).click()

/** For a button that closes what it stands in: until that is gone, nothing typed reaches the page behind. */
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

export const expectHome = (page: Page) => expect(page).toHaveURL(/#\/pages\/home\/index/)

/** Slides the sandbox's captcha to its end. */
export async function solveCaptcha(page: Page) {
  await page.getByRole('slider', { name: 'Slide to the right' }).press('End')
}

export const agree = (page: Page) =>
  page.getByRole('checkbox', { name: 'By signing in, you accept the terms and privacy policy' }).click()

export async function signInByPassword(page: Page, account = mia.email, secret = password) {
  await field(page, 'Enter account').fill(account)
  await field(page, 'Password').fill(secret)
  await press(page, 'Log in')
}
