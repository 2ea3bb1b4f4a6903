import { expect, type Page } from '@playwright/test'
import { field, press } from './controls'

/** An account of the sandbox that can see everything. */
export const mia = { email: 'mia.chen@kestwyn.example', phone: '80000142', region: '+65' }
export const password = 'linen-140'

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
