import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

/** Opens the settings of a chat widget on top of another page, so that Back has a page to return to. */
async function openWidget(page: Page, id: number | string = 904) {
  await openSignedIn(page, '/pages/more/index')
  await expect(page.getByRole('main')).toBeVisible()
  await page.evaluate((channel) => {
    location.hash = `/pages/resource-detail/index?resource=channels&id=${channel}`
  }, id)
  await expect(page.getByRole('tab', { name: 'Appearance' })).toBeVisible()
}
const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click()
const widgetPath = '/api/chatChannel/website/904/widget-config'

test('a colleague with another language changes the colour, and visitors are greeted as before', async ({
  page,
  sandbox,
}) => {
  await openWidget(page)
  await expect(field(page, 'Button label')).toHaveValue('在线咨询')
  await expectNoViolations(page)
  await page.getByRole('button', { name: 'Theme color' }).click()
  await field(page, 'Hex color').fill('#08')
  await expect(page.getByRole('button', { name: 'Confirm' })).toBeDisabled()
  await press(page, 'Choose color #0891B2')
  await page.getByRole('slider', { name: 'Blue' }).press('End')
  await expect(field(page, 'Hex color')).toHaveValue('#0891FF')
  await expectNoViolations(page)
  await press(page, 'Confirm')

  await sandbox.fault({ method: 'PUT', path: widgetPath, status: 503 })
  await press(page, 'Save & publish')
  await expect(page.getByRole('alert')).toBeVisible()
  await page.getByRole('button', { name: 'Save & publish' }).dblclick()
  await expect(page).toHaveURL(/pages\/more/)
  const writes = await sandbox.writes(widgetPath)
  expect(writes).toHaveLength(2)
  expect(writes[1]?.body).toMatchObject({
    themeColor: '#0891FF',
    launcherLabel: '在线咨询',
    windowTitle: '在线客服',
    fallbackQuestions: [
      { text: '了解产品功能' },
      { text: '联系人工客服' },
      { text: 'Book a measuring visit' },
    ],
    hiddenPaths: ['/checkout'],
  })
})

test('settings that couldn’t be read are read again when the user returns', async ({ page, sandbox }) => {
  await sandbox.fault({ method: 'GET', path: widgetPath, status: 500 })
  await openSignedIn(page, '/pages/resource-detail/index?resource=channels&id=904')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await lookElsewhere(page)
  await expect(field(page, 'Button label')).toHaveValue('在线咨询')
})

test('whoever goes on while the widget is saved isn’t led back', async ({ page, sandbox }) => {
  await openWidget(page)
  await field(page, 'Button label').fill('Ask us')
  const answer = await sandbox.fault({ method: 'PUT', path: widgetPath, hold: true })
  await press(page, 'Save & publish')
  await press(page, 'kestwyn.example')
  await expect(field(page, 'Channel name')).toBeVisible()
  await answer.release()
  await expect(page.getByText('Done')).toBeVisible()
  await expect(field(page, 'Channel name')).toBeVisible()
  await page.goBack()
  await press(page, 'Cancel')
  await expect(page).toHaveURL(/pages\/more/)
})

test('nobody is asked about changes that have been saved by now', async ({ page, sandbox }) => {
  await openWidget(page, '904&panel=website')
  await field(page, 'Button label').fill('Ask us')
  const answer = await sandbox.fault({ method: 'PUT', path: widgetPath, hold: true })
  await press(page, 'Save & publish')
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await answer.release()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await expect(page.getByRole('tab', { name: 'Installation', selected: true })).toBeVisible()
})

test('a question that is missing is shown, also where questions are switched off', async ({ page }) => {
  await openWidget(page)
  await openTab(page, 'Smart opening')
  await press(page, 'Use the fixed greeting regardless of conversation history.')
  await expect(page.getByRole('note')).toBeInViewport({ ratio: 1 })
  await expectNoViolations(page)
  await page.getByRole('radio', { name: 'Fixed greeting' }).click()
  await expect(page.getByRole('note')).toHaveCount(0)
  await expect(page.getByRole('switch', { name: 'Continue last topic' })).toBeDisabled()

  await press(page, 'Add question')
  await expect(page.getByRole('button', { name: 'Add question' })).toBeDisabled()
  await page.getByRole('switch', { name: 'Suggested questions' }).click()
  await expect(field(page, 'Question 4')).toHaveCount(0)
  await openTab(page, 'Appearance')
  // The title can have 20 characters, and the server counts an emoji as two.
  await field(page, 'Window title').fill('👋'.repeat(11))
  await expect(field(page, 'Window title')).toHaveValue('👋'.repeat(10))
  await press(page, 'Save & publish')
  await expect(page.getByRole('alert')).toHaveText('Enter a greeting and at least one fallback question.')
  await field(page, 'Question 4').pressSequentially('Where?')
  await expect(field(page, 'Question 4')).toHaveValue('Where?')

  // "Close" must not discard the changes without asking the user.
  await openTab(page, 'Installation')
  await press(page, 'Close')
  await press(page, 'Keep editing')
  await openTab(page, 'Smart opening')
  await press(page, 'Save & publish')
  await expect(page).toHaveURL(/pages\/more/)
})

test('questions that a colleague has written meanwhile are replaced only knowingly', async ({ page }) => {
  const other = await page.context().newPage()
  for (const one of [page, other]) {
    await openWidget(one)
    await openTab(one, 'Smart opening')
  }
  await press(other, 'Add question')
  await field(other, 'Question 4').fill('Where is my order?')
  await press(other, 'Save & publish')
  await expect(other).toHaveURL(/pages\/more/)
  await field(page, 'Question 1').fill('Which fabrics do you have?')
  await press(page, 'Save & publish')
  await expect(page.getByRole('alert')).toContainText('Somebody else has just changed this, too.')
  await press(page, 'Save & publish')
  await expect(page).toHaveURL(/pages\/more/)
})

test('the picture of the button is one that websites can show, however slow its upload', async ({
  page,
  sandbox,
}) => {
  await page.clock.install()
  await openWidget(page)
  const choose = async (name: string, content: string) => {
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'Choose image' }).click()
    const album = await chooser
    await album.setFiles({ name, mimeType: 'image/png', buffer: Buffer.from(content, 'base64') })
  }
  await choose('moving.png', 'R0lGODlhAQABAAAAACwAAAAAAQABAAA=')
  await expect(page.getByRole('alert')).toHaveText('Use PNG, JPG or WebP, up to 2 MB')
  const { release } = await sandbox.fault({ path: '/api/file/upload', hold: true })
  const sending = page.waitForRequest('**/api/file/upload')
  await choose(
    'face.png',
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  )
  await sending
  await page.clock.fastForward(60_000)
  await release()
  await expect(page.locator('img[src*="/sandbox/files/"]').first()).toBeAttached()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('the reasons why the chat window can’t be published go one by one with their correction', async ({
  page,
  sandbox,
}) => {
  const opening = { fixedWelcomeMessage: 'Hello', fallbackQuestions: [{ id: 'a', text: 'Any samples?' }] }
  const data = { ...opening, windowTitle: '', themeColor: 'blue' }
  await sandbox.fault({ method: 'GET', path: widgetPath, body: { code: 0, data } })
  await openWidget(page)
  await press(page, 'Save & publish')
  await expect(page.getByRole('alert')).toHaveText('Fill required fields')
  await field(page, 'Window title').fill('Chat')
  await expect(page.getByRole('alert')).toHaveText('Enter a valid hex color')
  await page.getByRole('button', { name: 'Theme color' }).click()
  await press(page, 'Choose color #0891B2')
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('the page that is copied opens the chat on a website', async ({ page, context }) => {
  await openWidget(page)
  await openTab(page, 'Installation')
  await page.getByRole('radio', { name: 'HTML' }).click()
  await expectNoViolations(page)
  await press(page, 'Copy')
  await expect(page.getByText('Copied')).toBeVisible()
  const html = await page.evaluate(() => navigator.clipboard.readText())

  await context.route('https://widget.qorvik.example/bubble-sdk/*', (route) => {
    const isLast = route.request().url().endsWith('/chat-state-machine.js')
    const body = isLast ? '' : 'window.BubbleChatSDK = { run: (options) => (window.started = options) }'
    return route.fulfill({ contentType: 'text/javascript', body })
  })
  const website = await context.newPage()
  await website.setContent(html)
  await expect
    .poll(() => website.evaluate(() => (window as unknown as { started: unknown }).started))
    .toMatchObject({ exaChatChannelId: 'kw904x7', channelName: 'kestwyn.example', showBubble: true })
})

test('a website that isn’t ready can be set up but not installed', async ({ page, sandbox }) => {
  // The server may have no settings yet for such a website. The app reads them again before it saves.
  const path = '/api/chatChannel/website/927/widget-config'
  await sandbox.fault({ method: 'GET', path, body: { code: 0, data: null } })
  await sandbox.fault({ method: 'GET', path, body: { code: 0, msg: 'ok' } })
  await openWidget(page, 927)
  await page.getByRole('button', { name: 'Theme color' }).click()
  await press(page, 'Choose color #0891B2')
  await press(page, 'Confirm')
  await openTab(page, 'Smart opening')
  await field(page, 'Default greeting').fill('Hello!')
  await page.getByRole('switch', { name: 'Suggested questions' }).click()
  await press(page, 'Add question')
  await field(page, 'Question 1').fill('Where is my order?')
  await press(page, 'Save & publish')
  await expect(page).toHaveURL(/pages\/more/)

  await openWidget(page, 927)
  await openTab(page, 'Installation')
  await expect(page.getByText('Installation is not ready')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Copy' })).toBeDisabled()
  await press(page, 'Bot hours Off')
  await page.getByRole('switch', { name: 'Enable schedule' }).click()
  await expect(page.getByRole('checkbox', { name: 'Monday' })).toBeVisible()
})
