import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press, pressToClose } from './controls'
import { lookElsewhere } from './phone'

const card = (page: Page, name: string) => page.locator('.template').filter({ hasText: name }).first()
const open = async (page: Page) => {
  await openSignedIn(page, '/pages/whatsapp-templates/index')
  await expect(card(page, 'order_ready')).toBeVisible()
}

test('a template is written, checked and submitted, and nothing typed is lost', async ({ page, sandbox }) => {
  await open(page)
  await expectNoViolations(page)
  await press(page, 'New template')
  await expectNoViolations(page)
  await press(page, 'Submit for review')
  await expect(page.getByRole('alert')).toHaveText('Choose an available account')
  await page.getByRole('button', { name: /^Account/ }).click()
  await page.getByRole('option', { name: 'Kestwyn Business' }).click()
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toBeHidden()
  await field(page, 'Template name').fill('fair_invitation')

  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await pressToClose(page, 'Keep editing')
  await field(page, 'Message').fill('See you at the fair, ')
  await press(page, 'Bold')
  await expect(field(page, 'Message')).toHaveValue('See you at the fair, **')
  await page.keyboard.type('$(customer_name)')
  await expect(field(page, 'Message')).toHaveValue('See you at the fair, *$(customer_name)*')

  // The template is made, but the answer is lost.
  await sandbox.fault({ path: '/api/v1/chatChannel/aliChatapp/template/create', cut: true, after: true })
  await press(page, 'Submit for review')
  await expect(page.getByText('Template submitted for review')).toBeVisible()
  await expect(card(page, 'fair_invitation')).toContainText('In review')
  await expect(card(page, 'fair_invitation').getByRole('button', { name: 'Preview' })).toBeVisible()
})

test('a template can be submitted once the user has come back to a better connection', async ({ page }) => {
  await open(page)
  await page.route(/globalVariable/, (route) => route.abort())
  await press(page, 'New template')
  await expect(page.getByText('Could not load variables')).toBeVisible()
  await lookElsewhere(page, () => page.unrouteAll())
  await expect(page.getByRole('button', { name: 'Submit for review' })).toBeEnabled()
})

test('a status is synced, and a template deleted after a question', async ({ page, sandbox }) => {
  await open(page)
  await page.getByRole('searchbox').fill('samples')
  await expect(card(page, 'order_ready')).toBeHidden()
  const samples = card(page, 'samples_sent')
  await sandbox.fault({ path: '/api/v1/chatChannel/aliChatapp/template/syncStatus', status: 500 })
  await samples.getByRole('button', { name: 'Sync status' }).click()
  await expect(page.getByRole('alert')).toBeVisible()
  await samples.getByRole('button', { name: /Edit|Preview/ }).click()
  await page.getByRole('button', { name: 'Back', exact: true }).first().click()
  await expect(samples).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()
  await samples.getByRole('button', { name: 'Sync status' }).click()
  await expect(page.getByText('Status updated')).toBeVisible()

  const count = await page.locator('.template').count()
  await samples.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('Template deleted')).toBeVisible()
  await expect(page.locator('.template')).toHaveCount(count - 1)
})

test('what a colleague has changed of a template meanwhile goes along', async ({ page, sandbox }) => {
  const colleague = await page.context().newPage()
  for (const one of [colleague, page]) {
    await open(one)
    await press(card(one, 'order_ready'), 'Edit')
  }
  await field(colleague, 'Footer').fill('By a colleague')
  await press(colleague, 'Save & submit')
  await expect(colleague.getByText('Template submitted for review')).toBeVisible()
  await field(page, 'Header').fill('Ready')
  await press(page, 'Save & submit')
  await expect(page.getByText('Template submitted for review')).toBeVisible()
  const updates = await sandbox.calls('/api/v1/chatChannel/aliChatapp/template/update')
  const { componentsJson } = updates.at(-1)?.body as { componentsJson: string }
  expect(componentsJson).toMatch(/Ready.*By a colleague/)
})
