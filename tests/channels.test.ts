import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const card = (page: Page, name: string) => page.locator('.card').filter({ hasText: name })
const sheet = (page: Page) => page.getByRole('dialog')

const openChannels = async (page: Page, type = '') => {
  await openSignedIn(page, `/pages/resource/index?resource=channels${type && `&type=${type}`}`)
  // The list needs a request for every channel type, which takes long on a busy machine.
  await expect(page.locator('.card').first()).toBeVisible({ timeout: 30_000 })
}

const add = async (page: Page, kind: string) => {
  await press(page, 'Add channel')
  await press(sheet(page), kind)
}

test('channels are found by kind, state and name, and each says what it lacks', async ({ page, sandbox }) => {
  await sandbox.fault({ path: '/api/chatChannel/wechat-kf-native', status: 503 })
  await openChannels(page)
  await expect(page.getByText('WeChat Customer Service is unavailable.')).toBeVisible()
  await press(page, 'More channel types')
  await press(sheet(page), 'WeChat Customer Service —')
  await expect(page.getByText('WeChat Customer Service could not load.')).toBeVisible()
  await press(page, 'Retry')
  await expect(page.getByText('7 total')).toBeVisible()
  await page.getByRole('radio', { name: 'All 162' }).click()
  await expect(page.getByText('162 total')).toBeVisible()
  await expectNoViolations(page)

  await press(page, 'More channel types')
  await expectNoViolations(page)
  await press(sheet(page), 'WeChat Shop 3')
  await expect(card(page, '样布小铺')).toContainText('Setup is incomplete.')
  await page.getByRole('button', { name: 'Status All statuses' }).click()
  await page.getByRole('option', { name: 'Verified' }).click()
  await press(page, 'Confirm')
  await expect(page.getByText('1 total')).toBeVisible()

  const asked = (await sandbox.calls('/api/chatChannel/listWithBotName')).length
  await page.getByRole('searchbox').fill('nothing like it')
  await press(page, 'Clear filters')
  await expect(page.getByText('3 total')).toBeVisible()
  expect(await sandbox.calls('/api/chatChannel/listWithBotName')).toHaveLength(asked)
})

test('a user who comes back to the list sees what has changed meanwhile', async ({ page, context }) => {
  await openChannels(page, 'telegram')
  await lookElsewhere(page, async () => {
    const colleague = await context.newPage()
    await openSignedIn(colleague, '/pages/resource-detail/index?resource=channels&id=926')
    await field(colleague, 'Channel name').fill('Fair')
    await press(colleague, 'Save settings')
    await expect(colleague.getByRole('heading', { name: 'Fair' })).toBeVisible()
  })
  await expect(card(page, 'Fair')).toBeVisible()
})

test('a channel gets its people and its bot, also after one of them has left', async ({ page, sandbox }) => {
  await openChannels(page, 'email')
  await expect(page.getByRole('radio', { name: /^Email/ })).toBeInViewport({ ratio: 0.98 })
  const hello = card(page, 'hello@kestwyn.example')
  await press(hello, 'Assigned people')
  await expect(sheet(page).getByRole('checkbox', { name: 'Mia Chen' })).toBeChecked()
  await expectNoViolations(page)
  await sheet(page).getByRole('checkbox', { name: '许静' }).click()
  // Right before saving, the app reads the staff again. If the list is missing, nobody must lose the channel.
  const nobody = { code: 0, data: { teams: null, members: null } }
  await sandbox.fault({ path: '/api/chatChannel/assignmentOptions', body: nobody })
  await press(page, 'Save assignment')
  await expect(sheet(page).getByRole('alert')).toBeVisible()
  await press(page, 'Save assignment')
  await expect(hello).toContainText('People · Mia Chen, 许静')
  const [saved] = await sandbox.calls('/api/chatChannel/addUserChannel')
  expect(saved?.body).toEqual({ id: 905, memberIds: [4021, 4022] })

  await hello.getByRole('button', { name: 'Assigned bot' }).click()
  await sheet(page).getByRole('radio', { name: 'Linnea' }).click()
  await expectNoViolations(page)
  await press(page, 'Save assignment')
  await expect(hello).toContainText('Linnea')
})

test('a mailbox is connected once, whatever became of the answers and the first password', async ({
  page,
  sandbox,
}) => {
  await openChannels(page, 'email')
  await add(page, 'Email')
  await press(sheet(page), 'Next')
  await expect(page.getByRole('alert')).toHaveText('Required: Channel name')
  await field(page, 'Channel name').fill('Samples')
  // Back leads to the previous step, and all fields keep their texts.
  await press(sheet(page), 'Next')
  await field(page, 'Email address').fill('samples@kestwyn.example')
  await page.goBack()
  await expect(field(page, 'Channel name')).toHaveValue('Samples')
  await press(sheet(page), 'Next')
  // Browsers on Android report Back to an open sheet as Escape. The second time, they close the sheet themselves.
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await press(page, 'Keep editing')
  await expect(field(page, 'Channel name')).toHaveValue('Samples')
  await press(sheet(page), 'Next')
  await expect(field(page, 'Email address')).toHaveValue('samples@kestwyn.example')
  await field(page, 'IMAP port').fill('0')
  await field(page, 'Auth code / app password').fill('wrong')
  await press(sheet(page), 'Save and Verify')
  await expect(page.getByRole('alert')).toHaveText('Port must be a whole number from 1 to 65535')
  await field(page, 'IMAP port').fill('993')
  await expectNoViolations(page)

  await sandbox.fault({ method: 'POST', path: '/api/v1/chatChannel', after: true, cut: true })
  await press(sheet(page), 'Save and Verify')
  await expect(page.getByRole('alert')).toHaveText('The provider has refused the keys.')
  await press(sheet(page), 'Back')
  await field(page, 'Auth code / app password').fill('right')
  await press(sheet(page), 'Save and Verify')
  await expect(sheet(page).getByText('Connected')).toBeVisible()
  await expectNoViolations(page)
  await press(sheet(page), 'Done')
  // The answer to the first request was lost, but the server has made a channel. The app must not delete this channel,
  // as it could be a colleague's.
  await expect(card(page, 'samples@kestwyn.example')).toHaveCount(2)
  await expect(card(page, 'samples@kestwyn.example').filter({ hasText: 'Normal' })).toHaveCount(1)
})

test('whoever changes a name after a first website was made unseen hears of that one', async ({
  page,
  sandbox,
}) => {
  await openChannels(page, 'web')
  await add(page, 'Website')
  await field(page, 'Website name').fill('Blinds')
  const creation = { method: 'POST', path: '/api/v1/chatChannel' }
  const answer = await sandbox.fault({ ...creation, after: true, status: 504, hold: true })
  const sent = page.waitForRequest(`**${creation.path}`)
  await press(sheet(page), 'Confirm')
  await sent
  await sandbox.fault({ path: '/api/chatChannel/listWithBotName', status: 503 })
  await answer.release()
  await expect(sheet(page).getByRole('alert')).toContainText('It may have been saved')
  await field(page, 'Website name').fill('Curtains')
  await press(sheet(page), 'Confirm')
  await expect(sheet(page).getByRole('alert')).toContainText('what you sent before')
  await sandbox.fault({ method: 'PUT', path: '/api/chatChannel/website/*', cut: true })
  await press(sheet(page), 'Confirm')
  await expect(sheet(page).getByText('Channel created')).toBeVisible()

  // The server fills the new widget with Chinese texts. The app replaces them by texts in the user's language.
  await press(sheet(page), 'Configure website')
  await expect(field(page, 'Button label')).toHaveValue('Chat with us')
  await press(page, 'Save & publish')
  await expect(page.getByRole('tab', { name: 'Installation', selected: true })).toBeVisible()
  const published = (await sandbox.calls('/api/chatChannel/website')).find(({ method }) => method === 'PUT')
  expect(published?.body).toMatchObject({ launcherLabel: 'Chat with us', windowTitle: 'Online support' })
  await page.getByRole('contentinfo').getByRole('button', { name: 'Close' }).click()
  await expect(card(page, 'Curtains')).toHaveCount(1)
  await expect(card(page, 'Blinds')).toHaveCount(1)
})

test('keys that are shown once stay until they are put away', async ({ page, sandbox }) => {
  await openChannels(page, 'api')
  await add(page, 'API')
  await field(page, 'Channel name').fill('Orders')
  await field(page, 'Webhook URL').fill('https://orders.kestwyn.example/hook')
  // The first answer is lost, together with the keys in it.
  await sandbox.fault({ method: 'POST', path: '/api/chatChannel/api', after: true, cut: true })
  await press(sheet(page), 'Create & get credentials')
  await expect(page.getByRole('alert')).toContainText('its keys never arrived')
  await press(sheet(page), 'Back')
  await press(sheet(page), 'Create & get credentials')
  const key = sheet(page).getByText(/^kw_/)
  await expect(key).toBeVisible()
  await expectNoViolations(page)
  await page.mouse.click(200, 10)
  await page.keyboard.press('Escape')
  await page.goBack()
  await press(sheet(page), 'Done')
  await expect(page.getByRole('alertdialog')).toContainText('shown only once')
  await press(page.getByRole('alertdialog'), 'Back')
  await expect(key).toBeVisible()
  await press(sheet(page), 'Copy · API Key')
  await press(sheet(page), 'Copy · Webhook Secret')
  await press(sheet(page), 'Done')
  await expect(card(page, 'Orders')).toHaveCount(2)
})

test('a phone is linked by its scan, and the list knows', async ({ page, sandbox }) => {
  // The list shows the LINE channels. When the WhatsApp channel is connected, the list has to change to WhatsApp.
  await openChannels(page, 'line')
  await add(page, 'WhatsApp')
  await field(page, 'Channel name').fill('Kestwyn Bali')
  await press(sheet(page), 'Next')
  // The server refuses the first two requests for a code. The app has to repeat them.
  await expect(sheet(page).getByRole('img', { name: 'Scan QR code' })).toBeVisible()
  await expectNoViolations(page)
  const codes = await sandbox.calls('/api/v1/chatChannel/getActivateInfo')
  await sandbox.errand('Scan')
  // The user comes back to the app, as after scanning the code with another phone.
  await lookElsewhere(page)
  await expect(sheet(page).getByText('Connected')).toBeVisible({ timeout: 30_000 })
  expect(await sandbox.calls('/api/v1/chatChannel/getActivateInfo')).toHaveLength(codes.length)
  await press(sheet(page), 'Done')
  await expect(card(page, 'Kestwyn Bali')).toContainText('Activated')
})

test('a code whose picture failed on a bad line is shown at the next try', async ({ page, context }) => {
  const picture = 'https://codes.qorvik.example/1.svg'
  const code = { code: 0, data: { info: { url: picture } } }
  await context.route('**/getActivateInfo', (route) => route.fulfill({ json: code }))
  await context.route(picture, (route) =>
    route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" />' }),
  )
  await context.route(picture, (route) => route.abort(), { times: 1 })
  await openChannels(page, 'line')
  await add(page, 'WhatsApp')
  await field(page, 'Channel name').fill('Kestwyn Bali')
  await press(sheet(page), 'Next')
  await expect(page.getByRole('alert')).toHaveText(/could not load/)
  await press(sheet(page), 'Refresh QR code')
  await expect(sheet(page).getByRole('img', { name: 'Scan QR code' })).toBeVisible()
})

test('a service account goes on from the step that failed', async ({ page, sandbox }) => {
  await openChannels(page, 'wechat_service_account')
  await add(page, 'WeChat Service Account')
  await field(page, 'Channel name').fill('Silk members')
  await press(sheet(page), 'Next')
  const callback = sheet(page).getByText(/^https:\/\/callback/)
  await expect(callback).toBeVisible()
  const verification = '/api/chatChannel/wechat-service-account/*'
  await field(page, 'AppID').fill('wx1')
  await field(page, 'AppSecret').fill('secret')
  await sandbox.fault({ method: 'PUT', path: verification, status: 403, body: {} })
  await press(sheet(page), 'Save and Verify')
  await expect(page.getByRole('alert')).toBeVisible()
  // The error isn't shown again when the user comes back to this step.
  await press(sheet(page), 'Back')
  // Another step back would lose the keys.
  await press(sheet(page), 'Back')
  await press(page, 'Keep editing')
  await press(sheet(page), 'Next')
  await expect(callback).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()
  await press(sheet(page), 'Close')
  await press(page, 'Discard changes')

  await press(card(page, 'Silk members'), 'Continue setup')
  await field(page, 'AppID').fill('wx1')
  await field(page, 'AppSecret').fill('secret')
  await sandbox.fault({ method: 'PUT', path: verification, status: 403, body: {} })
  await press(sheet(page), 'Save and Verify')
  await sheet(page).getByText('Close', { exact: true }).click()
  await press(page, 'Keep editing')
  await expect(page.getByRole('alert')).toBeVisible()
  await sandbox.fault({ method: 'POST', path: verification, status: 503 })
  await press(sheet(page), 'Save and Verify')
  await expect(page.getByRole('alert')).toBeVisible()
  await expectNoViolations(page)
  await press(sheet(page), 'Save and Verify')
  await expect(sheet(page).getByText('Connected')).toBeVisible()
  await press(sheet(page), 'Done')
  await expect(card(page, 'Silk members')).toContainText('Connected')
  const writes = (await sandbox.calls('/api/chatChannel/wechat-service-account')).filter(
    ({ method, status }) => method === 'PUT' && status === 200,
  )
  expect(writes).toHaveLength(1)
})

test('the secret of a service account that a colleague has connected meanwhile stays', async ({
  page,
  sandbox,
}) => {
  await openChannels(page, 'wechat_service_account')
  await press(card(page, '凯思文会员'), 'Continue setup')
  await field(page, 'AppID').fill('wx1')
  await field(page, 'AppSecret').fill('mistyped')
  const wechatServiceAccountStatus = { connectionStatus: 'CALLBACK_HEALTHY' }
  const channel = { id: 938, type: 'wechat_service_account', wechatServiceAccountStatus }
  await sandbox.fault({ path: '/api/v1/chatChannel/938', body: { code: 0, data: { channel } } })
  await press(sheet(page), 'Save and Verify')
  await expect(sheet(page).getByText('Connected')).toBeVisible()
  const calls = await sandbox.calls('/api/chatChannel/wechat-service-account')
  expect(calls.filter(({ method }) => method === 'PUT')).toEqual([])
})

test('an account is connected on the page of its provider, also once more', async ({
  page,
  context,
  sandbox,
}) => {
  const address = 'https://authorize.qorvik.example/**'
  await openChannels(page)
  await context.route(address, (route) => route.fulfill({ contentType: 'text/html', body: 'Authorize' }))
  async function authorize(kind: string) {
    await add(page, kind)
    const opening = page.waitForEvent('popup')
    await press(sheet(page), 'Start authorization')
    const provider = await opening
    await provider.waitForURL(address)
    return provider
  }
  async function comeBack() {
    await lookElsewhere(page)
    await expect(sheet(page).getByText('Connected')).toBeVisible()
    await expect(page.getByRole('alert')).toBeHidden()
    await press(sheet(page), 'Done')
  }
  const provider = await authorize('Douyin')
  // A second tap fails. This doesn't matter any more when the account is connected.
  await sandbox.fault({ path: '/api/chatChannel/jijyunAuthorizationUrl', status: 503 })
  await press(sheet(page), 'Start authorization')
  await expect(page.getByRole('alert')).toBeVisible()
  await sandbox.errand('Authorize')
  await provider.close()
  await comeBack()
  await expect(card(page, '凯思文窗帘')).toContainText('Activated')

  // At first, the list contains an account that has lost its connection. Later it is connected again.
  const list = '**/listWithBotName'
  const lost = { id: 906, type: 'jijyun_social_xiaohongshu', name: '凯思文的窗', activate: 0 }
  await page.route(list, (route) =>
    route.request().postDataJSON().type === lost.type
      ? route.fulfill({ json: { code: 0, data: { channels: [lost], total: 1 } } })
      : route.fallback(),
  )
  await authorize('RED')
  await page.unroute(list)
  await comeBack()
})

test('a channel is deleted only after its name was read', async ({ page }) => {
  await openChannels(page, 'email')
  await press(page, 'Channel actions · Old shop')
  await expectNoViolations(page)
  await press(sheet(page), 'Delete channel')
  await expect(sheet(page)).toContainText('Old shop')
  await press(sheet(page), 'Delete')
  await expect(card(page, 'Old shop')).toHaveCount(0)
})
