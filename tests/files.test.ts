import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const outcome = (page: Page) => page.getByTestId('outcome')

test.beforeEach(({ page }) => page.goto('/#/gallery?section=Files'))

async function choose(page: Page, name: string, mimeType: string, content: string) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'Choose a file').click()
  await (await chooser).setFiles({ name, mimeType, buffer: Buffer.from(content, 'latin1') })
  await expect(outcome(page)).toContainText(name)
}

test('a page that somebody uploaded is saved, and never opened', async ({ page, context }) => {
  await choose(page, 'price list.html', 'text/html', '<script>opener.stolen = localStorage.length</script>')
  const saving = page.waitForEvent('download')
  await button(page, 'Save it').click()
  const saved = await saving
  expect(saved.suggestedFilename()).toBe('price list.html')
  // A browser that shows it all the same must not take it for a page.
  const type = await page.evaluate(async (url) => (await (await fetch(url)).blob()).type, saved.url())
  expect(type).toBe('application/octet-stream')
  expect(context.pages()).toHaveLength(1)
})

test("a picture's kind is told by its content, also where the browser can't draw it", async ({ page }) => {
  await choose(page, 'photo.jpg', 'image/jpeg', '\0\0\0\x18ftypheic\0\0\0\0mif1heic')
  await button(page, 'Inspect it').click()
  await expect(outcome(page)).toHaveText('heic, 0 × 0')
  await choose(page, 'broken.png', 'image/png', '\x89PNG\r\n\x1a\n')
  await button(page, 'Inspect it').click()
  await expect(outcome(page)).toHaveText('Cannot read file')
})

test('a chooser that closes without a word ends, too', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'Choose a file').click()
  await chooser
  await page.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(outcome(page)).toHaveText('Nothing chosen', { timeout: 15_000 })
})

test('a window opened in the tap gets its address later, and learns nothing of the app', async ({
  page,
  context,
}) => {
  await context.route('https://kestwyn.example/', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<p>referrer "${route.request().headers().referer ?? ''}"`,
    }),
  )
  let opening = page.waitForEvent('popup')
  await button(page, 'Open a window').click()
  const opened = await opening
  await expect(opened.getByText('Loading…')).toBeVisible()
  await expect(opened.getByText('referrer ""')).toBeVisible()
  expect(await opened.evaluate(() => [opener, history.length])).toEqual([null, 1])
  await expect(outcome(page)).toHaveText('Opened')

  opening = page.waitForEvent('popup')
  await button(page, 'Open a script').click()
  const refused = await opening
  await expect(outcome(page)).toHaveText('Request failed. Retry.')
  expect(refused.isClosed()).toBe(true)

  opening = page.waitForEvent('popup')
  await button(page, 'Open a window').click()
  await (await opening).close()
  await expect(outcome(page)).toHaveText('No window')
})
