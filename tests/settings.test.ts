import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { setClock } from './phone'

const turn = (page: Page, name: string) => page.getByRole('switch', { name })

test('theme, language and alerts change at once and stay', async ({ page }) => {
  await page.emulateMedia({ colorScheme: 'dark' })
  await openSignedIn(page, '/pages/settings/index')
  await expect(page.getByText('Server')).toBeHidden()
  await expect(turn(page, 'Dark mode')).toBeChecked()
  await turn(page, 'Dark mode').click()
  await expect(page.locator('body')).not.toHaveClass(/dark/)
  await expectNoViolations(page)
  await press(page, 'Dark mode For low light')
  await press(page, 'System')
  await expect(page.locator('body')).toHaveClass(/dark/)
  await expectNoViolations(page)

  await expect(turn(page, 'Message alerts')).toBeChecked()
  await page.getByText('Notify on new messages').click()
  await turn(page, 'Message sound').click()

  await press(page, 'Language Device language')
  await page.getByRole('option', { name: '繁體中文' }).click()
  await press(page, 'Confirm')
  await expect(page.getByRole('heading', { name: '偏好設定' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: '語言 繁體中文' })).toBeVisible()
  await expect(turn(page, '新訊息提醒')).not.toBeChecked()
  await expect(turn(page, '訊息提示音')).toBeChecked()

  await press(page, '隱私與服務協議 查看說明')
  await press(page, '隱私政策')
  await expect(page.getByRole('dialog', { name: '隱私政策' })).toBeVisible()
})

test('a switch turns by a tap on its name, however quickly that follows the one that opened the page', async ({
  page,
}) => {
  await openSignedIn(page, '/pages/more/index')
  // Stop the page's clock: for the page, no time passes between the two taps.
  await setClock(page, 1e9)
  await page.getByRole('button', { name: /^Settings/ }).click()
  await page.getByText('Notify on new messages').hover()
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await expect(turn(page, 'Message alerts')).not.toBeChecked()
})

test('a wrong server changes nothing, another one signs out, and a mistyped one can be put right', async ({
  page,
}) => {
  await page.route('https://*.example/**', (route) => route.abort())
  await openSignedIn(page, '/pages/settings/index?connection=1')
  await press(page, 'Save')
  await expect(page.getByText('Saved')).toBeVisible()

  const server = field(page, 'API server')
  const own = await server.inputValue()
  await server.fill('api.new.example')
  // Enter must not save unfinished addresses, even if the user holds it: the key then repeats.
  await field(page, 'Knowledge API').focus()
  await page.keyboard.down('Enter')
  await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toHaveText('Enter an HTTPS URL')
  await expect(server).toHaveAccessibleDescription('Enter an HTTPS URL')
  await expectNoViolations(page)
  await page.reload()
  await expect(server).toHaveValue(own)

  await server.fill('https://api.nwe.example')
  await press(page, 'Server')
  await expect(server).toBeHidden()
  await press(page, 'Server')
  // Tap twice, so quickly that the page can't change between the taps.
  await page.getByRole('button', { name: 'Save' }).evaluate((button: HTMLElement) => {
    button.click()
    button.click()
  })
  await expect(page).toHaveURL(/login\/index$/)
  expect(await page.evaluate(() => localStorage.getItem('vizozedar:mobile:session'))).toBeNull()

  await press(page, 'Server')
  await expect(field(page, 'Knowledge API')).toHaveValue('https://api.nwe.example/know')
  await expectNoViolations(page)
  await server.fill('https://api.new.example')
  await press(page, 'Save')
  await expect(page).toHaveURL(/login\/index$/)
  const saved = await page.evaluate(() => localStorage.getItem('vizozedar:mobile:preferences'))
  expect(JSON.parse(saved ?? '')).toMatchObject({
    apiBase: 'https://api.new.example',
    wsBase: '',
    knowledgeBase: 'https://api.new.example/know',
  })
})
