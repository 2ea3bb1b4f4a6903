import type { Locator, Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, test } from './fixtures'
import { putFinger, swipe } from './phone'

const opener = (page: Page, label: string) => page.getByRole('button', { name: label })
const wheel = (page: Page, label: string) => page.getByRole('listbox', { name: label })
const chosen = (column: Locator) => column.getByRole('option', { selected: true })
const confirm = (page: Page) => page.getByRole('button', { name: 'Confirm' }).click()

test.describe('pickers', () => {
  test.beforeEach(({ page }) => page.goto('/#/gallery?section=Pickers'))

  test('a wheel rests on a row, and the day follows the month and the year', async ({ page }) => {
    // Tap twice: the second tap may come while the picker's code is loading. It must neither open a second picker nor
    // close the first.
    await opener(page, 'Any day 2024-01-31').dblclick()
    const day = wheel(page, 'Day')
    await expect(chosen(day)).toHaveText('31')
    await swipe(page, wheel(page, 'Month'), 0, -55)
    await expect(chosen(day)).toHaveText('29')
    await wheel(page, 'Year').getByRole('option', { name: '2023' }).click()
    await expect(chosen(day)).toHaveText('28')
    await expect(day.getByRole('option')).toHaveCount(28)
    await confirm(page)
    await expect(opener(page, 'Any day 2023-02-28')).toBeFocused()

    await page.keyboard.press('Enter')
    await swipe(page, wheel(page, 'Month'), 0, -55)
    await expect(chosen(wheel(page, 'Month'))).toHaveText('03')
    await page.getByRole('button', { name: 'Cancel' }).click()
    await opener(page, 'Any day 2023-02-28').click()
    await expect(chosen(wheel(page, 'Month'))).toHaveText('02')
  })

  test('a wheel stays under a resting finger, also where the browser tells no end of scrolling', async ({
    page,
  }) => {
    await page.addInitScript(() => Reflect.deleteProperty(window, 'onscrollend'))
    await page.reload()
    await opener(page, 'Any day').click()
    const day = wheel(page, 'Day')
    const finger = await putFinger(page, day)
    await finger.moveBy(0, 40)
    await page.waitForTimeout(400)
    // The wheel rests between two rows.
    const rows = await day.evaluate(({ scrollTop, children: [row] }) => scrollTop / (row?.clientHeight ?? 0))
    expect(Math.abs(rows - Math.round(rows))).toBeGreaterThan(0.2)
    await finger.moveBy(0, 20)
    await finger.lift()
    await expect(chosen(day)).toHaveText('30')
  })

  test('a thousand years are within reach of the keyboard, and cost a few rows', async ({ page }) => {
    await opener(page, 'Any day').click()
    const year = wheel(page, 'Year')
    await expect(year).toBeFocused()
    await page.keyboard.press('End')
    await expect(chosen(year)).toHaveText('2999')
    await page.keyboard.press('PageUp')
    await page.keyboard.press('ArrowDown')
    await expect(chosen(year)).toHaveText('2995')
    await page.keyboard.type('1985')
    await expect(chosen(year)).toHaveText('1985')
    await expect(chosen(year)).toBeInViewport()
    expect(await year.getByRole('option').count()).toBeLessThan(100)
    // The typed year is valid at once, also while the wheel is still turning.
    await page.keyboard.press('Tab')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Enter')
    await expect(opener(page, 'Any day 1985-02-28')).toBeVisible()
  })

  test('an untouched picker changes nothing but a value outside its bounds, and each tap turns it', async ({
    page,
  }) => {
    // Without smooth scrolling, the browser moves the wheel at once.
    await page.emulateMedia({ reducedMotion: 'reduce' })
    for (const [name, after] of [
      ['Any day 2024-01-31', 'Any day 2024-01-31'],
      ['Month 2023-05', 'Month 2023-05'],
      ['Year 1999', 'Year 1999'],
      ['Opening 09:45', 'Opening 09:45'],
      ['Region +86', 'Region +86'],
      ['Bounded 2030-01-01', 'Bounded 2024-03-05'],
    ] as const) {
      await opener(page, name).click()
      await confirm(page)
      await expect(page.getByRole('dialog')).toHaveCount(0)
      await expect(opener(page, after)).toBeVisible()
    }
    // After the first of two quick taps, the next row lies under the finger. The second tap selects that row.
    await opener(page, 'Year 1999').click()
    await wheel(page, 'Year').getByRole('option', { name: '2000' }).dblclick()
    await expect(chosen(wheel(page, 'Year'))).toHaveText('2001')
  })

  test('over a sheet, Back closes the picker alone', async ({ page }) => {
    const inSheet = opener(page, 'Region in a sheet')
    await page.getByRole('button', { name: 'Filter' }).click()
    await inSheet.click()
    await expect(wheel(page, 'Region in a sheet')).toBeFocused()
    await page.goBack()
    await expect(inSheet).toBeFocused()
    await inSheet.click()
    await page.keyboard.type('852')
    await confirm(page)
    await expect(inSheet).toHaveText('+852 Hong Kong')
  })
})

test.describe('form fields', () => {
  test.beforeEach(async ({ page }) => {
    await page.goto('/#/gallery?section=FormFields')
    await expect(page.getByTestId('model')).toBeVisible()
  })

  const model = async (page: Page) =>
    JSON.parse((await page.getByTestId('model').textContent()) ?? '') as Record<string, unknown>

  test('half-typed Chinese survives an owner that corrects the text and a form that is drawn again', async ({
    page,
  }) => {
    const keyboard = await page.context().newCDPSession(page)
    const compose = (text: string) =>
      keyboard.send('Input.imeSetComposition', {
        text,
        selectionStart: text.length,
        selectionEnd: text.length,
      })
    const code = page.getByLabel('Code in capitals')
    await code.click()
    await compose('ni')
    await expect.poll(async () => (await model(page)).code).toBe('NI')
    await page.getByRole('switch', { name: 'Errors' }).evaluate((button: HTMLElement) => button.click())
    await expect(page.getByRole('alert').first()).toBeVisible()
    await compose('ni hao')
    await expect(code).toHaveValue('ni hao')
    await keyboard.send('Input.insertText', { text: '你好' })
    await page.keyboard.type(' ab')
    await expect(code).toHaveValue('你好 AB')
    // The gallery's component turns the typed "b" into "B", which is the old value. So the value doesn't change, but
    // the field must show it again instead of the "b".
    await page.keyboard.press('Shift+ArrowLeft')
    await page.keyboard.type('b')
    await expect(code).toHaveValue('你好 AB')
    expect((await model(page)).code).toBe('你好 AB')
  })

  test('fields that are filled in at the same moment all keep their values', async ({ page }) => {
    await page.evaluate(() => {
      for (const input of document.querySelectorAll<HTMLInputElement>(
        '#sample-name input, #sample-email input',
      )) {
        input.value = 'filled'
        input.dispatchEvent(new InputEvent('input', { bubbles: true }))
      }
    })
    await expect.poll(() => model(page)).toMatchObject({ name: 'filled', email: 'filled' })
  })

  test('choices keep their own type and order, and secrets stay hidden', async ({ page }) => {
    await opener(page, 'Status Disabled').click()
    await page.getByRole('option', { name: 'Enabled' }).click()
    await confirm(page)
    await expect(opener(page, 'Status Enabled')).toBeVisible()
    const payments = page.getByRole('group', { name: 'Payment methods' })
    await payments.getByText('Disabled').click()
    await payments.getByText('Enabled').click()
    await payments.getByRole('checkbox', { name: 'Disabled' }).click()
    await expect.poll(() => model(page)).toMatchObject({ enable: 1, payments: [1, 3] })
    await expect(page.locator('#sample-secret')).toHaveText(/^Stored secret\s*•+$/)
  })

  test('the Enter key goes on to the next text, or puts the keyboard away', async ({ page }) => {
    await page.getByLabel('Price').press('Enter')
    await expect(page.getByLabel('Price')).toHaveAttribute('enterkeyhint', 'next')
    await expect(page.getByRole('textbox', { name: 'Bot token' })).toBeFocused()
    await page.getByLabel('Description').fill('One')
    await page.getByLabel('Description').press('Enter')
    await expect(page.getByLabel('Description')).toHaveValue('One\n')
  })

  test('a switch asks its owner, and a disabled one does not', async ({ page }) => {
    const still = page.getByRole('switch', { name: 'Stays off' })
    await still.click()
    await expect(still).toHaveAttribute('aria-checked', 'false')
    await page.getByRole('switch', { name: 'Disabled' }).click()
    await expect(page.getByLabel('Name')).toBeDisabled()
    await expect(opener(page, 'Date')).toBeDisabled()
  })
})

for (const look of ['light, Qorvik, en', 'dark, Marvane, zh_tw']) {
  test(`nothing is out of reach for screen readers or weak eyes: ${look}`, async ({ page }) => {
    const dress = async () => {
      for (const name of look.split(', ')) await page.getByRole('button', { name, exact: true }).click()
    }
    await page.goto('/#/gallery?section=Pickers')
    await dress()
    await expectNoViolations(page)
    await page.locator('button[aria-haspopup]').first().click()
    await expect(page.getByRole('listbox').first()).toBeVisible()
    await expectNoViolations(page)
    await page.goto('/#/gallery?section=FormFields')
    await page.getByRole('switch', { name: 'Errors' }).click()
    await expectNoViolations(page)
  })
}
