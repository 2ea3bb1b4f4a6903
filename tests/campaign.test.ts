import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, type Sandbox, test } from './fixtures'
import { expectError, field, press, pressToClose } from './controls'
import { lookElsewhere } from './phone'

const choose = async (page: Page, kind: RegExp, account: string) => {
  await page.getByRole('button', { name: kind }).click()
  await page.getByRole('radio', { name: account }).click()
  await press(page, 'Next')
}
const card = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name })
const openCampaign = async (page: Page, id: number, view = 'detail') => {
  // The button below may also be on the page that is still open.
  const loaded = page.waitForResponse(`**/marketing/campaign/${id}`)
  await openSignedIn(page, `/pages/campaign/index?id=${id}&view=${view}`)
  await loaded
  await expect(page.getByRole('button', { name: view === 'detail' ? 'View plan' : 'Confirm' })).toBeVisible()
}
const writes = (sandbox: Sandbox) => sandbox.writes('/api/v1/marketing/campaign')

test('a campaign is written between two customers, and nothing half-written is lost by a stray tap', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/marketing/index')
  await page.getByRole('radio', { name: 'Failed' }).click()
  await press(page, 'New campaign')
  await expect(page.getByRole('button', { name: 'Next' })).toBeDisabled()
  await expect(page.getByRole('button', { name: /^WhatsApp \d/ })).toBeVisible()
  await expectNoViolations(page)
  // If a channel type has only one account, it is selected at once.
  await page.getByRole('button', { name: /^Instagram/ }).click()
  await expect(page.getByRole('radio', { name: 'Instagram' })).toBeChecked()
  await choose(page, /^WhatsApp \d/, 'Kestwyn Singapore')

  await press(page, 'Confirm')
  await expect(field(page, 'Campaign name')).toBeFocused()
  await field(page, 'Campaign name').fill('Morning fabric of the day')
  // The audience comes between the name and the messages, so Enter must not go on to them.
  await field(page, 'Campaign name').press('Enter')
  await expect(field(page, 'Message')).not.toBeFocused()
  await field(page, 'Message').fill('Linen is here.')
  await expectNoViolations(page)
  await page.goBack()
  await press(page, 'Keep editing')
  await press(page, 'Confirm')
  await expect(page.getByText('This campaign name is already in use')).toBeVisible()

  await field(page, 'Campaign name').fill('Linen in December')
  await press(page, 'Confirm')
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText('Saving will send these messages')
  await press(question, 'Cancel')
  expect(await writes(sandbox)).toEqual([])
  // Phones name photos ".jpg", which WhatsApp refuses. The app has to rename them.
  const choosing = page.waitForEvent('filechooser')
  await press(page, 'Image')
  const picture = await page.screenshot({ type: 'jpeg' })
  await (await choosing).setFiles({ name: 'linen.jpg', mimeType: 'image/jpeg', buffer: picture })
  await expect(page.getByRole('button', { name: 'Remove message' })).toHaveCount(2)
  const answer = await sandbox.fault({
    method: 'POST',
    path: '/api/v1/marketing/campaign',
    after: true,
    hold: true,
  })
  await press(page, 'Confirm')
  const sending = page.waitForRequest((request) => request.method() === 'POST')
  await press(question, 'Confirm')
  await sending
  // While the campaign is being sent, the user must not be offered to discard it: it can't be stopped.
  await press(page, 'Back')
  await expect(question).toContainText('can’t be stopped')
  await press(question, 'Leave')
  await answer.release()
  await expect(card(page, 'Linen in December')).toContainText('Running')
})

test('a campaign whose answer was lost is sent once, whatever name it gets then', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/campaign/index')
  await choose(page, /^WhatsApp \d/, 'Kestwyn Singapore')
  await field(page, 'Campaign name').fill('Linen once')
  await field(page, 'Message').fill('Linen is here.')
  await sandbox.fault({ method: 'POST', path: '/api/v1/marketing/campaign', after: true, cut: true })
  // The app can't check whether the campaign was made. Later the list works again, but lacks the campaign for a while.
  const listing = '/api/v1/marketing/campaigns'
  await sandbox.fault({ path: listing, cut: true })
  await sandbox.fault({ path: listing, times: 4, status: 200, body: { code: 0, data: { campaigns: [] } } })
  await press(page, 'Confirm')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page.getByText('No confirmation arrived')).toBeVisible()
  // The name check still says that the name is free. So the app sends the campaign again, and the server refuses it,
  // because the first campaign has the same name.
  const isFree = { status: 200, body: { code: 0, data: { available: true } } }
  await sandbox.fault({ path: `${listing}/name-check`, times: 2, ...isFree })
  await press(page, 'Confirm')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page.getByText('This campaign name is taken.')).toBeVisible()
  await press(page, 'Confirm')
  await expect.poll(async () => (await sandbox.calls(`${listing}/name-check`)).length).toBe(4)
  await expect(page.getByText('No confirmation arrived')).toBeVisible()
  await field(page, 'Campaign name').fill('Linen twice')
  await press(page, 'Confirm')
  await expect.poll(async () => (await sandbox.calls(`${listing}/name-check`)).length).toBe(5)
  await expect(page.getByText('No confirmation arrived')).toBeVisible()
  // This also concerns a user who chooses another account now.
  await press(page, 'Change')
  await page.getByRole('button', { name: /^Instagram/ }).click()
  await expect(page.getByText('No confirmation arrived')).toBeVisible()
  await choose(page, /^WhatsApp \d/, 'Kestwyn Singapore')
  await press(page, 'Confirm')
  await expect(
    page.getByText(/^This campaign is now “(Running|Completed)” and can’t be edited/),
  ).toBeVisible()
  // Only the refused request is counted here: the sandbox doesn't log requests whose answer was cut.
  expect(await writes(sandbox)).toHaveLength(1)
})

test('what a colleague has corrected meanwhile isn’t undone before the user knows of it', async ({
  page,
  context,
  sandbox,
}) => {
  const other = await context.newPage()
  for (const window of [page, other]) await openCampaign(window, 394, 'edit')
  await field(other, 'Message').fill('The workshop begins an hour later.')
  await press(other, 'Confirm')
  await expect(other).toHaveURL(/pages\/marketing/)

  await field(page, 'Campaign name').fill('Workshop')
  await press(page, 'Confirm')
  await expect(page.getByText('Somebody else has just changed this campaign, too.')).toBeVisible()
  expect(await writes(sandbox)).toHaveLength(1)
  // The form now has the colleague's message together with the user's new name.
  await expect(field(page, 'Message')).toHaveValue('The workshop begins an hour later.')
  await press(page, 'Confirm')
  await expect(page).toHaveURL(/pages\/marketing/)
  expect((await writes(sandbox)).at(-1)).toMatchObject({
    body: { name: 'Workshop', messages: [{ content: 'The workshop begins an hour later.' }] },
  })
})

test('what a colleague has stopped doesn’t start again before the user knows of it', async ({
  page,
  context,
  sandbox,
}) => {
  const other = await context.newPage()
  const stop = async (id: number) => {
    await openCampaign(other, id)
    await press(other, 'Stop')
    await press(other.getByRole('alertdialog'), 'Confirm')
    await expect(other.getByRole('button', { name: 'Resume' })).toBeVisible()
  }
  const saves = async () => (await writes(sandbox)).filter(({ method }) => method === 'PUT').length
  const warning = page.getByRole('alert').filter({ hasText: 'This campaign is now “Stopped”.' })

  // A colleague stops the campaign while the app asks whether to resume it.
  await openCampaign(page, 398)
  await press(page, 'Resume')
  await stop(398)
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page.getByText('Somebody else has just changed this. Check it and try again.')).toBeVisible()
  await expect(page.getByText('Stopped')).toBeVisible()

  // A colleague stops the campaign while the app asks whether to send it at once.
  await openCampaign(page, 386, 'edit')
  await press(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await stop(386)
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(warning).toBeVisible()
  expect(await saves()).toBe(0)

  // A colleague stops the campaign after a save whose answer was lost and whose result the app couldn't check.
  const campaign = '/api/v1/marketing/campaign/394'
  await openCampaign(page, 394, 'edit')
  const lost = await sandbox.fault({ method: 'PUT', path: campaign, after: true, hold: true, status: 502 })
  const sending = page.waitForRequest((request) => request.method() === 'PUT')
  await press(page, 'Confirm')
  await sending
  await sandbox.fault({ method: 'GET', path: campaign, status: 503 })
  await lost.release()
  await expect(page.getByText('No confirmation arrived')).toBeVisible()
  await stop(394)
  await press(page, 'Confirm')
  await expect(warning).toBeVisible()
  await press(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toContainText('Saving it may start it again.')
  expect(await saves()).toBe(1)
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page).toHaveURL(/pages\/marketing/)
  expect(await saves()).toBe(2)

  // A campaign that repeats needs a new time whenever it is changed. That doesn't mean that it should start again.
  await openCampaign(page, 384, 'edit')
  await press(page, 'Confirm')
  await expectError(page, 'Choose a future send time')
  await page.getByRole('button', { name: /^Date/ }).click()
  await page.getByRole('listbox', { name: 'Year' }).getByRole('option').last().click()
  await press(page.getByRole('dialog'), 'Confirm')
  await page.getByRole('checkbox', { name: /accepted the risks/ }).check()
  await press(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toContainText('Saving it may start it again.')
})

test('a page that was left asks nothing, and sends nothing', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/marketing/index')
  await press(page, 'New campaign')
  await choose(page, /^WhatsApp \d/, 'Kestwyn Singapore')
  await field(page, 'Campaign name').fill('Never mind')
  await field(page, 'Message').fill('Linen is here.')
  const check = await sandbox.fault({ path: '/api/v1/marketing/campaigns/name-check', hold: true })
  await press(page, 'Confirm')
  await expect(page.getByRole('button', { name: 'Confirm' })).toBeDisabled()
  await press(page, 'Back')
  await press(page, 'Discard changes')
  await expect(page.getByText('45 total')).toBeVisible()
  await check.release()
  await card(page, 'Spring linen preview').click()
  await expect(page.getByText('Delivery log')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)

  // The user discards the changes while the check of the name is still running. When it ends, the app must not save
  // them, although the same page is still open and shows the campaign's details.
  await openCampaign(page, 394)
  await press(page, 'Edit')
  await field(page, 'Campaign name').fill('Never mind')
  const again = await sandbox.fault({ path: '/api/v1/marketing/campaigns/name-check', hold: true })
  await press(page, 'Confirm')
  await press(page, 'Back')
  await press(page, 'Discard changes')
  await again.release()
  await press(page, 'Edit')
  await expect(field(page, 'Campaign name')).toHaveValue(/Workshop/)
  expect(await writes(sandbox)).toEqual([])
})

test('what runs is paused where it is looked at, and shows how it is set up without being changed', async ({
  page,
  sandbox,
}) => {
  // A running campaign can't be edited, so its details open instead of the form. They stay open when the user pauses
  // the campaign.
  await openSignedIn(page, '/pages/campaign/index?id=400&view=edit')
  await expect(page.getByText('Schedule enabled')).toBeVisible()
  await sandbox.fault({ path: '/api/v1/marketing/campaign/400/pause', after: true, status: 502 })
  await press(page, 'Pause')
  await press(page.getByRole('alertdialog'), 'Confirm')
  // The server has paused the campaign, but answered with an error. The app checks that and shows no error.
  await expect(page.getByRole('button', { name: 'Resume' })).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
  await expectNoViolations(page)
  await press(page, 'Edit')
  await expect(field(page, 'Campaign name')).toBeEnabled()
  await press(page, 'Back')
  await expect(page.getByRole('button', { name: 'Resume' })).toBeVisible()
})

test('whoever watches a campaign sees it start, also on the way back from its plan', async ({
  page,
  sandbox,
}) => {
  await openCampaign(page, 388)
  await expect(page.getByText('Pending')).toBeVisible()
  await press(page, 'View plan')
  await sandbox.errand('Run now')
  await press(page, 'Back')
  await expect(page.getByText(/^(Running|Completed)$/)).toBeVisible()
  await expect(page.getByText('Completed')).toBeVisible()
})

test('why a campaign didn’t start is forgotten once the user has seen it, or once it has started', async ({
  page,
  sandbox,
}) => {
  await openCampaign(page, 388)
  const start = async (fault: object) => {
    await sandbox.fault({ path: '/api/v1/marketing/campaign/388/start', ...fault })
    await press(page, 'Start')
    await press(page.getByRole('alertdialog'), 'Confirm')
  }
  await start({ status: 400, body: { msg: 'No points' } })
  await expectError(page, 'No points')
  await lookElsewhere(page)
  await expect(page.getByRole('alert')).toHaveCount(0)
  // Only a new status tells whether a start without an answer has succeeded.
  await start({ cut: true })
  const doubt = /^No confirmation arrived/
  await expect(page.getByRole('alert')).toHaveText(doubt)
  await lookElsewhere(page)
  await expect(page.getByRole('alert')).toHaveText(doubt)
  await sandbox.errand('Run now')
  await expect(page.getByText(/^(Running|Completed)$/)).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a plan is only looked at, and whoever goes back finds the campaign again', async ({
  page,
  sandbox,
}) => {
  // This campaign has a filter that only the web console can show.
  await openCampaign(page, 392)
  // The server hasn't listed the recipients yet. That doesn't mean that they were reached.
  await sandbox.fault({ path: '/api/v1/marketing/campaign/392/audiences', status: 200, body: { total: 0 } })
  await press(page, 'View audience')
  await expect(page.getByRole('dialog')).toContainText('No data')
  await page.goBack()
  await press(page, 'View plan')
  await expect(page.getByText('Filters')).toBeVisible()
  await openCampaign(page, 386)
  await press(page, 'View audience')
  await expect(page.getByRole('dialog').getByText('The number is not on WhatsApp').first()).toBeVisible()
  await expectNoViolations(page)
  await page.goBack()
  await press(page, 'View plan')
  await expect(field(page, 'Campaign name')).toBeDisabled()
  await expect(page.getByText('Selected: Intent score 40–100')).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Back')
  await press(page, 'Edit')
  await field(page, 'Minimum').fill('5')
  await press(page, 'Confirm')
  await expect(page.getByText('Use 10–120 seconds')).toBeInViewport()
  await press(page, 'Cancel')
  await press(page, 'Discard changes')
  await expect(page.getByRole('button', { name: 'View plan' })).toBeVisible()
})

test('customers stay chosen while the same account does, and only the newest search is taken', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/campaign/index')
  await page.getByRole('radio', { name: 'All channels' }).click()
  await choose(page, /^WeChat \(International/, '凯思文窗饰')
  await press(page, 'Filter audience')
  const sheet = page.getByRole('dialog')
  await expect(sheet.getByText('Intent score').first()).toBeVisible()
  // The regions can't be loaded until the user comes back.
  const regions = /config\/regions/
  await page.route(regions, (route) => route.abort())
  await press(sheet, 'Filters')
  const loaded = page.waitForResponse(regions)
  await lookElsewhere(page, () => page.unroute(regions))
  await (await loaded).finished()
  await page.getByRole('button', { name: /^Region/ }).click()
  await expect(page.getByRole('option', { name: 'Singapore' })).toBeAttached()
  await page.goBack()
  await expect(sheet).toHaveCount(1)
  // If a filter is invalid, the filters stay open, and the list of customers stays visible.
  await field(sheet, 'Min. score').fill('101')
  await press(sheet, 'Filters')
  await expect(sheet.getByRole('alert')).toHaveText('Fill required fields')
  await expect(sheet.getByText('Intent score').first()).toBeVisible()
  await field(sheet, 'Min. score').fill('0')
  await press(sheet, 'Filters')
  await expect(field(sheet, 'Min. score')).toHaveCount(0)
  await expect(sheet.getByRole('button', { name: 'Select this list' })).toBeEnabled()
  const slow = await sandbox.fault({ path: '/api/v1/marketing/audience/customers', hold: true })
  // Don't press Enter: the search starts by itself, and Enter could start a second one.
  await sheet.getByRole('searchbox').fill('林')
  await expect(sheet.getByRole('button', { name: 'Select this list' })).toBeDisabled()
  await sheet.getByRole('searchbox').fill('苏文博')
  const found = sheet.getByRole('checkbox', { name: /^苏文博/ })
  await expect(sheet.getByRole('checkbox', { name: /^(?!苏文博)/ })).toHaveCount(0)
  await expect(found.first()).toBeVisible()
  await slow.release()
  await expectNoViolations(page)
  await press(sheet, 'Select this list')
  // The number of customers with this name changes from day to day.
  const selected = new RegExp(`^Selected: ${await found.count()} customers? · 1 group$`)
  await sheet.getByRole('tab', { name: '0 groups' }).click()
  await expect(sheet.getByRole('checkbox', { name: /^老客户群/ })).toBeDisabled()
  await sheet.getByRole('checkbox', { name: /^装修交流群/ }).click()
  await press(sheet, 'Confirm')
  await expect(page.getByText(selected)).toBeVisible()

  // When the sheet opens again without the search, the customers are still selected.
  await press(page, 'Filter audience')
  await sheet.getByRole('radio', { name: 'Selected' }).click()
  await expect(found.first()).toBeChecked()
  await press(sheet, 'Cancel')

  await press(page, 'Change')
  await expect(page.getByRole('radio', { name: 'All channels' })).toBeChecked()
  // Open another channel type, whose only account is selected at once. Then go back to the first account.
  await page.getByRole('button', { name: /^Instagram/ }).click()
  await expect(page.getByRole('radio', { name: 'Instagram' })).toBeChecked()
  await choose(page, /^WeChat \(International/, '凯思文窗饰')
  await expect(page.getByText(selected)).toBeVisible()
  // The names of the chosen customers are still known, although the list now begins with others.
  await press(page, 'Filter audience')
  await sheet.getByRole('radio', { name: 'Selected' }).click()
  await expect(found.first()).toBeChecked()
})

test('the tools are still open after the user has chosen another account for one of them', async ({
  page,
}) => {
  await openSignedIn(page, '/pages/campaign/index')
  await choose(page, /^WhatsApp \d/, 'Kestwyn Singapore')
  await page.getByRole('switch', { name: /^Proactive marketing/ }).click()
  const tool = page.getByRole('button', { name: /^Publish Moments/ })
  await expect(tool).toBeDisabled()
  await press(page, 'Change')
  await choose(page, /^WeChat \(International/, '凯思文窗饰')
  await expect(tool).toBeEnabled()
})

test('a failed save leads to the field that is wrong, also if an upload has failed before', async ({
  page,
}) => {
  await openSignedIn(page, '/pages/campaign/index')
  await choose(page, /^WeChat \(International/, '凯思文窗饰')
  await field(page, 'Campaign name').fill('Linen with a picture')
  await field(page, 'Message').fill('Linen is here.')
  const choosing = page.waitForEvent('filechooser')
  await press(page, 'Image')
  await (await choosing).setFiles({ name: 'linen.txt', mimeType: 'text/plain', buffer: Buffer.from('none') })
  await expectError(page, 'The file type or size is not supported by this channel')
  await press(page, 'Confirm')
  await expect(page.getByRole('checkbox', { name: /^I have read/ })).toBeFocused()
  // The user goes on without the file.
  await press(page, 'Add text message')
  await expect(page.getByText('The file type or size is not supported')).toHaveCount(0)
})

test('why one account can’t send isn’t said of another', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/campaign/index')
  await choose(page, /^WhatsApp \d/, 'Kestwyn Singapore')
  await field(page, 'Campaign name').fill('Linen from elsewhere')
  await field(page, 'Message').fill('Linen is here.')
  const msg = 'This account is blocked'
  await sandbox.fault({ path: '/api/v1/marketing/campaign', method: 'POST', body: { code: 400, msg } })
  await press(page, 'Confirm')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expectError(page, msg)
  await press(page, 'Change')
  await expectError(page, msg)
  await page.getByRole('button', { name: /^Instagram/ }).click()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('an approved template is filled for each customer, and tells its price before it goes out', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/campaign/index')
  await choose(page, /^WhatsApp Business/, 'Kestwyn Business')
  await field(page, 'Campaign name').fill('Ready for pickup')
  await page.getByRole('radio', { name: 'Template' }).click()
  await expect(page.getByRole('searchbox')).toBeVisible()
  await press(page, 'Confirm')
  await expect(page.getByRole('alert').filter({ hasText: 'Fill required fields' })).toBeInViewport()
  await page.getByRole('searchbox').fill('order')
  await page.getByRole('button', { name: /^Choose approved/ }).click()
  await page.getByRole('listbox').press('ArrowDown')
  await pressToClose(page, 'Confirm')
  await field(page, 'visit_day').fill('Friday')
  // Choosing the same template again keeps the filled variables.
  await page.getByRole('searchbox').fill('nothing of that name')
  await page.getByRole('button', { name: /^Choose approved/ }).click()
  await press(page.getByRole('dialog'), 'Confirm')
  await expect(field(page, 'visit_day')).toHaveValue('Friday')
  await page.getByRole('button', { name: /^customer_name/ }).click()
  await page.getByRole('listbox').press('ArrowDown')
  await press(page.getByRole('dialog'), 'Confirm')
  await expect(page.getByText('We can fit it on Friday.')).toBeVisible()
  await expectNoViolations(page)

  // The user changes the audience during an estimate, and doesn't have to wait for the old one.
  const old = await sandbox.fault({ path: '/api/billing/whatsapp-template/rules', hold: true })
  await press(page, 'Estimate cost')
  await press(page, 'Filter audience')
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('checkbox').first().click()
  await sheet.getByRole('checkbox').nth(1).click()
  await press(sheet, 'Confirm')
  await expect(page.getByRole('button', { name: 'Estimate cost' })).toBeEnabled()
  await press(page, 'Estimate cost')
  await old.release()
  await expect(page.getByText(/^Est. cost: \d\.\d\d points$/)).toBeVisible()
  await expectNoViolations(page)
  // Points may have been bought meanwhile, so an old estimate doesn't stay.
  await press(page, 'Reload')
  await expect(page.getByText(/^Est. cost/)).toHaveCount(0)
  await press(page, 'Confirm')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page).toHaveURL(/pages\/marketing/)
  const [{ body }] = (await writes(sandbox)) as unknown as [{ body: { messages: [{ content: string }] } }]
  expect(JSON.parse(body.messages[0].content)).toMatchObject({
    language: 'en',
    variables: {
      customer_name: { source: 'customerName', value: '' },
      visit_day: { source: 'fixed', value: 'Friday' },
    },
  })
})
