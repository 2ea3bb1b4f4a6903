import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { press } from './controls'

test('what the industry knows is found and read, also what is still under evaluation', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/industry-knowledge/index')
  await expect(page.getByText('Total 29')).toBeVisible()
  await expectNoViolations(page)
  await page.getByRole('searchbox').fill('RETAIL expert 2.0 · q')
  await page.getByRole('button', { name: /^Retail expert 2.0 · questions/ }).click()
  await expect(page.getByRole('radio', { name: 'All documents 1' })).toBeChecked()
  await expectNoViolations(page)

  const documents = '/api/bot/durivev/proxy/api/v1/industry/evaluation/knowledge-bases/*'
  await sandbox.fault({ path: documents, status: 503 })
  await page.getByRole('button', { name: /^Frequent questions/ }).click()
  await press(page, 'Retry')
  await expect(page.getByText('Read-only preview · 2 Q&A sections')).toBeVisible()
  await expect(page.getByRole('heading', { name: '2. Can I choose another day?' })).toBeVisible()
  await expectNoViolations(page)
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.goBack()
  await expect(page.getByText('Total 1', { exact: true })).toBeVisible()
})
