import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, type Sandbox, test } from './fixtures'
import { press, pressToClose } from './controls'
import { lookElsewhere, putFinger } from './phone'

const sendPath = '/api/chatMessage/chatMessage'
const listPath = '/api/chatMessage/chatMessagePreList'
const openChat = (page: Page, id: number) => openSignedIn(page, `/pages/chat/index?id=${id}`)
const composer = (page: Page) => page.getByRole('textbox', { name: 'Message' })
const bubble = (page: Page, text: string) =>
  page.locator('.bubble').filter({ has: page.locator('.words').getByText(text, { exact: true }) })
const write = async (page: Page, text: string) => {
  await composer(page).fill(text)
  await press(page, 'Send')
}
const countRows = async (page: Page) =>
  Number(await page.locator('.windowed-row').first().getAttribute('aria-setsize'))
const listSent = async (sandbox: Sandbox) =>
  (await sandbox.writes(sendPath)).map(({ body }) => (body as { content: string }).content)
const countSent = async (sandbox: Sandbox) => (await listSent(sandbox)).length
/** When its socket has connected, a chat is loaded a second time. */
const waitForSecondLoad = (sandbox: Sandbox) =>
  expect.poll(async () => (await sandbox.calls(listPath)).length).toBeGreaterThan(1)
/** The distance between a message and the top of the screen, in pixels. */
const top = async (page: Page, text: string) => Math.round((await bubble(page, text).boundingBox())?.y ?? -1)

test('a reply goes out once, arrives, and is answered', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await expect(bubble(page, 'And can they be washed?')).toBeVisible()
  await expect(page.getByText('hana.sato@mail.example')).toBeVisible()
  await expectNoViolations(page)
  await write(page, 'At 30 degrees. Shall I send samples?')
  await expect(composer(page)).toHaveValue('')
  const row = page.locator('.msg').filter({ hasText: 'At 30 degrees' })
  await expect(row).toContainText('Read')
  expect(await countSent(sandbox)).toBe(1)

  // The same text sent again is a second message, also after a reload.
  await page.reload()
  await write(page, 'At 30 degrees. Shall I send samples?')
  await expect(row).toHaveCount(2)
})

test('a reply is also told as sent if nobody announces its receipt', async ({ page }) => {
  await openChat(page, 812)
  await write(page, 'Yes, I am here.')
  const row = page.locator('.msg').filter({ hasText: 'Yes, I am here.' })
  await expect(row).toContainText('Delivery unconfirmed')
  await expect(row).toContainText('Sent')
})

test.describe('a lost line', () => {
  test('before the server: the words stay in sight, and a second try sends them and what follows', async ({
    page,
    sandbox,
  }) => {
    await openChat(page, 801)
    await sandbox.fault({ method: 'POST', path: sendPath, cut: true })
    await write(page, 'Three samples?')
    await expect(page.getByRole('alert')).toContainText('Delivery unconfirmed')
    await page.reload()
    await expect(page.getByRole('alert')).toContainText('Delivery unconfirmed')
    await expect(page.getByText('Three samples?')).toBeVisible()
    await write(page, 'Or five?')
    await expect(page.getByRole('alert')).toContainText('Delivery unconfirmed')
    await expect(composer(page)).toHaveValue('')
    expect(await countSent(sandbox)).toBe(0)
    await press(page, 'Retry')
    await expect(bubble(page, 'Or five?')).toHaveCount(1)
    await expect(page.getByRole('alert')).toBeHidden()
    expect(await listSent(sandbox)).toEqual(['Three samples?', 'Or five?'])

    await sandbox.fault({ method: 'POST', path: sendPath, cut: true })
    await write(page, 'In cotton?')
    await press(page, 'Delete')
    await pressToClose(page, 'Delete')
    await expect(page.getByText('In cotton?')).toBeHidden()
  })

  test('behind the server: the message is there once, and nothing is sent again', async ({
    page,
    sandbox,
  }) => {
    await openChat(page, 801)
    await sandbox.fault({ method: 'POST', path: sendPath, cut: true, after: true })
    await write(page, 'Three samples?')
    await expect(bubble(page, 'Three samples?')).toHaveCount(1)
    // The app finds the message in the chat, so it drops the unsent copy.
    await expect(composer(page)).toHaveValue('')
    await expect(page.getByRole('alert')).toBeHidden()
    // The server returns e-mails without empty lines and with a subject. The app still has to recognise its message.
    await openChat(page, 804)
    await page.reload()
    await sandbox.fault({ method: 'POST', path: sendPath, cut: true, after: true })
    await write(page, "Dear Ingrid,\n\nthat's fine.")
    await expect(page.getByText("that's fine.")).toHaveCount(1)
    await expect(composer(page)).toHaveValue('')
    // The sandbox doesn't log requests whose answer was cut. Any logged request would be a second attempt.
    expect(await countSent(sandbox)).toBe(0)
  })

  test('while the page or the app is closed: the reply is told as on its way, and arrives once', async ({
    page,
    sandbox,
  }) => {
    await openSignedIn(page, '/pages/inbox/index')
    const row = page.locator('.windowed-row').getByRole('button', { name: 'Hana Sato' }).first()
    await row.click()
    const { release } = await sandbox.fault({ method: 'POST', path: sendPath, hold: true })
    await write(page, 'Three samples?')
    await page.goBack()
    await row.click()
    await expect(page.getByText('Sending…')).toBeVisible()
    await composer(page).fill('Or five?')
    await release()
    await expect(page.getByText('Sending…')).toBeHidden()
    await expect(composer(page)).toHaveValue('Or five?')
    await expect(bubble(page, 'Three samples?')).toHaveCount(1)

    const second = await sandbox.fault({ method: 'POST', path: sendPath, hold: true })
    await write(page, 'On Friday?')
    await write(page, 'At noon?')
    await composer(page).fill('How wide')
    await page.reload()
    // A reply that wasn't sent before the reload returns to the composer.
    await expect(composer(page)).toHaveValue('At noon?\nHow wide')
    await expect(page.getByRole('alert')).toContainText('Delivery unconfirmed')
    await second.release()
    await expect(page.getByRole('alert')).toBeHidden()
    await expect(page.getByText('On Friday?')).toHaveCount(1)
  })

  test('before a chat was read: it opens by itself once the line is back', async ({ page }) => {
    await openSignedIn(page, '/pages/inbox/index')
    const row = (name: string) => page.locator('.windowed-row').getByRole('button', { name }).first()
    // Open another chat first, so that the page's code is loaded before the connection is lost.
    await row('Marcus Pereira').click()
    await expect(bubble(page, 'Do you ship to Johor?')).toBeVisible()
    await page.goBack()
    await page.context().setOffline(true)
    await row('Hana Sato').click()
    await expect(page.getByText('Connection failed').filter({ visible: true })).toBeVisible()
    await page.context().setOffline(false)
    await expect(bubble(page, 'And can they be washed?')).toBeVisible()
    await expect(page.getByText('hana.sato@mail.example')).toBeVisible()
  })

  test('of the socket: all missed messages are there afterwards, in order', async ({ page, sandbox }) => {
    await openChat(page, 801)
    await expect(bubble(page, 'And can they be washed?')).toBeVisible()
    await sandbox.cutSockets()
    await sandbox.hearFrom(801, 'In warm water?')
    await expect(bubble(page, 'In warm water?')).toBeVisible()
    await page.context().setOffline(true)
    await sandbox.cutSockets()
    await write(page, 'Are you there?')
    // Offline, the request never left the phone. So the app says "Not sent", not "unconfirmed".
    const alert = page.getByRole('alert').first()
    await expect(alert).toHaveText(/^Not sent. Draft saved.: Connection failed/)
    // The app still says "Not sent" after the user has been in another app, for example to check the connection.
    await lookElsewhere(page)
    await press(page, 'Send')
    await expect(page.getByRole('button', { name: 'Send', exact: true })).toBeEnabled()
    await expect(alert).toHaveText(/^Not sent. Draft saved.: Connection failed/)
    await page.context().setOffline(false)
    await press(page, 'Send')
    await expect(bubble(page, 'Are you there?')).toHaveCount(1)
  })
})

test('a chat that opened at the second try hears what is new, and a failed look says nothing about a reply', async ({
  page,
  sandbox,
}) => {
  await sandbox.fault({ path: '/api/conversation/detail', status: 503 })
  await openChat(page, 801)
  await expect(bubble(page, 'And can they be washed?')).toBeVisible()
  // Wait until the socket is connected: before that, the chat gets no live updates.
  await expect.poll(async () => (await sandbox.calls('enterConversation')).length).toBe(1)
  await sandbox.hearFrom(801, 'Hello?')
  await expect(bubble(page, 'Hello?')).toBeVisible()

  await sandbox.fault({ path: '/api/chatMessage/chatMessageList', status: 503, times: 2 })
  await write(page, 'Here I am')
  await expect(composer(page)).toHaveValue('')
  await expect(bubble(page, 'Here I am')).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()
})

test('a new message is shown whatever else its news contains', async ({ page, sandbox }) => {
  await page.routeWebSocket(/\/ws\/message/, (socket) => {
    const server = socket.connectToServer()
    const content = '"content":{"conversationId":1221045}'
    server.onMessage((frame) =>
      socket.send(String(frame).replace('"new_message"', `"new_message",${content}`)),
    )
  })
  await openChat(page, 801)
  await waitForSecondLoad(sandbox)
  await sandbox.hearFrom(801, 'Hello?')
  await expect(bubble(page, 'Hello?')).toBeVisible()
})

test('the news that a chat was read never cause the next such news', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await waitForSecondLoad(sandbox)
  const answer = page.waitForRequest(/chatMessagePreList/)
  await sandbox.pushFrame({ type: 'conversation_read', content: {} })
  // The server marks a chat as read only if `refresh` is true, and may announce it each time.
  expect((await answer).url()).toContain('refresh=false')
})

test('replies go out even if news keep coming', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await expect(bubble(page, 'And can they be washed?')).toBeVisible()
  // The line is slow, and something happens in the shop during each request for new messages.
  await page.route(/chatMessageList/, async (route) => {
    await sandbox.pushFrame({ type: 'new_message', content: {} })
    await page.waitForTimeout(1100)
    await route.continue()
  })
  await write(page, 'At 30 degrees.')
  await write(page, 'Shall I send samples?')
  await expect(bubble(page, 'Shall I send samples?')).toBeVisible()
  await page.unrouteAll({ behavior: 'wait' })
})

test('a refusal tells why, and a draft outlives the app', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await write(page, 'I refuse')
  const reason = 'Not sent. Draft saved.: This message contains a forbidden word.'
  await expect(page.getByRole('alert')).toHaveText(reason)
  // The reason stays if the chat can't be handed over to the bot.
  await sandbox.fault({ path: '/api/conversation/updateStatus', status: 400 })
  await page.getByRole('switch', { name: 'AI hosting' }).click()
  await expect(page.getByRole('alert')).toHaveText([reason, 'Request failed. Retry.'])
  await page.reload()
  await expect(composer(page)).toHaveValue('I refuse')
  await composer(page).fill('')
  await page.reload()
  await expect(composer(page)).toHaveValue('')

  // The refused reply returns to the composer, before the words that the user has typed since. The caret stays at its
  // place among these words.
  const { release } = await sandbox.fault({ method: 'POST', path: sendPath, hold: true })
  await write(page, 'I refuse')
  await composer(page).fill('Shall samples?')
  await composer(page).evaluate((field: HTMLTextAreaElement) => field.setSelectionRange(6, 6))
  await release()
  await expect(composer(page)).toHaveValue('I refuse\nShall samples?')
  await page.keyboard.type('I send ')
  await expect(composer(page)).toHaveValue('I refuse\nShall I send samples?')
})

test('what is sent from another tab is sent nowhere else', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await composer(page).fill('They can be washed at 30 degrees')
  const other = await page.context().newPage()
  await openChat(other, 801)
  await expect(composer(other)).toHaveValue('They can be washed at 30 degrees')
  const { release } = await sandbox.fault({ method: 'POST', path: sendPath, hold: true })
  await press(other, 'Send')
  await expect(composer(page)).toHaveValue('')
  await composer(page).pressSequentially('Shall I send samples?')
  await composer(page).press('Enter')
  await release()
  await expect(bubble(page, 'Shall I send samples?')).toBeVisible()
  expect(await listSent(sandbox)).toEqual(['They can be washed at 30 degrees', 'Shall I send samples?'])
})

test('what two tabs send at the same moment arrives', async ({ page, sandbox }) => {
  await openChat(page, 801)
  const other = await page.context().newPage()
  await openChat(other, 801)
  const { release } = await sandbox.fault({ method: 'POST', path: sendPath, hold: true })
  await write(page, 'ok')
  // While a tab waits for a synchronous request, it doesn't notice what another tab stores.
  await other.route('/pause', async (route) => {
    await write(page, 'thanks')
    await route.fulfill()
  })
  await composer(other).evaluate((field: HTMLTextAreaElement) => {
    const pause = new XMLHttpRequest()
    pause.open('GET', '/pause', false)
    pause.send()
    field.value = 'See you'
    field.dispatchEvent(new Event('input'))
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  })
  await release()
  await expect(bubble(page, 'See you')).toBeVisible()
  expect(await listSent(sandbox)).toEqual(['ok', 'thanks', 'See you'])
})

test('what is entered while a reply is on its way follows it, also in the middle of a word', async ({
  page,
  sandbox,
}) => {
  await openChat(page, 801)
  const { release } = await sandbox.fault({ method: 'POST', path: sendPath, hold: true })
  await write(page, 'ok')
  await composer(page).pressSequentially('thanks')
  await composer(page).press('Enter')
  // Type with an input method, as many phones do even for English.
  const keyboard = await page.context().newCDPSession(page)
  for (const text of ['See you', 'tomorrow']) {
    const end = { selectionStart: text.length, selectionEnd: text.length }
    await keyboard.send('Input.imeSetComposition', { text, ...end })
    await press(page, 'Send')
  }
  await composer(page).pressSequentially('How wide?')
  await release()
  await expect(bubble(page, 'tomorrow')).toBeVisible()
  await expect(composer(page)).toHaveValue('How wide?')
  expect(await listSent(sandbox)).toEqual(['ok', 'thanks', 'See you', 'tomorrow'])
})

test('the reader keeps the place', async ({ page, sandbox }) => {
  await openChat(page, 815)
  const scroller = page.getByRole('group', { name: 'Messages' })
  const loading = scroller.getByRole('button', { name: 'Loading' })
  await expect(page.locator('.bubble').last()).toBeInViewport()
  await waitForSecondLoad(sandbox)
  // Scrolling to the top loads earlier messages.
  const older = await sandbox.fault({ path: listPath, hold: true })
  await scroller.evaluate((element) => element.scrollTo(0, 0))
  await expect(loading).toBeInViewport()
  const text = (await page.locator('.bubble').first().innerText()).trim()
  const before = await top(page, text)
  await older.release()
  await expect.poll(() => countRows(page)).toBeGreaterThan(60)
  expect(await top(page, text)).toBe(before)

  // The customer writes while the user reads further up.
  await sandbox.hearFrom(815, 'Are you still there?')
  const news = page.getByRole('button', { name: 'New messages' })
  await expect(news).toBeVisible()
  expect(await top(page, text)).toBe(before)
  await news.click()
  await expect(bubble(page, 'Are you still there?')).toBeInViewport()
  await expect(news).toBeHidden()

  // When all messages are loaded, the button for earlier ones disappears. The messages must not move.
  const last = await sandbox.fault({ path: listPath, hold: true, body: { code: 0, data: { list: [] } } })
  await scroller.evaluate((element) => element.scrollTo(0, 0))
  await expect(loading).toBeInViewport()
  const first = (await page.locator('[aria-posinset="2"] .bubble').innerText()).trim()
  const place = await top(page, first)
  await last.release()
  await expect(scroller.getByRole('button', { name: /Loading|Earlier/ })).toBeHidden()
  expect(await top(page, first)).toBe(place)
})

test('a voice message plays on while the user reads further up', async ({ page }) => {
  // The latest message of a long chat becomes a voice message.
  await page.route(/chatMessagePreList\?.*lastMessageId=0&/, async (route) => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: { list: object[] } }
    const content = new URL('/sandbox/files/hello.wav', response.url()).href
    Object.assign(answer.data.list.at(-1) ?? {}, { type: 'audio', content })
    await route.fulfill({ response, json: answer })
  })
  await openChat(page, 815)
  const sound = page.locator('audio')
  await sound.evaluate((element: HTMLAudioElement) => (element.loop = true))
  await press(page, 'Play')
  await composer(page).focus()
  await page.getByRole('group', { name: 'Messages' }).evaluate((element) => element.scrollBy(0, -1500))
  // The sound goes on, so there is no change to wait for.
  await page.waitForTimeout(1000)
  await expect(sound).not.toBeInViewport()
  await expect(sound).toHaveJSProperty('paused', false)
})

test('whoever comes back from the page of the customer sees what has changed', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await expect(page.getByText('hana.sato@mail.example')).toBeVisible()
  // A request for messages that never gets an answer must not delay the next one.
  await expect.poll(async () => (await sandbox.calls('enterConversation')).length).toBe(1)
  const { release } = await sandbox.fault({ path: '/api/chatMessage/chatMessageList', hold: true })
  await sandbox.hearFrom(801, 'Hello?')
  await press(page, 'Photo')
  await press(page, 'View details')
  await page.getByRole('textbox', { name: 'Email' }).fill('hana@norlavik.example')
  await press(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.goBack()
  await expect(page.getByText('hana@norlavik.example')).toBeVisible()
  await expect(bubble(page, 'Hello?')).toBeVisible()
  // The panel that was open would cover the new message.
  await expect(page.getByRole('button', { name: 'Quick replies' })).toBeHidden()
  await release()
})

test('replies go out while another page is slow to come', async ({ page, sandbox }) => {
  await page.route(/assets\/customer-[^/]*js$/, () => undefined)
  await openChat(page, 801)
  await press(page, 'View details')
  await expect(page.getByText('Loading…')).toBeVisible()
  for (const text of ['They can be washed.', 'At 30 degrees.']) {
    await write(page, text)
    await expect(bubble(page, text)).toBeVisible()
  }
  expect(await countSent(sandbox)).toBe(2)
})

test('staff and bot take turns', async ({ page, sandbox }) => {
  await openChat(page, 803)
  const hosting = page.getByRole('switch', { name: 'AI hosting' })
  await expect(page.getByText('AI hosting on. Turn off to reply.')).toBeVisible()
  await hosting.click()
  await expect(composer(page)).toBeVisible()
  await hosting.click()
  await expect(page.getByText('AI hosting on. Turn off to reply.')).toBeVisible()

  // The server refuses to reopen the chat, because a colleague has just reopened it. The app shows no error.
  await openChat(page, 816)
  await sandbox.fault({ path: '/api/conversation/reception', after: true, status: 409 })
  await press(page, 'Reopen')
  await expect(composer(page)).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()

  // The chat was assigned to a colleague, and this user isn't allowed to read it any more.
  await expect.poll(async () => (await sandbox.calls('enterConversation')).length).toBe(2)
  await sandbox.fault({
    path: '/api/conversation/detail',
    status: 404,
    body: { msg: 'Ravi has it.' },
    times: 9,
  })
  await sandbox.pushFrame({ type: 'conversation_refresh', content: {} })
  await expect(page.getByText('Ravi has it.')).toBeVisible()
  await expect(composer(page)).toBeHidden()
})

test('translations that have failed, or fail later, come when the user returns', async ({
  page,
  sandbox,
}) => {
  const path = '/api/chatMessage/aiTranslate'
  await openChat(page, 801)
  await sandbox.fault({ path, status: 500 })
  const slow = await sandbox.fault({ path, hold: true, status: 500 })
  await press(page, 'Photo')
  await page.getByRole('switch', { name: 'AI translation' }).click()
  await expect(page.getByText('Translation failed')).toBeVisible()
  await expect(page.getByText('Translating…')).toHaveCount(1)
  await lookElsewhere(page)
  await slow.release()
  await expect(page.getByText('In English: And can they be washed?')).toBeVisible()
  await expect(page.getByText(/^Translat(ing|ion failed)/)).toHaveCount(0)
})

test('old errors are gone when the user comes back to a chat, or is online again', async ({
  page,
  sandbox,
}) => {
  await openChat(page, 803)
  const hosting = page.getByRole('switch', { name: 'AI hosting' })
  await sandbox.fault({ path: '/api/conversation/updateStatus', status: 400 })
  await hosting.click()
  await expect(page.getByRole('alert')).toBeVisible()
  await press(page, 'View details')
  await expect(hosting).toBeHidden()
  await page.goBack()
  await expect(hosting).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()

  // The user has refused the microphone, and allows it in the phone's settings. Then a file is chosen that is no photo.
  await openChat(page, 801)
  await page.evaluate(() => (navigator.mediaDevices.getUserMedia = () => Promise.reject(new Error())))
  await press(page, 'Voice input')
  await page.getByRole('button', { name: 'Hold to talk' }).press('Enter')
  await expect(page.getByRole('alert')).toContainText('Allow microphone access')
  await lookElsewhere(page)
  await expect(page.getByRole('alert')).toBeHidden()
  // The next error is gone when the bot has taken over, and the text field is back afterwards.
  await page.getByRole('button', { name: 'Hold to talk' }).press('Enter')
  await expect(page.getByRole('alert')).toBeVisible()
  await hosting.click()
  await expect(hosting).toBeChecked()
  await expect(page.getByRole('alert')).toBeHidden()
  await hosting.click()
  await expect(composer(page)).toBeVisible()
  await press(page, 'Photo')
  const choosing = page.waitForEvent('filechooser')
  await press(page, 'Photos')
  await (await choosing).setFiles({ name: 'list.png', mimeType: 'image/png', buffer: Buffer.from('1, 2') })
  await expect(page.getByRole('alert')).toBeVisible()
  await write(page, 'The photo follows.')
  await expect(bubble(page, 'The photo follows.')).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()

  // Earlier messages can't be loaded while the phone is offline.
  await openChat(page, 815)
  await expect(page.getByRole('heading', { name: 'Benjamin Koh' })).toBeVisible()
  await expect(page.locator('.bubble').last()).toBeInViewport()
  await page.waitForLoadState('networkidle')
  await page.context().setOffline(true)
  await page.getByRole('group', { name: 'Messages' }).evaluate((element) => element.scrollTo(0, 0))
  await expect(page.getByRole('alert')).toBeVisible()
  await page.context().setOffline(false)
  await expect(page.getByRole('alert')).toBeHidden()
})

test('earlier messages come when the user returns, also if the first answer never does', async ({ page }) => {
  await openChat(page, 815)
  await expect(page.locator('.bubble').last()).toBeInViewport()
  await page.waitForLoadState('networkidle')
  // The first request gets no answer.
  await page.route(/PreList.*lastMessageId=[1-9]/, () => undefined, { times: 1 })
  const list = page.getByRole('group', { name: 'Messages' })
  await list.evaluate((element) => element.scrollTo(0, 0))
  await expect(page.getByRole('button', { name: 'Loading…' })).toBeAttached()
  const count = await countRows(page)
  await lookElsewhere(page)
  await expect.poll(() => countRows(page)).toBeGreaterThan(count)

  // The next request fails, and the user scrolls to the very top.
  await page.route(/PreList.*lastMessageId=[1-9]/, (route) => route.abort(), { times: 1 })
  await list.evaluate((element) => element.scrollTo(0, 0))
  await expect(page.getByRole('alert')).toBeVisible()
  await list.evaluate((element) => element.scrollTo(0, 0))
  const newCount = await countRows(page)
  await lookElsewhere(page)
  await expect.poll(() => countRows(page)).toBeGreaterThan(newCount)
  await expect(page.getByRole('alert')).toBeHidden()
})

test('a message can be quoted, translated, kept and copied', async ({ page }) => {
  await openChat(page, 801)
  const message = bubble(page, 'Both 1.2 m, and 1.4 m high')
  const finger = await putFinger(page, message)
  await expect(page.getByRole('button', { name: 'Quote' })).toBeVisible()
  await finger.lift()
  await expectNoViolations(page)
  await press(page, 'Quote')
  await expect(composer(page)).toBeFocused()
  await write(page, 'That fits')
  await expect(bubble(page, 'That fits')).toContainText('Hana Sato')

  await message.click()
  await press(page, 'Translate')
  const sheet = page.getByRole('dialog', { name: 'Translate' })
  await sheet.getByRole('button', { name: 'Translate' }).click()
  await sheet.getByRole('button', { name: 'Use text' }).click()
  await expect(composer(page)).toHaveValue(/^In English: Both/)
  await composer(page).fill('')

  await message.click()
  await press(page, 'Save reply')
  await page.getByRole('textbox', { name: 'Reply name' }).fill('Sizes')
  await press(page, 'Save quick reply')
  await press(page, 'Emoji')
  await expect(page.getByRole('button', { name: '🎂' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('button', { name: '🎂' })).toBeHidden()
  // The chosen reply is shown although the button for voice messages has replaced the text field.
  await press(page, 'Voice input')
  await press(page, 'Photo')
  await press(page, 'Quick replies')
  await press(page, 'Sizes')
  await expect(composer(page)).toHaveValue('Both 1.2 m, and 1.4 m high')

  await message.click()
  await press(page, 'Copy')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Both 1.2 m, and 1.4 m high')
})

test('a chat is translated until that is switched off, and no message is paid for twice', async ({
  page,
  sandbox,
}) => {
  const translation = page.getByText('In English: And can they be washed?')
  await openChat(page, 801)
  const toggle = page.getByRole('switch', { name: 'AI translation' })
  await press(page, 'Photo')
  await toggle.click()
  await expect(translation).toBeVisible()
  const slow = await sandbox.fault({ path: '/api/chatMessage/aiTranslate', hold: true })
  const request = page.waitForRequest('**/aiTranslate')
  await sandbox.hearFrom(801, 'In warm water?')
  await request

  await toggle.click()
  await expect(translation).toBeHidden()
  await toggle.click()
  await expect(translation).toBeVisible()
  await slow.release()
  await expect(page.getByText('In English: In warm water?')).toBeVisible()

  for (const [language, text] of [
    ['Traditional Chinese', '譯文: And can they be washed?'],
    ['English', 'In English: And can they be washed?'],
  ] as const) {
    await page.getByRole('button', { name: 'Target language' }).click()
    await page.getByRole('option', { name: language }).click()
    await pressToClose(page, 'Confirm')
    await expect(page.getByText(text)).toBeVisible()
  }

  await press(page, 'Back')
  await page.locator('.windowed-row').getByRole('button', { name: 'Hana Sato' }).first().click()
  await expect(translation).toBeVisible()
  const asked = (await sandbox.writes('/api/chatMessage/aiTranslate')).map(({ body }) => JSON.stringify(body))
  expect(asked).toEqual([...new Set(asked)])
})

test('a chat is summed up while that is switched on', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await press(page, 'Photo')
  await press(page, 'Chat summary')
  const summary = page.getByRole('dialog', { name: 'Chat summary' })
  await expect(summary.getByText('Summary history')).toBeVisible()
  await expectNoViolations(page)
  const toggle = summary.getByRole('switch', { name: 'Auto summary' })
  // The summary is switched off, but reading it again fails. Until a retry, the switch would show the old state.
  await sandbox.fault({ method: 'GET', path: '/api/conversation/serviceSummary', status: 503 })
  await toggle.click()
  await expect(summary.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(toggle).toBeHidden()
  await press(page, 'Retry')
  await expect(summary.getByText('Enable chat summaries first')).toBeVisible()
  await page.context().setOffline(true)
  await toggle.click()
  await expect(summary.getByText('Connection failed')).toBeVisible()
  await page.context().setOffline(false)
  await toggle.click()
  await expect(summary.getByText('Summary history')).toBeVisible()
  await expect(summary.getByText('Connection failed')).toBeHidden()
})

test('a quoted reply on a personal account goes out under one id, and is settled by its receipt', async ({
  page,
  sandbox,
}) => {
  await openChat(page, 802)
  await bubble(page, '3 米 2，带转角').click()
  await press(page, 'Quote')
  const body = { code: 0, data: { message: { ID: 8_020_006, status: 'pending' } } }
  await sandbox.fault({ method: 'POST', path: sendPath, after: true, body })
  await write(page, '可以')
  await expect(composer(page)).toHaveValue('')
  await expect(page.getByRole('alert')).toBeHidden()
  await expect(bubble(page, '可以')).toHaveCount(1)
  expect(await countSent(sandbox)).toBe(1)

  // When the message is in the chat, the app doesn't wait for the answer to its request.
  await bubble(page, '3 米 2，带转角').click()
  await press(page, 'Quote')
  await sandbox.fault({ method: 'POST', path: sendPath, after: true, hold: true })
  await write(page, '没问题')
  await expect(bubble(page, '没问题')).toBeVisible()
  await expect(page.locator('footer').getByText('Sending…')).toBeHidden()

  await bubble(page, '3 米 2，带转角').click()
  await press(page, 'Quote')
  await sandbox.fault({ method: 'POST', path: sendPath, status: 503 })
  await write(page, '好的')
  const alert = page.getByRole('alert')
  await expect(alert).toHaveText(/^Send unconfirmed/)
  // It can also be sent again when the chat no longer shows the quoted message.
  for (let count = 1; count <= 30; count++) await sandbox.hearFrom(802, `${count} 米`)
  await page.reload()
  await expect(alert).toHaveText(/^Send unconfirmed/)
  await press(page, 'Retry')
  await expect(bubble(page, '好的')).toHaveCount(1)
  await expect(alert).toBeHidden()
  const tries = (await sandbox.writes(sendPath)).slice(1)
  expect(tries).toHaveLength(2)
  expect(new Set(tries.map(({ body }) => (body as { operationId: string }).operationId)).size).toBe(1)
})

test('a link that looks like a file shows which website it opens', async ({ page, sandbox }) => {
  await openChat(page, 801)
  await sandbox.hearFrom(801, 'https://sign-in.example/verify?fname=invoice.pdf')
  await expect(page.getByRole('link', { name: 'Attachment sign-in.example/verify' })).toBeVisible()
})

test('photos and voice messages', async ({ page, context, sandbox }) => {
  // Grant the permission now, since the browser would ask for it while the button is held.
  await context.grantPermissions(['microphone'])
  await openChat(page, 801)
  const uploadPath = '/api/file/upload'
  // The first photo can't be uploaded. The second photo can, but the message with it can't be sent.
  await sandbox.fault({ method: 'POST', path: uploadPath, status: 503 })
  await sandbox.fault({ method: 'POST', path: sendPath, status: 400 })
  const picture = await page.screenshot({ type: 'jpeg' })
  for (const [index, name] of ['window.jpg', 'door.jpg'].entries()) {
    await press(page, 'Photo')
    const choosing = page.waitForEvent('filechooser')
    await press(page, 'Photos')
    await (await choosing).setFiles({ name, mimeType: 'image/jpeg', buffer: picture })
    await expect.poll(async () => (await sandbox.calls(uploadPath)).length).toBe(index + 1)
    await expect(page.getByRole('button', { name: 'Retry' })).toHaveCount(index + 1)
  }
  // The photos are kept when the user leaves the chat, and the browser warns before the app is closed.
  await press(page, 'Back')
  const question = page.waitForEvent('dialog')
  void page.close({ runBeforeUnload: true })
  await (await question).dismiss()
  await page.locator('.windowed-row').getByRole('button', { name: 'Hana Sato' }).first().click()
  for (const count of [1, 2]) {
    await page.getByRole('button', { name: 'Retry' }).first().click()
    await expect(page.locator('.picture img')).toHaveCount(count)
  }
  await expect(page.getByRole('alert')).toBeHidden()

  await press(page, 'Voice input')
  const hold = page.getByRole('button', { name: 'Hold to talk' })
  await hold.hover()
  await page.mouse.down()
  await expect(page.getByText('Release to send. Slide up to cancel')).toBeVisible()
  await page.mouse.move(195, 600, { steps: 4 })
  await expect(page.getByText('Release to cancel')).toBeVisible()
  await page.mouse.up()
  await expect(page.locator('audio')).toHaveCount(0)

  await hold.hover()
  await page.mouse.down()
  await expect(page.getByText('Release to send. Slide up to cancel')).toBeVisible()
  // Recordings under a second are refused. On a busy machine, recording begins late, so hold longer.
  await page.waitForTimeout(4000)
  await page.mouse.up()
  await expect(page.locator('audio')).toHaveCount(1)

  // The user loses the right to reply while recording, and the button disappears.
  await expect(hold).toBeEnabled()
  await hold.hover()
  await page.mouse.down()
  await expect(page.getByText('Release to send. Slide up to cancel')).toBeVisible()
  const body = { code: 0, data: { permissions: { canReply: false } } }
  await sandbox.fault({ path: '/api/conversation/detail', body })
  await sandbox.pushFrame({ type: 'conversation_refresh', content: { conversationId: 801 } })
  await expect(page.getByText('Release to send. Slide up to cancel')).toBeHidden()
})

test('the native customer service tells the result of each reply', async ({ page, sandbox }) => {
  await openChat(page, 807)
  await write(page, '可以的')
  const row = page.locator('.msg').filter({ hasText: '可以的' })
  await expect(row).toContainText('Delivery unconfirmed')
  // The same words aren't sent again while it is unknown whether they were sent.
  await write(page, '可以的')
  await expect(page.getByRole('alert')).toContainText('Send result unknown')
  // A new message from the customer changes nothing about that.
  await sandbox.hearFrom(807, '在吗？')
  await expect(bubble(page, '在吗？')).toBeVisible()
  await expect(page.getByRole('alert')).toContainText('Send result unknown')
  await expect(row).toContainText('Sent', { timeout: 15_000 })
  await press(page, 'Send')
  await expect(row).toHaveCount(2)
  await expect(page.getByRole('alert')).toBeHidden()

  // The server refuses a reply that the chat already shows. The reason stays where the user writes the next one, until
  // the customer writes.
  await page.route(/wechatKfNativeSendResult/, (route) => {
    const operationId = new URL(route.request().url()).searchParams.get('operationId')
    const data = { operationId, status: 'failed', errorCode: 'NATIVE_KF_WINDOW_EXPIRED' }
    return route.fulfill({ json: { code: 400, data } })
  })
  await write(page, '好的')
  await expect(page.getByRole('alert')).toContainText('The 48-hour window has closed')
  await sandbox.hearFrom(807, '还有货吗？')
  await expect(page.getByRole('alert')).toBeHidden()

  await openChat(page, 809)
  // Reload the app. Otherwise the field of the previous chat is still there for a moment, and could get the text.
  await page.reload()
  await write(page, '可以的')
  const refusal = page.getByText('Reply quota used up. Wait for a new customer message.')
  await expect(refusal).toBeVisible()
  // The reason stays as long as the reply waits in the field.
  await lookElsewhere(page)
  await expect(refusal).toBeVisible()
  await composer(page).fill('')
  await expect(refusal).toBeHidden()
})

test('a template reaches whoever wrote long ago, for a price that is told', async ({ page, sandbox }) => {
  // The price is valid for a minute. A phone whose clock is wrong must not take it for expired.
  await page.clock.install({ time: Date.now() + 3_600_000 })
  await openChat(page, 805)
  await press(page, 'Send template')
  const sheet = page.getByRole('dialog', { name: 'Send template' })
  await expect(sheet.getByText('Estimated cost')).toBeVisible()
  await expectNoViolations(page)
  const confirm = sheet.getByRole('button', { name: 'Confirm & send' })
  await expect(confirm).toBeDisabled()
  // The price expires, and a new one can't be had at first.
  await page.clock.fastForward(60_000)
  const state = sheet.getByRole('status')
  await expect(state).toContainText('Cost estimate expired. Refresh it')
  const quotes = '/api/billing/whatsapp-template/quote'
  await sandbox.fault({ path: quotes, body: { code: 7, msg: 'Billing is closed' } })
  await press(sheet, 'Retry')
  await expect(state).toContainText('Billing is closed')
  await press(sheet, 'Retry')
  await expect(sheet.getByText('Estimated cost')).toBeVisible()
  for (const custom of await sheet.getByRole('radio', { name: 'Custom' }).all()) await custom.click()
  for (const value of await sheet.getByRole('textbox').all()) await value.fill('Friday')
  // Enter must not send the template.
  await sheet.getByRole('textbox').last().press('Enter')
  // The template is sent, but the answer is lost. The app finds the message in the chat and closes the sheet, so that
  // the user doesn't send and pay twice.
  await sandbox.fault({ method: 'POST', path: sendPath, cut: true, after: true })
  await confirm.click()
  await expect(sheet).toBeHidden()
  await expect(page.locator('.bubble').filter({ hasText: 'Friday' })).toHaveCount(1)
})

test('a template can be sent after the user has bought the missing points elsewhere', async ({ page }) => {
  await openChat(page, 805)
  const quotes = /whatsapp-template\/quote/
  const templates = /aliChatapp\/template\/list/
  const customer = /customerBaseInfo/
  for (const path of [quotes, templates, customer]) await page.route(path, (route) => route.abort())
  await press(page, 'Send template')
  const retry = page.getByRole('dialog').getByRole('button', { name: 'Retry' })
  await expect(retry).toBeVisible()
  // What couldn't be loaded is loaded again when the user returns: first the templates, then the customer and the price.
  await lookElsewhere(page, () => page.unroute(templates))
  await expect(page.getByText('Template variables')).toBeVisible()
  const problem = page.getByText('Profile unavailable. Retry')
  await expect(problem).toBeVisible()
  await lookElsewhere(page, () => page.unroute(customer))
  await expect(problem).toBeHidden()
  await expect(retry).toBeVisible()
  const refuse = async () => {
    await page.route(quotes, async (route) => {
      const response = await route.fetch()
      const { data } = (await response.json()) as { data: object }
      await route.fulfill({ json: { code: 0, data: { ...data, canSend: false, denyCode: 'POINTS' } } })
    })
  }
  await lookElsewhere(page, refuse)
  await expect(page.getByText('Buy points on desktop')).toBeVisible()
  await lookElsewhere(page, () => page.unroute(quotes))
  await expect(page.getByText('Buy points on desktop')).toBeHidden()
  await expect(page.getByText('Estimated cost')).toBeVisible()
})

test('the hours of the bot are changed where it answers', async ({ page, sandbox }) => {
  // This chat uses WeChat's own customer service. The server may not have its channels among the others.
  await sandbox.fault({ path: '/api/v1/chatChannel/*', status: 404, times: 9 })
  await openChat(page, 806)
  await page.getByRole('switch', { name: 'AI hosting' }).click()
  await page.getByRole('button', { name: /^Work hours/ }).click()
  const sheet = page.getByRole('dialog', { name: 'Bot hours' })
  const schedule = sheet.getByRole('switch', { name: 'Enable schedule' })
  await expect(schedule).toBeVisible()
  await expectNoViolations(page)
  await schedule.click()
  await sheet.getByRole('button', { name: 'Save' }).click()
  await expect(sheet).toBeHidden()
  await expect(page.getByRole('button', { name: 'Work hours: Not set' })).toBeVisible()
})
