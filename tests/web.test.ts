import { expectNoViolations } from './axe'
import { expect, test } from './fixtures'

const addressOf = (url: string) => `/#/pages/web/index?url=${encodeURIComponent(url)}`

/**
 * This page tries to replace the app by another page. Then it shows its own origin and, if the browser tells it, the
 * address of the page that contains it.
 */
const outsidePage = `<!doctype html><p></p><script>
  try { top.location.href = 'https://elsewhere.example/' } catch {}
  const tell = () => document.querySelector('p').textContent = origin + ' from ' + (document.referrer || 'nowhere')
  setTimeout(tell, 300)
</script>`

test('an outside page works in its frame, and can neither leave it nor learn where it is', async ({
  context,
}) => {
  // Use a new page: the browser logs the refused navigation as an error, and `quietConsole` allows none on `page`.
  const page = await context.newPage()
  await page.route('https://*.example/**', (route) =>
    route.fulfill({ contentType: 'text/html', body: outsidePage }),
  )
  await page.goto(addressOf('https://shop.example/a?b=c%20d'))
  await expect(page.frameLocator('iframe').getByText('https://shop.example from nowhere')).toBeVisible()
  await expect(page).toHaveURL(/pages\/web/)
  await expect(page.getByText('shop.example', { exact: true })).toBeVisible()
  await expect(page.getByRole('banner')).toBeHidden()
})

test('any other address is refused', async ({ page }) => {
  await page.goto(addressOf('http://shop.example'))
  await expect(page.getByRole('alert')).toHaveText('Enter an HTTPS URL')
  await expectNoViolations(page)
})
