import type { Locator, Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, type Sandbox, test } from './fixtures'
import { openKeyboard, putFinger } from './phone'

const api = '/api/platform-assistant'
const panel = (page: Page) => page.getByRole('dialog')
const button = (page: Page, name: string) => panel(page).getByRole('button', { name, exact: true })
const input = (page: Page) => panel(page).getByRole('textbox')
const rows = (page: Page) => panel(page).locator('[id^=assistant-message-]')
const launcher = (page: Page) => page.getByRole('button', { name: 'Assistant', exact: true })
const expectReady = (page: Page) => expect(input(page)).toBeEnabled()

async function openPanel(page: Page) {
  await launcher(page).click()
  await expectReady(page)
}

async function ask(page: Page, question: string) {
  await input(page).fill(question)
  await input(page).press('Enter')
  await expect(rows(page).nth(-2)).toHaveText(question)
}

const stops = (sandbox: Sandbox) =>
  expect.poll(async () => (await sandbox.calls(api)).filter(({ path }) => path.endsWith('/stop')).length)

test('a reply grows in its place while the view keeps still', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await openPanel(page)
  await input(page).fill('  ')
  await input(page).press('Enter')
  await input(page).clear()
  await page.keyboard.press('Escape')
  await openPanel(page)
  await button(page, 'Which customers need attention?').click()
  const reply = rows(page).last()
  await expect(reply).toHaveText('Looking up information…')
  await expect(input(page)).toBeDisabled()
  const place = await reply.boundingBox()
  await expect(reply.getByRole('table')).toBeVisible()
  await expect(button(page, 'Stop')).toBeVisible()
  await expectReady(page)
  expect((await reply.boundingBox())?.y).toBe(place?.y)
  await expect(reply).toContainText('Filter the inbox by waiting chats')
  await expect(reply).not.toContainText('**')
  // Screen readers get the text without the Markdown lines that only draw the table.
  const spoken = page.getByRole('dialog').getByRole('status')
  await expect(spoken).toContainText('by waiting chats')
  await expect(spoken).not.toContainText('---')

  // A reply that is longer than the screen must not scroll the panel while it arrives.
  await ask(page, 'answer at length')
  const top = (await rows(page).last().boundingBox())?.y
  await expectReady(page)
  const long = await rows(page).last().boundingBox()
  expect(long?.height).toBeGreaterThan(2000)
  expect(long?.y).toBe(top)

  const [first, second] = (await sandbox.calls(api)).filter(({ path }) => path.endsWith('/chat'))
  expect(first?.body).toEqual({
    query: 'Which customers need attention?',
    pageContext: { route: 'mobile', title: 'VIZOZEDAR' },
  })
  expect(second?.path).toBe(first?.path)
})

test('each failure is told, and the question can be asked again', async ({ page }) => {
  await openSignedIn(page)
  await openPanel(page)
  const failures = [
    ['refuse with rate_limited', 'Too many requests. Try again later.'],
    ['refuse with insufficient_points', 'Not enough credits. Add credits, then retry.'],
    ['say nothing', 'No valid answer received. Please retry.'],
    ['talk nonsense', 'No valid answer received. Please retry.'],
    [
      'fail with model_changed',
      'I can look up the service reports',
      'The assistant model changed. Please resend.',
    ],
    ['break off', 'I can look up the service reports', 'Answer interrupted. You can retry.'],
    ['lose the line', 'I can look up the service reports', 'Could not answer. Please retry.'],
  ] as const
  for (const [question, ...told] of failures) {
    await ask(page, question)
    await expectReady(page)
    for (const text of told) await expect(rows(page).last()).toContainText(text)
  }
  await ask(page, 'finish without a word')
  await expect(rows(page).last()).toHaveText('Finished')

  await input(page).fill('Something else')
  await rows(page).filter({ hasText: 'Not enough credits' }).getByRole('button', { name: 'Retry' }).click()
  await expect(rows(page)).toHaveCount(2 * (failures.length + 2))
  await expect(rows(page).nth(-2)).toHaveText('refuse with insufficient_points')
  await expect(input(page)).toHaveValue('Something else')
})

test('a reply ends when it is stopped, and when the panel closes', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await openPanel(page)
  const connection = await sandbox.fault({ path: `${api}/sessions`, method: 'POST', hold: true })
  await ask(page, 'hesitate')
  await button(page, 'Stop').click()
  await expect(rows(page).last()).toContainText('Answer interrupted. You can retry.')
  // The server hasn't created a chat for the question yet. So the question stays in the input field.
  await expect(input(page)).toHaveValue('hesitate')
  await connection.release()

  await ask(page, 'answer at length')
  await expect(rows(page).last()).toContainText('There were')
  await button(page, 'Stop').click()
  await stops(sandbox).toBe(1)
  await ask(page, 'answer at length')
  await expect(rows(page).last()).toContainText('There were')
  await page.goBack()
  await expect(panel(page)).toBeHidden()
  await stops(sandbox).toBe(2)

  await openPanel(page)
  await expect(rows(page).last()).toContainText(/There were.*Answer interrupted. You can retry./)
  await ask(page, 'answer at length')
  await expect(rows(page).last()).toContainText('There were')
  await page.evaluate(() => (location.hash = '/pages/inbox/index'))
  await expect(panel(page)).toBeHidden()
  await stops(sandbox).toBe(3)
  await page.goBack()
  await openPanel(page)
  await expect(rows(page)).toHaveCount(8)
})

test('the panel stands above the keyboard, and what was read stays in view', async ({ page }) => {
  await openSignedIn(page)
  await openPanel(page)
  await button(page, 'Chat history').click()
  await panel(page).getByRole('button', { name: 'Show service reports' }).first().click()
  const end = rows(page).last().getByText('The first reply took')
  await end.scrollIntoViewIfNeeded()
  await openKeyboard(page)
  const bottomOf = async (target: Locator) => {
    const box = await target.boundingBox()
    return box ? box.y + box.height : 0
  }
  await expect.poll(() => bottomOf(input(page))).toBeLessThan(500)
  expect((await button(page, 'Close').boundingBox())?.y).toBeGreaterThan(0)
  await expect.poll(() => bottomOf(end)).toBeLessThan(430)
  await expect(end).toBeInViewport()
})

test('what needs leave waits for it, also while the panel is closed', async ({ page, sandbox }) => {
  // On this small screen, the reply and the approval below it don't both fit. The approval has to be visible.
  await page.setViewportSize({ width: 390, height: 560 })
  await openSignedIn(page)
  await openPanel(page)
  await ask(page, 'Tag Hana as VIP')
  const card = panel(page).getByRole('region', { name: 'Confirm this action' })
  await expect(button(page, 'Confirm')).toBeInViewport({ ratio: 1 })
  await expect(card).toContainText('"tags": [\n    "VIP"')
  await expectNoViolations(page)
  await page.keyboard.press('Escape')
  await openPanel(page)
  await expect(button(page, 'Confirm')).toBeInViewport({ ratio: 1 })
  await input(page).fill('And now?')
  await input(page).press('Enter')
  await expect(button(page, 'Send')).toBeDisabled()
  await expect(rows(page)).toHaveCount(2)

  // After a failure, the card stays, so that the user can try again. If the server no longer knows the action, the card
  // disappears, so that the user can go on.
  await sandbox.fault({ path: `${api}/sessions/*`, status: 503, body: { code: 503, msg: 'down' } })
  await button(page, 'Confirm').click()
  await expect(panel(page).getByRole('alert')).toHaveText(
    'Assistant service is unavailable. Try again later.',
  )
  await expect(card).toBeVisible()
  await sandbox.fault({ path: `${api}/sessions/*`, status: 404, body: { code: 'not_found' } })
  await button(page, 'Confirm').click()
  await expect(panel(page).getByRole('alert')).toHaveText('This action was already handled or has expired.')
  await expect(card).toBeHidden()

  await ask(page, 'Tag Hana as VIP')
  await button(page, 'Cancel').click()
  await expect(rows(page).last()).toHaveText('All right, nothing was changed.')
  await expect(card).toBeHidden()

  // The user closes the panel, opens it again and confirms: the action must not be offered a second time.
  await ask(page, 'Tag Hana as VIP')
  await expect(card).toBeVisible()
  await page.keyboard.press('Escape')
  await openPanel(page)
  await button(page, 'Confirm').click()
  await expect(rows(page).last()).toHaveText(/Finished$/)
})

test('past conversations are listed, opened and paged back', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await openPanel(page)
  await sandbox.fault({ path: `${api}/sessions`, status: 429, body: {} })
  await button(page, 'Chat history').click()
  await expect(panel(page)).toContainText('Could not load history. Retry.')
  await button(page, 'Retry').click()
  const sessions = panel(page).getByRole('button', { name: /\d{4}-\d\d-\d\d \d\d:\d\d/ })
  await expect(sessions).toHaveCount(20)
  await expect(sessions.nth(2)).toContainText('Untitled chat')
  for (const count of [40, 47]) {
    await sessions.last().scrollIntoViewIfNeeded()
    await expect(sessions).toHaveCount(count)
  }
  await expect(panel(page)).toContainText('All loaded')
  await expectNoViolations(page)

  await sandbox.fault({ path: `${api}/sessions/*`, status: 403, body: {} })
  await sessions.first().click()
  await expect(panel(page)).toContainText('Check your sign-in and assistant access.')
  await button(page, 'Retry').click()
  await expect(rows(page)).toHaveCount(33)
  await expect(rows(page).last()).toBeInViewport()

  const first = rows(page).first()
  await first.scrollIntoViewIfNeeded()
  const text = await first.textContent()
  await button(page, 'Earlier messages').click()
  await expect(rows(page)).toHaveCount(67)
  await expect(rows(page).nth(34)).toHaveText(text ?? '')
  await expect(rows(page).nth(34)).toBeInViewport()

  await button(page, 'Chat history').click()
  await expect(sessions.first()).toHaveAttribute('aria-current', 'true')
  await page.goBack()
  await expect(rows(page).nth(34)).toBeInViewport()
  await button(page, 'Chat history').click()
  await button(page, 'New chat').click()
  await expect(rows(page)).toHaveCount(0)
  await expect(panel(page)).toContainText('Hi! Ask me about reports, customers or using the platform.')
})

test('a session that ends takes the conversation with it', async ({ page, sandbox }) => {
  await openSignedIn(page)
  await openPanel(page)
  await input(page).fill('refuse with unauthorized')
  await input(page).press('Enter')
  await expect(page).toHaveURL(/login/)
  await expect(panel(page)).toBeHidden()
  await stops(sandbox).toBe(0)
})

test('an assistant that is off or out of reach says so', async ({ page, sandbox }) => {
  await openSignedIn(page)
  // Simulate a lost connection: the panel's code can't be loaded, nor the start page, which the app requests to find
  // out why.
  await page.route(/:\d+\/$/, (route) => route.abort())
  const code = /AssistantPanel/
  await page.route(code, (route) => route.abort())
  await launcher(page).click()
  await expect(page.getByText('Connection failed. Retry.')).toBeVisible()
  await page.unroute(code)

  const off = { code: 0, data: { enabled: 'true', historyEnabled: 1, assistantName: 'Curtain desk' } }
  await sandbox.fault({ path: `${api}/bootstrap`, body: off })
  await launcher(page).click()
  await expect(page.getByRole('dialog', { name: 'Curtain desk' })).toContainText('Assistant is unavailable')
  await expect(input(page)).toBeDisabled()
  await expect(button(page, 'Chat history')).toBeHidden()
  await button(page, 'Close').click()

  await sandbox.fault({ path: `${api}/bootstrap`, status: 503, body: {} })
  await launcher(page).click()
  await button(page, 'Retry').click()
  await expectReady(page)
  await expect(panel(page)).not.toContainText('Assistant is unavailable')
})

test('a long press tucks the launcher away, a tap brings it back, and what was typed stays', async ({
  page,
}) => {
  await openSignedIn(page, '/pages/customers/index')
  await openPanel(page)
  await input(page).fill('Who is new?')
  await page.keyboard.press('Escape')
  const widthOf = async () => (await launcher(page).boundingBox())?.width
  const width = await widthOf()
  const finger = await putFinger(page, launcher(page))
  await expect.poll(widthOf).toBeLessThan(width ?? 0)
  await finger.lift()
  await page.waitForTimeout(600)
  // While the user selects customers, there is no launcher. Afterwards it is where it was.
  const selecting = page.getByRole('button', { name: 'Bulk actions' })
  await selecting.click()
  await expect(launcher(page)).toBeHidden()
  await selecting.click()
  await expect.poll(widthOf).toBeLessThan(width ?? 0)
  await launcher(page).tap()
  await expect.poll(widthOf).toBe(width)
  await expect(panel(page)).toBeHidden()
  await openPanel(page)
  await expect(input(page)).toHaveValue('Who is new?')
})
