import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere, swipe } from './phone'

const agents = '/api/bot/durivev/proxy/api/v1/industry/templates/industry_home/agents'
const openDeck = (page: Page, account?: string) => openSignedIn(page, '/pages/experts/index', account)
/** The card in front, after the cards have stopped moving. Each card shows an expert, a template for bots. */
const front = (page: Page, name: string) =>
  page.locator('.deck:not(.is-moving) .is-front').getByRole('button', { name })
const use = (page: Page) => page.locator('.is-front, footer').getByRole('button', { name: 'Use template' })

test('experts are found by a finger, by keys and by words, and stay in front', async ({ page }) => {
  await openDeck(page)
  await expect(page.getByText('1 / 16')).toBeVisible()
  await expectNoViolations(page)
  await swipe(page, front(page, 'Customer service expert'), 0, -80)
  await expect(front(page, 'Home decoration expert')).toBeVisible()
  // This swipe is too short to change the card in front.
  await swipe(page, front(page, 'Home decoration expert'), 0, -30)
  await expect(page.getByText('2 / 16')).toBeVisible()

  await press(page, 'Focus Education expert')
  await expect(front(page, 'Education expert')).toBeVisible()
  await page.keyboard.press('End')
  await expect(page.getByText('16 / 16')).toBeVisible()
  await page.getByRole('searchbox').fill('booking')
  await expect(page.getByText('1 expert')).toBeVisible()
  await page.getByRole('searchbox').fill('nobody')
  await expect(page.getByText('No experts found')).toBeVisible()
  await press(page, 'Clear')
  await press(page, 'Next expert')

  await front(page, 'Home decoration expert').click()
  await expect(page.getByText('Home decoration expert · basics')).toBeVisible()
  await expectNoViolations(page)
  await page.goBack()
  await expect(page.getByText('2 / 16')).toBeVisible()
})

test('an expert makes one bot, although the answer was lost and the app closed', async ({
  page,
  sandbox,
}) => {
  await openDeck(page)
  await press(page, 'Next expert')
  await expect(front(page, 'Home decoration expert')).toBeVisible()
  await sandbox.fault({ path: agents, after: true, cut: true })
  await use(page).dblclick()
  await expect(page.getByText('Creation is unconfirmed.')).toBeVisible()
  await expectNoViolations(page)
  await page.reload()
  await expect(use(page)).toBeDisabled()
  await page.context().setOffline(true)
  await press(page, 'Check creation')
  await expect(page.getByRole('button', { name: 'Check creation' })).toBeEnabled()
  await page.context().setOffline(false)
  await sandbox.fault({ path: agents, after: true, cut: true })
  await press(page, 'Check creation')
  await expect(page.getByRole('button', { name: 'Check creation' })).toBeEnabled()
  // Every page about experts says that the creation is unconfirmed, and the user can complete it there.
  await front(page, 'Customer service expert').click()
  await press(page, 'Test')
  // Wait for the page, since the page below it has the same button.
  await expect(page.getByRole('heading', { name: 'Expert test chat', level: 1 })).toBeVisible()
  await press(page, 'Check creation')
  await expect(page).toHaveURL(/resource-detail\/index\?resource=bots&id=[^&]+&step=0/)
  await expect(field(page, 'Name')).toHaveValue('Home decoration expert')
  for (const name of ['Expert test chat', 'Customer service expert', 'Industry experts']) {
    await page.goBack()
    await expect(page.getByRole('heading', { name, level: 1 })).toBeVisible()
  }
  await expect(use(page)).toBeEnabled()
  await expect(page.getByText('Creation is unconfirmed.')).toHaveCount(0)
  await page.goto('/#/pages/resource/index?resource=bots')
  await expect(page.getByText('Linnea').filter({ visible: true })).not.toHaveCount(0)
  await expect(page.getByText('Home decoration expert').filter({ visible: true })).toHaveCount(1)
})

test('a plain refusal is told, and blocks nobody', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/experts/index?key=industry_home')
  const refusal = page.getByRole('status').filter({ hasText: /./ })
  const refuse = () =>
    sandbox.fault({
      path: agents,
      status: 403,
      body: { success: false, error: { message: 'No bots left in your plan' } },
      hold: true,
    })
  const first = await refuse()
  // The reason is above the text, and the user has read on.
  await expect(use(page)).toBeEnabled()
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
  await use(page).click()
  // The answer comes while the user looks at another app.
  await lookElsewhere(page, async () => {
    await first.release()
    await expect(refusal).toBeVisible()
  })
  await expect(refusal).toHaveText('Access denied. Contact your admin.')
  await expect(refusal).toBeInViewport({ ratio: 1 })
  // This time, it comes while the user looks at another page.
  const second = await refuse()
  await use(page).click()
  await press(page, 'Test')
  await expect(page.getByRole('heading', { name: 'Expert test chat', level: 1 })).toBeVisible()
  const answer = page.waitForResponse(`**${agents}`)
  await second.release()
  await answer
  await page.goBack()
  await expect(refusal).toHaveText('Access denied. Contact your admin.')
  await use(page).click()
  await expect(page).toHaveURL(/resource=bots/)
})

test('after leaving an expert’s page, the user learns what became of the bot', async ({ page, sandbox }) => {
  await openDeck(page)
  await press(page, 'Next expert')
  await front(page, 'Home decoration expert').click()
  await expect(page.getByText('Home decoration expert · basics')).toBeVisible()
  const refusal = await sandbox.fault({ path: agents, status: 403, hold: true })
  await use(page).click()
  await page.goBack()
  await expect(page.getByText('Creation is unconfirmed.')).toBeVisible()
  await refusal.release()
  await expect(page.getByText('Access denied. Contact your admin.')).toBeVisible()

  // The first request hangs until another page has completed the bot. Then its failure must not look as if the user had
  // to try again.
  await front(page, 'Home decoration expert').click()
  await expect(page.getByText('Home decoration expert · basics')).toBeVisible()
  const hanging = await sandbox.fault({ path: agents, cut: true, hold: true })
  await use(page).click()
  await press(page, 'Test')
  await expect(page.getByRole('heading', { name: 'Expert test chat', level: 1 })).toBeVisible()
  await press(page, 'Check creation')
  await expect(page).toHaveURL(/resource=bots/)
  const failed = page.waitForEvent('requestfailed', (request) => request.url().endsWith(agents))
  await hanging.release()
  await failed
  await page.goBack()
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Home decoration expert', level: 1 })).toBeVisible()
  await expect(use(page)).toBeEnabled()
  await expect(page.getByText('Creation is unconfirmed.')).toHaveCount(0)
})

test('once the user’s data has arrived at last, an expert can be used', async ({ page }) => {
  await openDeck(page)
  await expect(use(page)).toBeEnabled()
  // The session doesn't contain the tenant yet, and the server can't tell it.
  await page.evaluate(() => {
    const key = 'vizozedar:mobile:session'
    const session = JSON.parse(localStorage.getItem(key)!) as { user: { tenantId?: string } }
    delete session.user.tenantId
    localStorage.setItem(key, JSON.stringify(session))
  })
  await page.route('**/api/user/info?*', (route) => route.abort())
  await page.reload()
  await expect(page.getByText('Could not restore the last request.')).toBeVisible()
  await page.unroute('**/api/user/info?*')
  await press(page, 'Retry')
  await expect(use(page)).toBeEnabled()
})

test('an expert is asked before being used, and looking elsewhere doesn’t end the chat', async ({ page }) => {
  await openSignedIn(page, '/pages/experts/index?key=eval-retail-expert&evaluation=1')
  await press(page, 'Test')
  await expectNoViolations(page)
  await press(page, 'How does it work with advice?')
  await expect(page.getByText('Retail expert 2.0: How does it work with advice?')).toBeVisible()
  await lookElsewhere(page)
  await expect(page.locator('.bubble.is-ai')).toContainText('Aftercare')
  await expectNoViolations(page)
  await field(page, 'Ask a test question').fill('Why? '.repeat(100))
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: 'Send' })).toBeVisible()
  // The user scrolls up to read the first answer again. The next question is visible nevertheless.
  await page.evaluate(() => scrollTo(0, 0))
  await expect(page.locator('.bubble').first()).toBeInViewport()
  await field(page, 'Ask a test question').fill('say nothing')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toHaveText('Preview did not finish. Try again.')
  await expect(page.getByText('say nothing')).toBeInViewport()
})

test('where nothing is under evaluation, the others are there all the same, in any language', async ({
  page,
}) => {
  await openDeck(page, 'elaine.tan@kestwyn.example')
  await expect(page.getByText('1 / 15')).toBeVisible()
  await front(page, 'Customer service expert').click()
  await press(page, 'Test')
  await expect(page.getByRole('heading', { name: 'Expert test chat', level: 1 })).toBeVisible()
  await press(page, 'App menu')
  await page.getByRole('button', { name: 'Theme & language' }).click()
  await page.getByRole('radio', { name: '简体中文' }).click()
  await page.goBack()
  await expect(page.getByRole('button', { name: '咨询怎么办理？' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('heading', { name: '通用客服专家', level: 1 })).toBeVisible()
  await page.goBack()
  await expect(front(page, '通用客服专家')).toBeVisible()
})
