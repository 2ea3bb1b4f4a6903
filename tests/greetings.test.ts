import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press, pressToClose } from './controls'
import { lookElsewhere } from './phone'

const templates = '/api/v1/marketing/daily-greeting/templates'
const tile = (page: Page, name: string) => page.getByRole('button', { name })
const plan = (page: Page) => page.getByRole('textbox', { name: 'Edit plan text' })

async function begin(page: Page) {
  await openSignedIn(page, '/pages/campaign/index?type=daily_greeting')
  await page.getByRole('button', { name: /^WhatsApp \d/ }).click()
  await page.getByRole('radio', { name: 'Kestwyn Singapore' }).click()
  await press(page, 'Next')
  await expect(page.getByText('1 selected')).toBeVisible()
}

test('a greeting is sent in the words and the order in which it was chosen and seen', async ({
  page,
  sandbox,
}) => {
  await begin(page)
  await expect(plan(page)).toHaveValue(/MORNING POST OFFICE/)
  await expect(tile(page, 'Morning Receipt').getByText(/please keep it/)).toBeVisible()
  await expectNoViolations(page)
  await field(page, 'Campaign name').fill('Good morning')

  await page.getByRole('radio', { name: 'In order' }).click()
  await tile(page, '展厅早安').click()
  await tile(page, 'Fabric of the day').click()
  await tile(page, 'Morning Receipt').click()
  await expect(page.getByText('4 selected')).toBeVisible()
  await tile(page, 'Morning Post Office').first().click()
  await expect(plan(page)).toHaveValue(/^☀️ {{greeting}}/)
  await press(page, '{{city}}')
  await expect(plan(page)).toHaveValue(/{{city}}$/)
  await press(page, 'Preview next day')
  await expect(plan(page)).toHaveValue(/Today we cut linen/)

  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toHaveText('Fill required fields')
  await page.getByRole('button', { name: /^Weather city/ }).click()
  await page.getByRole('searchbox', { name: 'Search cities' }).fill('石家')
  await expectNoViolations(page)
  await pressToClose(page, '石家庄')
  await field(page, 'Signature').fill('Kestwyn')
  await page.getByRole('checkbox', { name: 'Afternoon' }).click()
  await press(page, 'Confirm')
  await expect(page).toHaveURL(/marketing/)

  const calls = await sandbox.calls('/api/v1/marketing/campaign')
  const body = calls.find(({ method }) => method === 'POST')?.body as { dailyGreetingConfig: object }
  expect(body.dailyGreetingConfig).toMatchObject({
    cityName: '石家庄',
    cityCode: '130100',
    noonTime: '12:00',
    templates: [
      { templateVersionId: '7101', morning: { text: expect.stringMatching(/{{city}}$/) } },
      { templateVersionId: '7103' },
      { templateVersionId: '7002', morning: { text: expect.stringContaining('MORNING RECEIPT') } },
    ],
  })
})

test('images that can’t be listed leave no text in their place, and the texts come back', async ({
  page,
  sandbox,
}) => {
  await begin(page)
  await page.getByRole('radio', { name: 'In order' }).click()
  await tile(page, 'Morning Receipt').click()
  await sandbox.fault({ path: templates, status: 503 })
  await page.getByRole('radio', { name: 'Image' }).click()
  await press(page, 'Retry')
  await expect(tile(page, 'Opening hours')).toBeVisible()
  await expect(tile(page, 'Morning Receipt')).toHaveCount(0)
  await press(page, 'Change')
  await press(page, 'Next')
  await page.getByRole('radio', { name: 'Text' }).click()
  await expect(page.getByText('2 selected')).toBeVisible()

  await page.getByRole('radio', { name: 'Image' }).click()
  await page.getByRole('radio', { name: 'Fixed theme' }).click()
  await page.getByRole('radio', { name: 'Text' }).click()
  await expect(plan(page)).toHaveValue(/MORNING POST OFFICE/)
  await expect(page.getByText('1 selected')).toBeVisible()
})

test('who only looks around isn’t asked about changes, and sees of a plan what is sent', async ({ page }) => {
  await begin(page)
  await tile(page, 'Morning Receipt').click()
  await page.getByRole('radio', { name: 'Image' }).click()
  await expect(tile(page, 'Linen window').first()).toHaveAttribute('aria-pressed', 'true')
  await page.getByRole('radio', { name: 'Text' }).click()
  await tile(page, 'Morning Post Office').click()
  await expect(plan(page)).toHaveValue(/MORNING POST OFFICE/)
  await press(page, 'Cancel')
  await expect(page).toHaveURL(/marketing/)

  await page.goto('/#/pages/campaign/index?id=399&view=detail')
  await press(page, 'View plan')
  // The campaign has its own text instead of the template's.
  await expect(tile(page, '展厅早安').getByText(/^{{greeting}}！/)).toBeVisible()
  await expect(tile(page, 'Morning Post Office')).toHaveCount(0)
  await expect(field(page, 'Campaign name')).toBeDisabled()
  await expect(plan(page)).toBeDisabled()
})

test('a template is made once, although the answer was lost, and asked about before it is thrown away', async ({
  page,
  sandbox,
}) => {
  await begin(page)
  await press(page, 'New text template')
  const sheet = page.getByRole('dialog')
  await field(sheet, 'Name').fill('Tea time')
  await press(sheet, 'Confirm')
  await expect(sheet.getByRole('alert')).toContainText('Fill all three greetings')
  for (const slot of ['Morning', 'Afternoon', 'Evening']) {
    await sheet.getByRole('radio', { name: slot }).click()
    await sheet.getByRole('textbox', { name: slot }).fill(`${slot}: tea, `)
    await press(sheet, '{{weather}}')
  }
  await expectNoViolations(page)
  await page.goBack()
  await press(page, 'Keep editing')

  await sandbox.fault({ path: templates, method: 'POST', after: true, cut: true })
  await sandbox.fault({ path: templates, method: 'GET', status: 503 })
  await press(sheet, 'Confirm')
  await expect(sheet.getByRole('alert')).toBeVisible()
  // The changed text is saved in the same template, not in a second one.
  await sheet.getByRole('radio', { name: 'Morning' }).click()
  await sheet.getByRole('textbox', { name: 'Morning' }).fill('Coffee, {{weather}}')
  await press(sheet, 'Confirm')
  await expect(sheet).toHaveCount(0)
  await expect(page.getByText('1 selected')).toBeVisible()
  await expect(tile(page, 'Tea time Coffee')).toBeInViewport()
  await expect(plan(page)).toHaveValue('Coffee, {{weather}}')
  // When the sheet closes, the templates are read again, and then the text may change.
  const list = await sandbox.fault({ path: templates, method: 'GET', hold: true, status: 503 })
  await press(page, 'Edit')
  await pressToClose(page, 'Cancel')
  await expect(plan(page)).toBeDisabled()
  await list.release()
  await expect(plan(page)).toBeEnabled()
  // Later, the app tries again by itself. That doesn't change the text, so the user can go on typing.
  const again = await sandbox.fault({ path: templates, method: 'GET', hold: true })
  const retried = page.waitForRequest(`**${templates}*`)
  await lookElsewhere(page)
  await retried
  await expect(plan(page)).toBeEnabled()
  await again.release()

  // Only one template was made, so after deleting it none is left.
  await sandbox.fault({ path: `${templates}/*`, method: 'DELETE', after: true, cut: true })
  await page.getByRole('button', { name: 'Delete · Tea time' }).click()
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(tile(page, 'Tea time')).toHaveCount(0)
})

test('a poster’s fields go where the finger takes them, and stay on the picture', async ({
  page,
  sandbox,
}) => {
  await begin(page)
  await page.getByRole('radio', { name: 'Image' }).click()
  await press(page, 'Edit')
  const sheet = page.getByRole('dialog')
  const box = sheet.locator('[data-field="temperature"]')
  await box.scrollIntoViewIfNeeded()
  const place = await box.boundingBox()
  if (!place) throw new Error('the field can’t be seen')
  await page.mouse.move(place.x + 5, place.y + 5)
  await page.mouse.down()
  await page.mouse.move(place.x - 900, place.y + 5)
  await page.mouse.up()
  await expect(field(sheet, 'X')).toHaveValue('0')
  await expect(field(sheet, 'Y')).toHaveValue('488')
  await field(sheet, 'Font size').fill('400')
  await field(sheet, 'Font size').blur()
  await expect(field(sheet, 'Font size')).toHaveValue('128')
  await press(sheet, '+ city')
  await expect(field(sheet, 'Message')).toHaveValue('{{city}}')
  await expectNoViolations(page)
  await press(sheet, 'Confirm')
  await expect(sheet).toHaveCount(0)
  const saved = (await sandbox.calls(templates)).find(({ method }) => method === 'PUT')?.body
  expect(saved).toMatchObject({ payload: { evening: { fields: { temperature: { x: 0, fontSize: 128 } } } } })

  // Changing only the name keeps the evening's own picture.
  await tile(page, 'Opening hours').click()
  await press(page, 'Edit')
  await field(sheet, 'Name').fill('Open today')
  await press(sheet, 'Confirm')
  await expect(sheet).toHaveCount(0)
  const renamed = (await sandbox.calls(templates)).findLast(({ method }) => method === 'PUT')?.body
  expect(renamed).toMatchObject({ payload: { evening: { backgroundUrl: expect.stringContaining('room') } } })
})

test('an error about a template is gone once the user does something else', async ({ page, sandbox }) => {
  await begin(page)
  await tile(page, 'Fabric of the day').click()
  await sandbox.fault({ path: `${templates}/*`, method: 'DELETE', status: 400 })
  await page.getByRole('button', { name: 'Delete · Fabric of the day' }).click()
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page.getByRole('alert')).toBeVisible()
  await tile(page, '展厅早安').click()
  await expect(page.getByRole('alert')).toHaveCount(0)

  await page.getByRole('radio', { name: 'Image' }).click()
  await press(page, 'New image template')
  const sheet = page.getByRole('dialog')
  const error = sheet.getByRole('alert')
  async function upload(buffer: Buffer) {
    const chooser = page.waitForEvent('filechooser')
    await press(sheet, 'Upload image')
    await (await chooser).setFiles({ name: 'linen.png', mimeType: 'image/png', buffer })
  }
  await upload(Buffer.from('no picture'))
  await expect(error).toHaveText(/^Check the image/)
  await press(sheet, 'Confirm')
  await expect(error).toHaveText('Fill required fields')
  await upload(await page.screenshot())
  await expect(error).toHaveCount(0)

  await field(sheet, 'Name').fill('Linen')
  await sandbox.fault({ path: templates, method: 'POST', status: 400 })
  await press(sheet, 'Confirm')
  await expect(error).toBeVisible()
  await upload(await page.screenshot())
  await expect(error).toHaveCount(0)
})

test('two colleagues who change the same template keep each other’s work', async ({ page, sandbox }) => {
  const colleague = await page.context().newPage()
  const people = [colleague, page] as const
  const sheetOf = (one: Page) => one.getByRole('dialog')
  const save = async (one: Page) => {
    await press(sheetOf(one), 'Confirm')
    await expect(sheetOf(one)).toHaveCount(0)
  }
  for (const one of people) {
    await begin(one)
    await tile(one, 'Fabric of the day').click()
    await press(one, 'Edit')
    await field(sheetOf(one), 'Morning').fill(one === page ? 'Mine' : 'Theirs')
  }
  await save(colleague)
  await press(sheetOf(page), 'Confirm')
  await expect(sheetOf(page).getByRole('alert')).toContainText(
    'To read it first, copy yours and reopen this.',
  )
  await press(sheetOf(page), 'Close')
  await press(page, 'Discard changes')
  await expect(tile(page, 'Fabric of the day Theirs')).toBeVisible()
  await press(page, 'Edit')
  await expect(field(sheetOf(page), 'Morning')).toHaveValue('Theirs')
  await field(sheetOf(page), 'Morning').fill('Both')
  await save(page)

  for (const one of people) {
    await one.getByRole('radio', { name: 'Image' }).click()
    await press(one, 'Edit')
  }
  for (const one of people) {
    await press(sheetOf(one), one === page ? 'Weather' : 'Date')
    await field(sheetOf(one), 'X').fill('7')
    await save(one)
  }
  const saved = (await sandbox.calls(templates)).findLast(({ method }) => method === 'PUT')?.body
  expect(saved).toMatchObject({ payload: { noon: { fields: { date: { x: 7 }, weather: { x: 7 } } } } })
})

test('the log tells how each greeting went, and for whom it didn’t', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/campaign/index?id=399&view=detail')
  await expect(page.getByText('Plan enabled')).toBeVisible()
  const executions = page.getByRole('article')
  await expect(executions).toHaveCount(10)
  // Records that couldn't be loaded are requested again when the user opens them again.
  await sandbox.fault({ path: '/api/v1/marketing/campaign/399/daily-greeting/executions/*', status: 500 })
  await executions.nth(1).getByRole('button', { name: 'View send records' }).click()
  await expect(executions.nth(1)).toContainText('Could not load send records')
  await executions.nth(1).getByRole('button', { name: 'Hide send records' }).click()
  await executions.nth(1).getByRole('button', { name: 'View send records' }).click()
  await expect(executions.nth(1)).toContainText('Reason · The customer has unsubscribed')
  await expect(executions.nth(1)).not.toContainText('socket hang up')
  await expectNoViolations(page)
  await executions.nth(1).getByRole('button', { name: 'Load more' }).click()

  await sandbox.errand('Run now: evening')
  await press(page, 'Refresh')
  // The new greeting is added at the top. The send records that the user has opened stay open.
  await expect(executions.nth(2).getByRole('button', { name: 'Hide send records' })).toBeVisible()
  // They are also there if the new greeting has moved them to the next page of the list.
  await executions.nth(9).getByRole('button', { name: 'View send records' }).click()
  await sandbox.errand('Run now: evening')
  await press(page, 'Refresh')
  await expect(page.getByRole('button', { name: 'Hide send records' })).toHaveCount(0)
  await press(page, 'Load more')
  await expect(executions.nth(10)).toContainText('No send records for this execution')

  await press(page, 'Pause')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page.getByText('Plan disabled')).toBeVisible()
})

test('a sheet whose code arrives when another page is open doesn’t block that page', async ({ page }) => {
  await begin(page)
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => (arrive = resolve))
  await page.route(/assets\/TemplateSheet-/, async (route) => {
    await arrival
    await route.continue()
  })
  await press(page, 'New text template')
  await expect(page.getByRole('dialog', { name: 'Loading…' })).toBeVisible()
  await page.evaluate(() => (location.hash = '/pages/settings/index'))
  await expect(page.getByRole('heading', { name: 'Settings' })).toBeVisible()
  arrive()
  await expect(page.locator('dialog', { hasText: 'New text template' })).toBeAttached()
  await page.getByRole('switch', { name: 'Dark mode' }).click()
})
