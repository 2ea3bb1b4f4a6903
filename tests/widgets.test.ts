import type { Locator, Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { putFinger, setClock, swipe } from './phone'

const open = (page: Page, section: string) => page.goto(`/#/gallery?section=${section}`)
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Presses a button wherever it is, without scrolling to it. */
const press = (page: Page, name: string) => button(page, name).dispatchEvent('click')

/** The positions of the visible rows, by the first words of each row. */
const rowsOnScreen = (list: Locator) =>
  list
    .getByRole('listitem')
    .evaluateAll((rows) =>
      Object.fromEntries(
        rows
          .map((row) => [row.textContent.slice(0, 14), Math.round(row.getBoundingClientRect().top)] as const)
          .filter(([, top]) => top > 0 && top < window.innerHeight),
      ),
    )

test('a long list draws few rows, which keep their place while others come or the page is covered', async ({
  page,
}) => {
  await open(page, 'LongList')
  const list = page.getByRole('list', { name: 'Customers' })
  const first = list.getByRole('listitem').filter({ hasText: 'Customer 0' }).getByRole('button')
  await first.focus()
  await page.evaluate(() => window.scrollTo(0, 40_000))
  await expect.poll(async () => Object.keys(await rowsOnScreen(list)).length).toBeGreaterThan(4)
  expect(await list.getByRole('listitem').count()).toBeLessThan(40)
  await expect(first).toBeFocused()

  const rows = await rowsOnScreen(list)
  await press(page, 'New row')
  await expect(list.getByRole('listitem').first()).toHaveAttribute('aria-setsize', '1001')
  expect(await rowsOnScreen(list)).toEqual(rows)

  // The gallery adds a row each time another page covers it.
  await page.evaluate(() => (location.hash = '/gallery?section=Avatars'))
  await expect(page.getByRole('heading', { name: 'Avatars' })).toBeVisible()
  await page.goBack()
  await expect(list).toBeVisible()
  await expect(list.getByRole('listitem').first()).toHaveAttribute('aria-setsize', '1002')
  await expect.poll(() => rowsOnScreen(list)).toEqual(rows)

  await press(page, 'Back to top')
  await expect.poll(() => page.evaluate(() => window.scrollY)).toBe(0)
  await expect(first).toBeFocused()
  await page.keyboard.press('Tab')
  await expect(list.getByRole('button', { name: /^Customer 1 / })).toBeFocused()
  await expect(list.getByRole('button', { name: /^Customer 1 / })).toBeInViewport()
})

test('a conversation opens at its end, stays there, and goes on from where it is read', async ({ page }) => {
  await open(page, 'LongList')
  const conversation = page.getByRole('region', { name: 'Conversation' })
  const list = conversation.getByRole('list')
  const left = () =>
    conversation.evaluate(
      ({ scrollHeight, clientHeight, scrollTop }) => scrollHeight - clientHeight - scrollTop,
    )
  await expect.poll(left).toBeLessThan(2)
  // One click in each frame: the rows then grow before the browser sends the scroll event.
  await page.getByRole('button', { name: /^(Newer|Grow)$/ }).evaluateAll(async (buttons: HTMLElement[]) => {
    for (const button of buttons) {
      button.click()
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    }
  })
  await expect.poll(left).toBeLessThan(2)
  await press(page, 'Older')
  await expect.poll(left).toBeLessThan(2)
  await expect(conversation.getByText('30: ')).toBeInViewport()
  // One of the new rows was added twice, but is shown once.
  await expect(list.getByRole('listitem').last()).toHaveAttribute('aria-setsize', '61')

  await conversation.evaluate((scroller) => (scroller.scrollTop = 0))
  await expect(conversation.getByText('-30: ')).toBeInViewport()
  const rows = await rowsOnScreen(list)
  for (const name of ['Older', 'Newer']) {
    await press(page, name)
    await page.waitForTimeout(300)
    expect(await rowsOnScreen(list)).toMatchObject(rows)
  }
})

test('one row at a time uncovers its actions, by finger and by keys, and the page keeps its own swipe', async ({
  page,
}) => {
  await open(page, 'Sheets')
  await page.evaluate(() => (location.hash = '/gallery?section=ListParts'))
  // On a busy machine, a finger may rest before it moves, and a swipe could count as a long press. So delay the timer
  // for long presses.
  await page.evaluate(() => {
    const wait = window.setTimeout.bind(window)
    const patient = (run: () => void, time: number) => wait(run, time === 500 ? 1e6 : time)
    Object.assign(window, {
      setTimeout: patient,
      setPatience: (isPatient: boolean) => Object.assign(window, { setTimeout: isPatient ? patient : wait }),
    })
  })
  const last = page.getByTestId('last')
  const hana = button(page, 'Hana Sato')
  const marcus = button(page, 'Marcus Bell')
  const actions = page.getByRole('button', { name: 'Assign' })

  await swipe(page, hana, -40, 0)
  await swipe(page, hana, -80, 90)
  await expect(actions).toHaveCount(0)
  await swipe(page, hana, -120, 20)
  await expect(actions).toHaveCount(1)
  await swipe(page, marcus, -120, 0)
  await expect(actions).toHaveCount(1)
  await hana.tap()
  await expect(actions).toHaveCount(0)
  await expect(last).toHaveText('Nothing yet')

  await page.evaluate('setPatience(false)')
  const finger = await putFinger(page, marcus)
  await expect(actions).toHaveCount(1)
  // The actions have appeared under the finger. Lifting the finger must not press one of them.
  await finger.lift()
  await expect(last).toHaveText('Nothing yet')
  // A long press on the open row leaves it open.
  const resting = await putFinger(page, page.locator('.swipe.is-open .front .ui-icon'))
  await page.evaluate(() => new Promise((done) => setTimeout(done, 500)))
  await resting.lift()
  await page.evaluate('setPatience(true)')
  await actions.tap()
  await expect(last).toHaveText('Assigned Marcus Bell')
  // The actions cover more than half of the row, so the swipe that closes it often begins on one of them.
  await swipe(page, actions, 120, 0)
  await expect(actions).toHaveCount(0)

  await marcus.press('Tab')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(last).toHaveText('Pinned Marcus Bell')
  await marcus.press('Enter')
  await expect(actions).toHaveCount(0)
  await marcus.press('Enter')
  await expect(last).toHaveText('Opened Marcus Bell')

  await setClock(page, 100_000)
  await swipe(page, marcus, 120, 0)
  await expect(page.getByRole('heading', { name: 'Sheets' })).toBeVisible()
})

test('photos are swiped, zoomed and pulled away', async ({ page }) => {
  await open(page, 'Prompts')
  const viewer = page.getByRole('dialog', { name: 'Photo' })
  const photo = (number: number) => viewer.getByRole('img', { name: `Photo ${number}` })
  const width = async () => Math.round((await photo(1).boundingBox())?.width ?? 0)

  await press(page, 'Photos')
  await expect(viewer.getByText('2 / 3')).toBeVisible()
  await swipe(page, photo(2), -120, 0)
  await expect(viewer.getByText('Photo unavailable')).toBeVisible()
  await expectNoViolations(page)
  await page.keyboard.press('ArrowLeft')
  await button(page, 'Previous photo').click()
  await expect(viewer.getByText('1 / 3')).toBeVisible()

  const browser = await page.context().newCDPSession(page)
  const spread = (type: string, apart: number) =>
    browser.send('Input.dispatchTouchEvent', {
      type: type as 'touchStart',
      touchPoints: apart ? [195 - apart, 195 + apart].map((x, id) => ({ id, x, y: 422 })) : [],
    })
  await spread('touchStart', 50)
  for (let apart = 60; apart <= 100; apart += 10) await spread('touchMove', apart)
  await spread('touchEnd', 0)
  await expect.poll(width).toBe(780)
  await swipe(page, photo(1), -120, 0)
  await expect(viewer.getByText('1 / 3')).toBeVisible()
  await photo(1).dblclick()
  await expect.poll(width).toBe(390)

  await swipe(page, photo(1), 0, 150)
  await expect(viewer).toBeHidden()
  await press(page, 'One photo')
  await expect(photo(1)).toBeVisible()
  await photo(1).tap()
  await expect(viewer).toBeHidden()
})

test('questions are answered, cancelled by Back, and sheets name what they offer', async ({ page }) => {
  // Turn animations off, since the contrast of elements that are fading in can't be measured.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await open(page, 'Prompts')
  const answer = page.getByTestId('answer')
  await press(page, 'Action sheet')
  await expectNoViolations(page)
  await page.getByRole('dialog', { name: 'Theme' }).getByRole('button', { name: 'Dark' }).click()
  await expect(answer).toHaveText('2')
  await press(page, 'Many choices')
  await expect(button(page, 'Cancel')).toBeInViewport()
  await page.goBack()
  await expect(answer).toHaveText('cancel')

  await press(page, 'Delete dialog')
  await expectNoViolations(page)
  await button(page, 'Delete').click()
  await expect(answer).toHaveText('true')
  await press(page, 'Question')
  await page.keyboard.press('Escape')
  await expect(answer).toHaveText('false')

  // Offline, the code of the photo viewer can't be loaded.
  await page.context().setOffline(true)
  await press(page, 'One photo')
  await expect(page.getByRole('dialog', { name: 'Connection failed. Retry.' })).toBeVisible()
  await press(page, 'Close')
  await expect(answer).toHaveText('undefined')
  await page.context().setOffline(false)
  await press(page, 'One photo')
  await expect(page.getByRole('dialog', { name: 'Photo' })).toBeVisible()
})

test('a sheet that waits for an answer cannot be closed, and shows what went wrong in view', async ({
  page,
}) => {
  await open(page, 'Sheets')
  await button(page, 'Rename the team').click()
  const sheet = page.getByRole('dialog', { name: 'Rename the team' })
  await sheet.getByLabel('Name').press('Enter')
  await expect(button(page, 'Close')).toBeDisabled()
  await page.mouse.click(200, 20)
  await page.keyboard.press('Escape')
  await page.goBack()
  await expect(sheet).toBeVisible()

  await button(page, 'Answer').dispatchEvent('click')
  await expect(sheet.getByRole('alert')).toBeInViewport({ ratio: 1 })
  await expect(sheet.getByLabel('Name')).toBeFocused()
  await page.goBack()
  await expect(sheet).toBeHidden()
  await expect(page.getByRole('heading', { name: 'Sheets' })).toBeVisible()
})

test('text is copied without https, too, while a sheet is open', async ({ page }) => {
  await open(page, 'Prompts')
  await page.evaluate(() => {
    Object.defineProperty(navigator, 'clipboard', { value: undefined })
    document.addEventListener('copy', () => (document.title = String(getSelection())))
  })
  await press(page, 'App menu')
  await expect(page.getByRole('dialog')).toBeVisible()
  await press(page, 'Copy')
  await expect(page).toHaveTitle('+65 8000 0142')
  await expect(page.locator('.toast')).toHaveText('Copied')
})

test('the legal documents follow the language, and close by their buttons and beside the sheet', async ({
  page,
}) => {
  await open(page, 'LegalDocuments')
  const drawer = page.getByRole('dialog')
  await press(page, 'Terms')
  await expect(drawer.getByRole('heading', { name: 'Qorvik User Service Agreement' })).toBeVisible()
  await press(page, 'zh_tw')
  await expect(drawer.getByRole('heading', { name: '使用者協議', exact: true })).toBeVisible()
  await expect(drawer.getByRole('region')).toContainText('前言')
  await expectNoViolations(page)
  await page.mouse.click(200, 40)
  await expect(drawer).toBeHidden()
  await press(page, 'Privacy')
  await drawer.getByRole('button', { name: '關閉' }).last().click()
  await expect(drawer).toBeHidden()
})

test('a name stands in for a missing picture, until there is a new one', async ({ page }) => {
  await open(page, 'Avatars')
  await expect(page.getByText('M', { exact: true })).toBeVisible()
  await page.route('**/missing.png?avatar_v=1', (route) =>
    route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg" />' }),
  )
  await press(page, 'New version')
  await expect(page.locator('img[src$="avatar_v=1"]')).toBeVisible()
  await press(page, 'New version')
  await expect(page.getByText('M', { exact: true })).toBeVisible()
})

test('a file is checked against the channel before it is uploaded', async ({ page, sandbox }) => {
  await openSignedIn(page, '/gallery?section=Attachments')
  const outcome = page.getByTestId('outcome')
  const pick = async (kind: string, name: string, mimeType: string, text = 'hem') => {
    const chooser = page.waitForEvent('filechooser')
    await button(page, kind).click()
    await (await chooser).setFiles({ name, mimeType, buffer: Buffer.from(text) })
  }
  await pick('Image', 'hem.jpg', 'image/jpeg')
  // Phones name photos ".jpg", which a few channels refuse. So the app renames them.
  await expect(outcome).toContainText('hem.jpeg, 3 bytes')
  const address = /http\S+/.exec((await outcome.textContent()) ?? '')?.[0] ?? ''
  const stored = await page.request.get(address)
  expect([stored.headers()['content-type'], await stored.text()]).toEqual(['image/jpeg', 'hem'])

  await button(page, 'whatsapp').click()
  await pick('Image', 'hem.gif', 'image/gif')
  await expect(outcome).toHaveText('The file type or size is not supported by this channel')
  await pick('Image', 'hem.png', 'image/png', '%PDF-1.7')
  await expect(outcome).toHaveText('The file type or size is not supported by this channel')
  await pick('File', 'empty.txt', 'text/plain', '')
  expect(await sandbox.calls('/api/file/upload')).toHaveLength(1)
})

test('a text leads only where it may, and runs nothing', async ({ page }) => {
  let alerts = 0
  page.on('dialog', (dialog) => void (alerts++, dialog.dismiss()))
  await open(page, 'RichTexts')
  const link = (name: string) => page.getByRole('link', { name })
  await link('Channels').tap()
  await expect(page.getByTestId('followed')).toHaveText('article channels')
  await link('guide').press('Enter')
  await expect(page.getByTestId('followed')).toHaveText('external https://docs.example/guide')
  await expect(link('pictures')).toHaveCount(0)

  const table = page.getByRole('table').first()
  await swipe(page, table, -60, 0)
  await expect(page.getByText('SGD 49')).toBeInViewport({ ratio: 1 })
  await swipe(page, table, 200, 0)
  await expect(table).toBeVisible()
  expect(alerts).toBe(0)
})

test('the widgets are readable for everyone, in both themes', async ({ page }) => {
  for (const section of [
    'Avatars',
    'Attachments',
    'LegalDocuments',
    'LongList',
    'Prompts',
    'RichTexts',
    'Sheets',
  ]) {
    // Leave the app first. Otherwise the previous section would stay open below this one, and the click could find its
    // button.
    await page.goto('about:blank')
    await open(page, section)
    await expect(page.getByRole('heading', { level: 2 }).first()).toBeVisible()
    for (const theme of ['dark', 'light']) {
      await button(page, theme).click()
      await expectNoViolations(page)
    }
  }
})
