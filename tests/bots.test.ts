import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, type Sandbox, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const address = (query: string) => `/pages/resource-detail/index?resource=bots${query}`
const openBot = async (page: Page, id: string, step = 0) => {
  await openSignedIn(page, address(`&id=${id}&step=${step}`))
  await expect(page.getByRole('listitem').first()).toBeVisible()
}
const proxy = '/api/bot/durivev/proxy/api/v1'
const writesTo = async (sandbox: Sandbox, path: string) =>
  (await sandbox.writes(path)).map(({ body }) => body as Record<string, unknown>)

test('a new bot is named, given a voice and knowledge, and answers its first customer', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/resource/index?resource=bots')
  await press(page, 'Add')
  await expect(page.getByText('Quill 3 Pro')).toBeVisible()
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toHaveText('Enter bot name')
  await field(page, 'Name').fill('Astrid')
  await expectNoViolations(page)
  await press(page, 'Save & next')

  await expect(page.getByRole('heading', { name: 'Service persona' })).toBeVisible()
  await expect(field(page, 'Persona prompt')).toHaveValue(/^You are a friendly, professional/)
  await press(page, 'Write with AI')
  await field(page, 'Requirements').fill('We sell curtains')
  await press(page, 'Generate')
  await expect(page.getByRole('dialog').getByRole('textbox', { name: 'Persona prompt' })).toHaveValue(
    /curtains/,
  )
  await expectNoViolations(page)
  await press(page, 'Use persona')
  await expect(page.getByText('Local draft')).toBeVisible()
  // A text that is too long is refused, not shortened.
  const persona = await field(page, 'Persona prompt').inputValue()
  await field(page, 'Persona prompt').fill('Be kind. '.repeat(700))
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toHaveText('Shorten it to 6000 characters')
  await expect(field(page, 'Persona prompt')).toHaveValue('Be kind. '.repeat(700))
  await field(page, 'Persona prompt').fill(persona)
  await page.getByRole('switch', { name: 'Merge messages' }).click()
  await expectNoViolations(page)
  await press(page, 'Save & next')

  await expect(page.getByRole('heading', { name: 'Business knowledge' })).toBeVisible()
  await page.getByRole('button', { name: 'Scope No knowledge base' }).click()
  await page.getByRole('dialog').getByText('Selected knowledge').click()
  await press(page, 'Confirm')
  await page.getByRole('checkbox', { name: 'Care and washing' }).click()
  await expectNoViolations(page)
  await press(page, 'Save & next')

  await expect(page.getByText('Selected knowledge')).toBeVisible()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Publish')
  await expect(page.getByText('AI Bot configuration saved')).toBeVisible()
  await expect(page.getByRole('tab', { name: 'AI Bot' })).toBeVisible()
  expect(await page.evaluate(() => (history.state as { depth: number }).depth)).toBe(0)
  const [created, ...others] = await writesTo(sandbox, `${proxy}/agents`)
  expect(created).toMatchObject({ name: 'Astrid', config: { agent_mode: 'smart-reasoning' } })
  expect(others[0]?.config).toMatchObject({ agent_mode: 'quick-answer', kb_selection_mode: 'none' })
  expect(others.at(-1)?.config).toMatchObject({
    system_prompt: expect.stringContaining('curtains'),
    kb_selection_mode: 'selected',
    knowledge_bases: ['kb-care'],
    temperature: 0.3,
  })

  await page.goto('/#/pages/resource-detail/index?resource=channels&id=901')
  await press(page, 'Change · Service bot')
  await page.getByRole('radio', { name: 'Astrid' }).click()
  await press(page, 'Save assignment')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await sandbox.errand('Ask')
  await page.goto('/#/pages/inbox/index')
  await expect(page.getByText(/^Wash linen curtains at 30/)).toBeVisible()
})

test('a lost answer makes no second bot, and what was typed waits for the next try', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address(''))
  await expect(page.getByText('Quill 3 Pro')).toBeVisible()
  await field(page, 'Name').fill('Astrid')
  // The server makes the bot, but its answer is lost, and the list of bots can't be read either.
  await sandbox.fault({ method: 'POST', path: `${proxy}/agents`, cut: true, after: true })
  const { release } = await sandbox.fault({ method: 'GET', path: `${proxy}/agents`, hold: true })
  await press(page, 'Save & next')
  await sandbox.fault({ method: 'GET', path: `${proxy}/agents`, status: 503 })
  await release()
  await expect(page.getByRole('alert')).toHaveText(/^No confirmation arrived/)
  await page.getByRole('button', { name: 'Back', exact: true }).first().click()
  await press(page, 'Keep editing')

  await press(page, 'Save & next')
  await expect(page.getByRole('heading', { name: 'Service persona' })).toBeVisible()
  // The sandbox doesn't log requests whose answer was cut, such as the POST.
  const writes = await sandbox.writes(`${proxy}/agents`)
  expect(writes.map(({ method }) => method)).toEqual(['PUT'])
})

test('a new bot keeps the persona that was written after its first settings had failed', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, address(''))
  await expect(page.getByText('Quill 3 Pro')).toBeVisible()
  await field(page, 'Name').fill('Astrid')
  await sandbox.fault({ method: 'PUT', path: `${proxy}/agents/*`, status: 502 })
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toHaveText(/^Some settings were saved/)
  await page.getByRole('button', { name: 'Persona' }).click()
  await field(page, 'Persona prompt').fill('Never promise a discount.')
  await page.getByRole('button', { name: 'Publish' }).first().click()
  await press(page, 'Try a test chat')
  // Wait for the test chat, which opens once the bot is saved. Before that, Back would leave the editor.
  await expect(page.getByRole('heading', { name: 'Test chat' })).toBeVisible()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await press(page, 'Publish')
  await expect(page.getByText('AI Bot configuration saved')).toBeVisible()
  const configs = (await writesTo(sandbox, `${proxy}/agents/`)).map(({ config }) => config)
  expect(configs).toHaveLength(3)
  expect(configs.at(-1)).toMatchObject({
    agent_mode: 'quick-answer',
    system_prompt: 'Never promise a discount.',
  })
})

test('a persona that was typed is replaced only after a question, and a generated one at once', async ({
  page,
  sandbox,
}) => {
  await openBot(page, 'agent-trends', 1)
  const persona = field(page, 'Persona prompt')
  await press(page, 'Write with AI')
  await field(page, 'Requirements').fill('We sell curtains')
  const use = async (content: string) => {
    await sandbox.fault({ path: '/api/bot/persona/generate', body: { code: 0, data: { content } } })
    await press(page, 'Generate')
    await press(page, 'Use persona')
  }
  await use('First')
  await expect(persona).toHaveValue('First')
  await press(page, 'Write with AI')
  await use('Second')
  await expect(persona).toHaveValue('Second')
  await persona.fill('By hand')
  await press(page, 'Write with AI')
  await use('Third')
  await press(page, 'Discard changes')
  await expect(persona).toHaveValue('Third')
})

test('a long persona from elsewhere can be corrected, but not become longer', async ({ page, sandbox }) => {
  const config = {
    model_id: 'model-quill',
    kb_selection_mode: 'none',
    system_prompt: 'Be kind. '.repeat(700),
  }
  await sandbox.fault({
    method: 'GET',
    path: `${proxy}/agents/agent-trends`,
    times: 9,
    body: { success: true, data: { id: 'agent-trends', name: 'Trends', config } },
  })
  await openBot(page, 'agent-trends', 1)
  await field(page, 'Persona prompt').fill('Be kind. '.repeat(701))
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toHaveText('Shorten it to 6300 characters')
  await field(page, 'Persona prompt').fill('Be kind. '.repeat(699))
  await press(page, 'Save & next')
  await expect(page.getByText('Business knowledge')).toBeVisible()
})

test('persona, replies and skills are saved each for itself, whatever colleagues and servers do', async ({
  page,
  sandbox,
}) => {
  await openBot(page, 'agent-trends', 1)
  const flag = (name: string) => page.getByRole('switch', { name })
  await flag('Merge messages').click()
  // Meanwhile, a colleague has saved another persona. The user must be warned before replacing it.
  await field(page, 'Persona prompt').fill('Mine')
  const config = { model_id: 'model-quill', rerank_model_id: 'model-rerank', system_prompt: 'Theirs' }
  await sandbox.fault({
    method: 'GET',
    path: `${proxy}/agents/agent-trends`,
    times: 2,
    body: { success: true, data: { id: 'agent-trends', name: 'Trends', config } },
  })
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toContainText('Saving again replaces their version')
  await expect(field(page, 'Persona prompt')).toHaveValue('Mine')
  // The server saves the bot, but its answer lacks the bot. The form must not become empty.
  const empty = { success: true, data: {} }
  await sandbox.fault({ method: 'PUT', path: `${proxy}/agents/agent-trends`, after: true, body: empty })
  await press(page, 'Save & next')
  await expect(page.getByText('Business knowledge')).toBeVisible()
  expect(await writesTo(sandbox, '/api/bot/durivev/agent-trends')).toEqual([
    { enableParagraphSplit: 1, enableInputMerge: 1, enableWebSearch: 1 },
  ])
  await press(page, 'Previous')
  await expect(field(page, 'Persona prompt')).toHaveValue('Mine')
  await flag('Web search').click()
  await press(page, 'Save & next')
  await press(page, 'Previous')
  // Try to switch web search on again. The bot has no search provider, so the server leaves it off.
  await flag('Web search').click()
  await press(page, 'Save & next')
  await expect(page.getByRole('alert')).toHaveText(/^Some settings were saved.* could not be confirmed/)
  await expect(flag('Split answers')).toBeDisabled()
  await press(page, 'Reload settings')
  await expect(flag('Split answers')).toBeEnabled()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('the error about a picture is gone once the user has gone on without it', async ({ page }) => {
  await openBot(page, 'agent-linnea')
  const choosing = page.waitForEvent('filechooser')
  await press(page, 'Change avatar')
  await (await choosing).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('broken') })
  await expect(page.getByRole('alert')).toBeVisible()
  await press(page, 'Save & next')
  await press(page, 'Previous')
  await expect(field(page, 'Name')).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('of a family a bot has one skill, and new ones show when one comes back from them', async ({
  page,
  sandbox,
}) => {
  await openBot(page, 'agent-linnea', 2)
  const skill = (name: string) => page.getByRole('checkbox', { name })
  await expect(skill('售后转人工')).toBeChecked()
  await skill('Human handoff').click()
  await press(page, 'Cancel')
  await expect(skill('Human handoff')).not.toBeChecked()
  await skill('Human handoff').click()
  // While the question is open, a colleague adds a skill, and the user returns from another app.
  await lookElsewhere(page, async () => {
    const other = await page.context().newPage()
    await other.goto(page.url())
    await other.getByRole('checkbox', { name: 'Our tone' }).click()
    await press(other, 'Save & next')
    await expect(other.getByText('Ready to go live?')).toBeVisible()
    await other.close()
  })
  await expect(skill('Our tone')).toBeChecked()
  await press(page, 'Confirm')
  await expect(skill('售后转人工')).not.toBeChecked()
  // When the user comes back from the page with the skills, the app loads the bot again. Delay the answer until the
  // next save is done.
  const bot = `${proxy}/agents/agent-linnea`
  const late = await sandbox.fault({ method: 'GET', path: bot, after: true, hold: true })
  const reading = page.waitForResponse(`**${bot}`)
  await press(page, 'Manage')
  await expect(page.getByRole('tab', { name: 'Skills' })).toBeVisible()
  await page.goBack()
  await page.getByRole('button', { name: 'Scope All knowledge' }).click()
  await page.getByRole('dialog').getByText('No knowledge base').click()
  await press(page, 'Confirm')
  await page.getByRole('searchbox').fill('tone')
  await press(page, 'Save & next')
  await expect(page.getByText('Ready to go live?')).toBeVisible()
  const { items } = (await writesTo(sandbox, '/api/skills/agent-bindings')).at(-1) ?? {}
  expect(items).toHaveLength(5)
  await late.release()
  await reading
  await expect(page.getByText('No knowledge base')).toBeVisible()
  await press(page, 'Previous')
  await expect(page.getByRole('searchbox')).toHaveValue('tone')
})

test('a bot is tried out as it was saved, also after an answer has failed', async ({ page, sandbox }) => {
  await sandbox.fault({
    path: '/api/chatChannel/listWithBotName',
    body: { code: 0, data: { channels: null, total: 0 } },
  })
  await openBot(page, 'agent-linnea', 3)
  await expect(page.getByText('Channels')).toBeVisible()
  const ask = async (question: string) => {
    await field(page, 'Test question').fill(question)
    await press(page, 'Send')
  }
  await press(page, 'Try a test chat')
  await expectNoViolations(page)
  await page.getByRole('button', { name: 'What services can you help with?' }).click()
  await expect(field(page, 'Test question')).toHaveValue('What services can you help with?')
  await ask('refuse this')
  await expect(page.getByRole('alert')).toHaveText('Not enough points for an answer')
  await expect(field(page, 'Test question')).toHaveValue('refuse this')

  // Back closes the test chat. When the user opens it again, it still has the same conversation.
  await page.goBack()
  await press(page, 'Try a test chat')
  await expect(page.getByText('refuse this')).toBeVisible()

  const answers = page.locator('.bubble.is-ai')
  await ask('Take your time')
  await press(page, 'Stop')
  await expect(field(page, 'Test question')).toBeEnabled()
  await ask('How do I wash linen curtains?')
  await expect(answers.last()).toHaveText(/^Wash linen curtains at 30 °C.*creases\.$/)
  await expect(answers.nth(1)).not.toContainText('A colleague')
  await ask('break off')
  await expect(page.getByRole('alert')).toBeVisible()
  await expectNoViolations(page)
  await press(page, 'Clear')
  await expect(answers).toHaveCount(0)
  await ask('Third question')
  await expect(answers).toContainText('Third question')
  expect(await writesTo(sandbox, `${proxy}/sessions`)).toHaveLength(2)
})

test('channels that can’t be counted are no problem in the other steps', async ({ page, sandbox }) => {
  await sandbox.fault({ path: '/api/chatChannel/listWithBotName', status: 503 })
  await openBot(page, 'agent-linnea', 3)
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await press(page, 'Previous')
  await expect(page.getByRole('heading', { name: 'Business knowledge' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Retry' })).toHaveCount(0)
})
