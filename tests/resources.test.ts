import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { expectError, field, press, pressToClose } from './controls'
import { lookElsewhere } from './phone'

const product = '/api/product/product'
const row = (page: Page, name: string) => page.locator('.windowed-row').filter({ hasText: name })

test('a product keeps what the app can’t offer for it, and its list keeps its place', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/resource/index?resource=products')
  await expect(page.getByText('24 total')).toBeVisible()
  await expectNoViolations(page)
  await page.getByRole('searchbox').fill('lamp')
  await row(page, 'Reading lamp').click()
  await expect(page.getByText('lamp-1', { exact: true })).toBeVisible()
  await expectNoViolations(page)
  await field(page, 'Price').fill('12.345')
  await press(page, 'Save')
  await expectError(page, 'Enter a valid non-negative number')
  await field(page, 'Price').fill('12,3')
  await page.getByRole('checkbox', { name: 'Alipay' }).click()
  // Meanwhile, a colleague has added a description, which saving must keep.
  const newest = { ID: 700, name: 'Reading lamp', currency: 'SGD', price: 900, extraDescription: 'Dimmable' }
  const body = { code: 0, data: { ...newest, paymentSupport: 'stripe,terminal' } }
  await sandbox.fault({ method: 'GET', path: product, body })
  await press(page, 'Save')
  await expect(row(page, 'Reading lamp')).toContainText('SGD 12.3')
  const [write] = await sandbox.writes(product)
  expect(write?.body).toMatchObject({
    id: 700,
    price: 1230,
    currency: 'SGD',
    paymentSupport: 'stripe,alipay,terminal',
    extraDescription: 'Dimmable',
  })
})

test('a list that is open when the language changes is all in the new language', async ({ page }) => {
  await openSignedIn(page, '/pages/resource/index?resource=products')
  await expect(row(page, 'Reading lamp')).toContainText('Listed')
  await press(page, 'App menu')
  await press(page, 'Theme & language')
  await page.getByText('繁體中文').click()
  await expect(row(page, 'Reading lamp')).toContainText('已上架')
})

test('a product whose confirmation got lost is not made twice, nor taken for deleted too early', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/resource/index?resource=products')
  await press(page, 'Add')
  await press(page, 'Save')
  await expect(page.getByText('Required: Name')).toBeVisible()
  await field(page, 'Name').fill('Sheer curtain')
  await field(page, 'Code').fill('sheer 2')
  await field(page, 'Price').fill('20')
  await expectError(page, 'Use letters, numbers, underscores or hyphens')
  // Phone keyboards add a space after a suggested word.
  await field(page, 'Code').fill('sheer-2 ')
  // The request is lost. The app must not mistake an older product with the same name for the new one.
  await sandbox.fault({ method: 'POST', path: product, cut: true })
  await press(page, 'Save')
  await expectError(page, 'No confirmation arrived. It may have been saved: look before you retry.')
  await sandbox.fault({ method: 'POST', path: product, after: true, cut: true })
  await press(page, 'Save')
  await expect(page.getByText('25 total')).toBeVisible()

  await row(page, 'Sheer curtain').first().click()
  await press(page, 'Delete')
  await sandbox.fault({ method: 'DELETE', path: product, status: 503 })
  const question = page.getByRole('dialog', { name: 'Delete' })
  await expect(question).toContainText('Sheer curtain')
  await press(question, 'Delete')
  await expect(question.getByRole('alert')).toBeVisible()
  await press(question, 'Delete')
  await expect(page.getByText('24 total')).toBeVisible()
})

test('switching a tag off keeps the words that stand in its form', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/resource-detail/index?resource=labels&groupCode=partner&id=61')
  await expect(field(page, 'Name')).toHaveValue('Hotel')
  await field(page, 'Description').fill('Buys for many rooms')
  const { release } = await sandbox.fault({
    method: 'PUT',
    path: '/api/label/manage/tags/61/status',
    status: 500,
    hold: true,
  })
  await press(page, 'Disable')
  await lookElsewhere(page, async () => {
    await release()
    await expect(page.getByRole('alert')).toBeVisible()
  })
  // The user can see the error only now.
  await expect(page.getByRole('alert')).toBeVisible()
  // The app reads the tag again, so the user sees whether it is switched off.
  await lookElsewhere(page)
  await expect(page.getByRole('alert')).toHaveCount(0)
  await press(page, 'Disable')
  await expect(page.getByText('Disabled')).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Save')
  // The page was opened by its address, so saving leads to the list of the tag's group.
  await expect(row(page, 'Hotel')).toContainText('Buys for many rooms')
  await expect(row(page, 'Hotel')).toContainText('Disabled')
})

test('orders are looked at, and what the platform maintains can’t be changed', async ({ page }) => {
  await openSignedIn(page, '/pages/resource/index?resource=orders')
  await page.getByRole('searchbox').fill('KL-801-04')
  await expect(page.getByText('1 total')).toBeVisible()
  await row(page, 'KL-801-04').click()
  await expect(page.getByText('Order number')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
  await press(page, 'Copy desktop link')
  await expect(page.getByText('Copied')).toBeVisible()
  await expectNoViolations(page)

  await page.goto('/#/pages/resource-detail/index?resource=constructor&id=1')
  await expect(page.getByText('Access denied')).toBeVisible()
  // The address of a tag group opens the list of its tags.
  await page.goto('/#/pages/resource-detail/index?resource=tags&id=partner')
  await expect(row(page, 'Reseller')).toBeVisible()
})

test('teams are found by their people, and one with members stays', async ({ page, sandbox }) => {
  const members = await sandbox.fault({ path: '/api/team/getUserTeam', hold: true, times: 4 })
  await openSignedIn(page, '/pages/resource/index?resource=team')
  await page.getByRole('searchbox').fill('joanne')
  // The members of the teams are still loading, so the search can't know the result yet.
  await expect(page.getByText('45', { exact: true })).toBeVisible()
  await expect(page.getByText('Loading…')).toBeVisible()
  await members.release()
  await expect(page.locator('.windowed-row')).toHaveCount(1)
  await expect(page.getByText('34', { exact: true })).toBeVisible()
  await expectNoViolations(page)
  const open = async (name: string, action: string) => {
    await page.getByRole('searchbox').fill(name)
    await press(page, `More actions · ${name}`)
    await press(page, action)
  }
  await open('Installation', 'Delete')
  await expect(page.getByText('Remove all members before deleting this team.')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Delete team' })).toHaveCount(0)
  await pressToClose(page, 'Cancel')

  await press(page, 'Add')
  await field(page, 'Name').fill('Christmas market')
  await sandbox.fault({ method: 'POST', path: '/api/team/team', after: true, cut: true })
  await pressToClose(page, 'Confirm')
  await expect(page.getByText('46', { exact: true })).toBeVisible()
  await open('Christmas market', 'Edit')
  await field(page, 'Name').fill('Winter market')
  await pressToClose(page, 'Confirm')
  await open('Winter market', 'Delete')
  await press(page, 'Delete team')
  await expect(page.getByText('45', { exact: true })).toBeVisible()
})

test('a bot is found and deleted from its card', async ({ page }) => {
  await openSignedIn(page, '/pages/resource/index?resource=bots')
  await expect(page.getByText('6 total')).toBeVisible()
  await expectNoViolations(page)
  await page.getByRole('searchbox').fill('MEASURE')
  await press(page, 'More actions · Measuring assistant')
  await expect(page.getByRole('button', { name: 'Debug' })).toBeVisible()
  await press(page, 'Delete')
  await press(page.getByRole('dialog', { name: 'Delete' }), 'Delete')
  await expect(page.getByText('No matches')).toBeVisible()
  await press(page, 'Clear search')
  await expect(page.getByText('5 total')).toBeVisible()

  // Each tab is a separate page, which replaces the page of the previous tab.
  await page.getByRole('tab', { name: 'Knowledge' }).click()
  await expect(page.getByText('5 total')).toBeVisible()
  await expectNoViolations(page)
})

test('a knowledge base opens once it is made, and takes texts', async ({ page, sandbox }) => {
  const bases = '/api/bot/durivev/proxy/api/v1/knowledge-bases'
  await openSignedIn(page, '/pages/resource/index?resource=knowledge')
  await press(page, 'Add')
  await field(page, 'Knowledge base name').fill('Fairs')
  await expectNoViolations(page)
  await sandbox.fault({ method: 'POST', path: bases, after: true, cut: true })
  await press(page, 'Create knowledge base')
  await expect(page.getByRole('heading', { name: 'Fairs' })).toBeVisible()
  await page.goBack()
  await expect(row(page, 'Fairs')).toHaveCount(1)

  await page.goto('/#/pages/resource/index?resource=documents&groupCode=kb-new')
  await expect(page.getByRole('heading', { name: 'Documents' })).toBeVisible()
  await press(page, 'Add')
  await field(page, 'Title').fill('Opening hours')
  await field(page, 'Content').fill('Ten to eight')
  await press(page, 'Save draft')
  await expect(row(page, 'Opening hours')).toContainText('Draft')
})

test('whoever lacks the right to a kind sees neither its tools nor an empty form', async ({ page }) => {
  await openSignedIn(page, '/pages/resource-detail/index?resource=documents', 'xu.jing@kestwyn.example')
  await expect(page.getByText('Access denied')).toBeVisible()
  await expect(page.getByRole('textbox')).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
})

test('what a left page still saves can be changed once it is there', async ({ page, sandbox }) => {
  const detail = (query: string) => `/pages/resource-detail/index?resource=${query}`
  const proxy = '/api/bot/durivev/proxy/api/v1'
  const pages: [address: string, name: string, button: string, path: string][] = [
    ['/pages/customer/index?id=801', 'City', 'Save', '/api/customer/customerBaseInfo'],
    [detail('channels&id=901'), 'Channel name', 'Save settings', '/api/chatChannel/profile'],
    [
      detail('channels&id=904'),
      'Button label',
      'Save & publish',
      '/api/chatChannel/website/904/widget-config',
    ],
    [detail('bots&id=agent-linnea'), 'Name', 'Save & next', `${proxy}/agents/agent-linnea`],
    [detail('products&id=700'), 'Name', 'Save', product],
    ['/pages/skills/index?id=201', 'Handoff rules', 'Publish', '/api/skills/201/draft'],
  ]
  await openSignedIn(page, '/pages/more/index')
  for (const [address, name, button, path] of pages) {
    const open = () => page.evaluate((hash) => void (location.hash = hash), address)
    await open()
    await field(page, name).fill('Older')
    const older = await sandbox.fault({ method: 'PUT', path, hold: true })
    await press(page, button)
    await page.goBack()
    await press(page, 'Leave')
    await open()
    await expect(page.getByRole('button', { name: button })).toBeDisabled()
    await older.release()
    await expect(field(page, name)).toHaveValue('Older')
    await field(page, name).fill('Newer')
    await press(page, button)
    const writes = () => sandbox.writes(path)
    await expect.poll(async () => (await writes()).length).toBe(2)
    expect(JSON.stringify((await writes()).at(-1)?.body)).toContain('Newer')
    await page.goto('/#/pages/more/index')
  }
})
