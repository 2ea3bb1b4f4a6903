import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const billsPath = '/api/billing/ledger/order'

test('a bill is found by page, number and filter, and shows what was paid and what it gave', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/resource/index?resource=bills')
  const cards = page.getByRole('article')
  await expect(page.getByText('1 / 3')).toBeVisible()
  await expectNoViolations(page)

  // If the next page fails, the current bills stay, and the user can retry.
  await sandbox.fault({ path: billsPath, status: 500 })
  await press(page, 'Next')
  await press(page, 'Retry')
  await expect(page.getByText('2 / 3')).toBeVisible()
  await press(page, 'Next')
  await expect(page.getByText('3 / 3')).toBeVisible()
  await expect(cards).toHaveCount(5)
  await expect(page.getByRole('button', { name: 'Next' })).toBeDisabled()
  // Meanwhile, there are fewer bills, so the third page is empty.
  await sandbox.fault({ path: billsPath, body: { code: 0, data: { list: [], total: 20 } } })
  await lookElsewhere(page)
  await expect(page.getByText('2 / 3')).toBeVisible()

  await press(page, 'Filter')
  await field(page, 'Plan name').fill('team')
  await press(page, 'Confirm')
  await expect(page.getByText('5 total')).toBeVisible()
  await press(page, 'Reset')
  await expect(page.getByText('1 / 3')).toBeVisible()

  const orderNo = (await cards.nth(2).getByText(/^KW/).textContent()) ?? ''
  await page.getByRole('searchbox').fill(orderNo)
  await expect(cards).toHaveCount(1)
  await press(page, 'Details')
  const sheet = page.getByRole('dialog')
  await expect(sheet).toContainText('Skill calls')
  await expect(sheet).toContainText(orderNo)
  await expectNoViolations(page)
  await press(page, 'Close')

  await sandbox.fault({ path: `${billsPath}/receipt`, status: 500 })
  await press(page, 'View receipt')
  await press(page, 'Retry')
  await expect(sheet).toContainText('SGD 2,160.00')
  await expect(sheet.getByRole('button', { name: 'Download PDF' })).toBeVisible()
  await expectNoViolations(page)
})

test('points come with their reason in the reader’s words, and a filter that ends before it starts is refused', async ({
  page,
}) => {
  await openSignedIn(page, '/pages/resource/index?resource=points')
  await expect(page.getByText('64 total')).toBeVisible()
  await page.getByRole('button', { name: /^Points purchase/ }).click()
  await expect(page.getByRole('dialog')).toContainText('Points purchase — 10,000 pts package')
  await press(page, 'Close')
  await expectNoViolations(page)

  const choose = (name: string) => page.getByRole('button', { name }).click()
  const confirm = (dialog: string) =>
    page.getByRole('dialog', { name: dialog }).getByRole('button', { name: 'Confirm' }).click()
  await press(page, 'Filter')
  await choose('Start date')
  await confirm('Start date')
  await choose('End date')
  await page.getByRole('listbox', { name: 'Year' }).press('ArrowUp')
  await confirm('End date')
  await confirm('Filter')
  await expect(page.getByRole('alert')).toHaveText('End date must be on or after start date')
  await press(page, 'Reset')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await choose('Direction')
  await page.getByRole('option', { name: 'Income' }).click()
  await confirm('Direction')
  await confirm('Filter')
  await expect(page.getByText('64 total')).toBeHidden()
  await expect(page.getByRole('button', { name: /Income/ }).first()).toBeVisible()
  await expect(page.getByRole('button', { name: /Expense/ })).toHaveCount(0)
})
