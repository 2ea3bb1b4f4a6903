import { readFile } from 'node:fs/promises'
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
  // Some browsers show the file instead of saving it. They must not run the file as a page.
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

const makePhoto = (page: Page, width: number, height: number) =>
  page.evaluate(
    async ([width, height]) => {
      const canvas = new OffscreenCanvas(width, height)
      canvas.getContext('2d')!.fillRect(0, 0, width, height)
      const bytes = await (await canvas.convertToBlob({ type: 'image/jpeg' })).arrayBuffer()
      return String.fromCharCode(...new Uint8Array(bytes))
    },
    [width, height] as const,
  )

/** Exif data as cameras write it: the picture has to be rotated to the right, and was taken in Singapore. */
const cameraNotes =
  '\xff\xe1\x00\x30Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0Singapore 1.3N'

test('a photo is shrunk only when it is too large: upright, and without its place', async ({ page }) => {
  const shrink = () => button(page, 'Shrink it').click()
  const photo = await makePhoto(page, 1800, 900)
  await choose(page, 'photo.jpg', 'image/jpeg', photo.slice(0, 2) + cameraNotes + photo.slice(2))
  await shrink()
  await expect(outcome(page)).toContainText('photo.jpg, ')
  await button(page, 'Inspect it').click()
  await expect(outcome(page)).toHaveText('jpeg, 500 × 1000')
  const saving = page.waitForEvent('download')
  await button(page, 'Save it').click()
  const saved = await readFile(await (await saving).path(), 'latin1')
  expect(saved).not.toContain('Singapore')

  // Few pixels, but a large file: `shrinkPicture` leaves it as it is, and the caller has to refuse it.
  const small = (await makePhoto(page, 900, 900)) + '\0'.repeat(200_000)
  await choose(page, 'small.jpg', 'image/jpeg', small)
  await shrink()
  await expect(outcome(page)).toHaveText('Unchanged')
})

test('a chooser that closes without a word ends, too', async ({ page }) => {
  // Older web views don't report that the user has closed the file chooser. The app recognises them by their lack of
  // popovers.
  await page.addInitScript(() => Reflect.deleteProperty(HTMLElement.prototype, 'popover'))
  await page.reload()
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
  const open = async () => {
    const opening = page.waitForEvent('popup')
    await button(page, 'Open a window').click()
    return opening
  }
  const opened = await open()
  await expect(opened.getByText('Loading…')).toBeVisible()
  await button(page, 'Give it an address').click()
  await expect(opened.getByText('referrer ""')).toBeVisible()
  await expect(outcome(page)).toHaveText('Opened')
  expect(await opened.evaluate(() => [opener, history.length])).toEqual([null, 1])

  const refused = await open()
  await button(page, 'Give it a script').click()
  await expect(outcome(page)).toHaveText('Request failed. Retry.')
  await expect.poll(() => refused.isClosed()).toBe(true)

  await (await open()).close()
  await button(page, 'Give it an address').click()
  await expect(outcome(page)).toHaveText('No window')
})
