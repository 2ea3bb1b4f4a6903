import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { press } from './controls'
import { lookElsewhere, swipe } from './phone'

const address = (type: string) => `/pages/resource-purchase/index?resourceType=${type}`
const ordersPath = '/api/billing/order'
const plansPath = '/api/billing/plan/list'

const choose = (page: Page, name: RegExp) => page.getByRole('radio', { name }).click()
const status = (page: Page, name: string) => page.getByRole('heading', { name })

/** Presses the button and returns the checkout window that opens. */
async function openCheckout(page: Page, button: string) {
  const opening = page.waitForEvent('popup')
  await press(page, button)
  const checkout = await opening
  await checkout.waitForURL('https://checkout.qorvik.example/**')
  return checkout
}

const plansAt = (price: string) => {
  const resourceType = 'USER_COUNT'
  const purchaseTarget = { orderItemType: 'STANDALONE_ENTITLEMENT', resourceType, targetId: '5102' }
  const pack = { id: '102', name: 'Team', resourceType, value: '5', price, currency: 'SGD', purchaseTarget }
  return { code: 0, data: { product: { standaloneSaleableItems: [pack] } } }
}

/** Pretends that the user has switched to another window, or back. In the test browser, all pages have the focus. */
const lookAway = (page: Page, isAway: boolean) =>
  page.evaluate((away) => {
    document.hasFocus = () => !away
    window.dispatchEvent(new Event(away ? 'blur' : 'focus'))
  }, isAway)

test.beforeEach(({ context }) =>
  context.route('https://checkout.qorvik.example/**', (route) =>
    route.fulfill({ contentType: 'text/html', body: 'Checkout' }),
  ),
)

test('an order is paid, followed until its resources are there, and kept until another one is wanted', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address('USER_COUNT'))
  await expect(page.getByText('Select a pack')).toBeVisible()
  await choose(page, /^Studio/)
  await expect(page.getByText('TotalSGD 480.00')).toBeVisible()
  await expectNoViolations(page)
  const checkout = await openCheckout(page, 'Confirm & pay')
  expect(await checkout.evaluate(() => window.opener as unknown)).toBeNull()
  await checkout.close()
  await expect(status(page, 'Order created')).toBeVisible()
  await expectNoViolations(page)

  // The order is kept if the phone closes the app, and loaded as soon as the phone is online again.
  await sandbox.fault({ path: `${ordersPath}/payment-options`, status: 503 })
  await page.reload()
  await expect(page.getByRole('alert')).toBeVisible()
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(status(page, 'Order created')).toBeVisible()
  await sandbox.errand('Pay')
  await press(page, 'Refresh order')
  // The page repeats its request until the platform has added the paid pack.
  await expect(status(page, 'Payment successful')).toBeVisible({ timeout: 30_000 })
  await expect(page.getByText('Available', { exact: true })).toBeVisible({ timeout: 30_000 })
  await expectNoViolations(page)

  await press(page, 'View bills')
  await expect(page.getByRole('article').first()).toContainText(/Studio.*Paid.*SGD 480.00/s)
  await press(page, 'Back')
  await press(page, 'Buy again')
  await expect(page.getByText('Select a pack')).toBeVisible()
  await page.reload()
  await expect(page.getByText('Select a pack')).toBeVisible()
})

test('an order of which nobody knows whether it was created isn’t made again before a look at the bills', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/more/index')
  await press(page, 'Buy Accounts')
  await choose(page, /^Team/)
  await sandbox.fault({ method: 'POST', path: ordersPath, after: true, status: 504 })
  const opening = page.waitForEvent('popup')
  await press(page, 'Confirm & pay')
  await expect(page.getByRole('alert')).toHaveText(/^Order creation is unconfirmed/)
  await expect.poll(async () => (await opening).isClosed()).toBe(true)
  await expectNoViolations(page)
  await press(page, 'Back to More')
  await press(page, 'Buy Accounts')
  await expect(page.getByRole('alert')).toHaveText(/^Order creation is unconfirmed/)
  expect(await sandbox.calls(ordersPath)).toHaveLength(1)

  await press(page, 'View bills')
  await expect(page.getByRole('article').first()).toContainText(/Team.*Awaiting payment/s)
  await press(page, 'Back')
  await press(page, 'Buy Accounts')
  await expect(page.getByText('Select a pack')).toBeVisible()
})

test('an answer that names an order but no checkout leads to the order', async ({ page, sandbox }) => {
  await openSignedIn(page, address('USER_COUNT'))
  await choose(page, /^Team/)
  await sandbox.fault({
    method: 'POST',
    path: ordersPath,
    after: true,
    status: 502,
    body: { code: 7, msg: 'gateway', data: { billingOrderNo: 'KW77' } },
  })
  await press(page, 'Confirm & pay')
  await expect(page.getByText('KW77')).toBeVisible()
  await expect(page.getByRole('alert').first()).toHaveText(/^Checkout did not open. Your order is saved/)
})

test('a price that changed is shown before anything is ordered', async ({ page, sandbox }) => {
  await openSignedIn(page, address('USER_COUNT'))
  await choose(page, /^Team/)
  await sandbox.fault({ path: plansPath, times: 9, body: plansAt('260.00') })
  await press(page, 'Confirm & pay')
  await expect(page.getByRole('alert')).toHaveText('This pack has changed. Please select it again.')
  await expect(page.getByRole('radio', { name: /^Team/ })).toContainText('SGD 260.00')
  await expect(page.getByText('Select a pack')).toBeVisible()
  expect(await sandbox.calls(ordersPath)).toEqual([])
})

test('a purchase that fails on the way says so, until a new try succeeds', async ({ page, sandbox }) => {
  const unavailable = 'Purchase details are unavailable. Retry.'
  await openSignedIn(page, address('USER_COUNT'))
  await choose(page, /^Team/)
  await sandbox.fault({ path: plansPath, status: 503 })
  await press(page, 'Confirm & pay')
  await expect(page.getByRole('alert')).toHaveText(unavailable)
  // On a phone, the checkout window hides the page for a moment, perhaps before the buyer has read the error.
  const packs = page.waitForResponse(new RegExp(plansPath))
  await lookElsewhere(page)
  await packs
  await expect(page.getByRole('alert')).toHaveText(unavailable)
  await swipe(page, page.getByRole('heading', { name: 'Accounts' }), 0, 200)
  await expect(page.getByRole('alert')).toHaveCount(0)
  await (await openCheckout(page, 'Confirm & pay')).close()

  const optionsPath = `${ordersPath}/payment-options`
  await expect(status(page, 'Order created')).toBeVisible()
  await sandbox.fault({ path: optionsPath, status: 503 })
  await press(page, 'Continue checkout')
  await expect(page.getByRole('alert')).toHaveText(/^Checkout did not open. Your order is saved/)

  await sandbox.errand('Fail')
  await press(page, 'Refresh order')
  await expect(status(page, 'Payment failed')).toBeVisible()
  await sandbox.fault({ path: optionsPath, status: 503 })
  await press(page, 'Buy again')
  await expect(page.getByRole('alert')).toHaveText(unavailable)
  await press(page, 'Refresh order')
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a page that is open twice orders once', async ({ page, context, sandbox }) => {
  const other = await context.newPage()
  for (const window of [page, other]) {
    await openSignedIn(window, address('USER_COUNT'))
    await choose(window, /^Team/)
  }
  await openCheckout(page, 'Confirm & pay')
  await press(other, 'Confirm & pay')
  await expect(status(other, 'Order created')).toBeVisible()
  const orders = await sandbox.writes(ordersPath)
  expect(orders).toHaveLength(1)
})

test('nothing is ordered for another user who signs in meanwhile', async ({ page, context, sandbox }) => {
  await openSignedIn(page, address('USER_COUNT'))
  await choose(page, /^Team/)
  const { release } = await sandbox.fault({ path: plansPath, hold: true })
  const asked = page.waitForRequest(new RegExp(plansPath))
  const opening = page.waitForEvent('popup')
  await press(page, 'Confirm & pay')
  await asked
  // The purchase stays open until the code of the home page has arrived.
  await page.route(/home/, () => undefined)
  await openSignedIn(await context.newPage(), '/pages/home/index', 'xu.jing@kestwyn.example')
  await expect(page.getByRole('alert')).toHaveText(/^Your account or workspace changed/)
  await release()
  await expect.poll(async () => (await opening).isClosed()).toBe(true)
  expect(await sandbox.writes(ordersPath)).toEqual([])
})

test('an order whose window was refused, or that could not be saved, says so and stays', async ({ page }) => {
  await openSignedIn(page, address('WECHAT_ECO_INTL_SEAT_COUNT'))
  await choose(page, /^Five/)
  await page.evaluate(() => {
    const open = window.open.bind(window)
    window.open = () => {
      window.open = open
      return null
    }
  })
  await press(page, 'Confirm & pay')
  await expect(page.getByRole('alert')).toHaveText(/^Checkout did not open. Allow pop-ups/)
  await page.evaluate(() => {
    const own = Object.getOwnPropertyDescriptor(Storage.prototype, 'setItem') as PropertyDescriptor
    Storage.prototype.setItem = () => {
      Object.defineProperty(Storage.prototype, 'setItem', own)
      throw new DOMException('full', 'QuotaExceededError')
    }
  })
  await press(page, 'Continue checkout')
  await expect(page.getByRole('alert')).toHaveText(/could not be saved on this device/)
  await expect(page.getByText(/order is saved/)).toHaveCount(0)
  await openCheckout(page, 'Continue checkout')
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a failed payment goes on in another way, and nobody is sent to pay for what is paid', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address('USER_COUNT'))
  await choose(page, /^Single/)
  await openCheckout(page, 'Confirm & pay')
  await sandbox.errand('Fail')
  await press(page, 'Refresh order')
  await expect(status(page, 'Payment failed')).toBeVisible()
  await expectNoViolations(page)

  const changeAndLeave = async (path: string, fault: object) => {
    const { release } = await sandbox.fault({ path: `${ordersPath}/${path}`, hold: true, ...fault })
    const asked = page.waitForRequest(new RegExp(path))
    await press(page, 'Change payment method')
    await asked
    await press(page, 'View bills')
    await expect(page.getByRole('article').first()).toBeVisible()
    await release()
    await press(page, 'Back')
  }
  // First the user leaves while the payment methods are still loading: the order stays as it was. Then the user leaves
  // after the app has asked the server to change the method: the user can pay with the new method later.
  await changeAndLeave('payment-options', { times: 2 })
  await expect(status(page, 'Payment failed')).toBeVisible()
  expect(await sandbox.calls(`${ordersPath}/payment-switch`)).toEqual([])
  await changeAndLeave('payment-switch', { after: true })
  await expect(status(page, 'Order created')).toBeVisible()
  expect((await openCheckout(page, 'Continue checkout')).url()).toContain('/kpay/')

  await sandbox.errand('Fail')
  await press(page, 'Refresh order')
  const checkout = await openCheckout(page, 'Change payment method')
  expect(checkout.url()).toContain('/stripe/')
  await expect(status(page, 'Order created')).toBeVisible()

  // The user has paid in the other window, but the page still shows the old status.
  await lookAway(page, true)
  const billingOrderNo = /KW\d+/.exec(checkout.url())?.[0]
  const paid = { code: 0, data: { billingOrderNo, orderStatus: 'SUCCEEDED' } }
  await sandbox.fault({ path: `${ordersPath}/payment-options`, times: 99, body: paid })
  const opening = page.waitForEvent('popup')
  await press(page, 'Continue checkout')
  await expect.poll(async () => (await opening).isClosed()).toBe(true)
  await lookAway(page, false)
  await expect(status(page, 'Payment successful')).toBeVisible()
  await expect(page.getByText('Checking', { exact: true })).toBeVisible()

  // One of the servers doesn't know of the payment yet and still answers "pending".
  const unpaid = { code: 0, data: { billingOrderNo, orderStatus: 'PENDING' } }
  await page.route('**/payment-options?*', (route) => route.fulfill({ json: unpaid }))
  await press(page, 'Refresh order')
  await expect(status(page, 'Payment pending')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Continue checkout' })).toHaveCount(0)
})

test('who leaves the page while an order is created finds no second one to make', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address('USER_COUNT'))
  await choose(page, /^Team/)
  const { release } = await sandbox.fault({ method: 'POST', path: ordersPath, after: true, hold: true })
  const sent = page.waitForRequest((request) => request.url().endsWith(ordersPath))
  await press(page, 'Confirm & pay')
  await sent
  await press(page, 'App menu')
  await press(page, 'Help & feedback')
  await expect(page).toHaveURL(/support/)
  await release()
  await press(page, 'Back')
  await expect(page.getByRole('alert')).toHaveText(/^Order creation is unconfirmed/)

  // The page also shows this warning after the phone has closed the app.
  await page.reload()
  await expect(page.getByRole('alert')).toHaveText(/^Order creation is unconfirmed/)
})

test('a resource that is sold nowhere here, sold out, or whose order can’t be read leads on', async ({
  page,
}) => {
  await openSignedIn(page, address('STORAGE'))
  await expect(page.getByRole('alert')).toHaveText('This resource cannot be purchased here.')
  await press(page, 'Back to More')
  await page.getByRole('button', { name: 'Buy Douyin seats' }).click()
  await expect(page.getByText('No resource packs available')).toBeVisible()
  await expectNoViolations(page)
})
