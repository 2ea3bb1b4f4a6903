import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { expectError, field, press } from './controls'
import { setClock, swipe } from './phone'

const root = '/api/skills'
const card = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) })
const openCatalogue = (page: Page, account?: string) => openSignedIn(page, '/pages/skills/index', account)
const openSkill = (page: Page, id: number, account?: string) =>
  openSignedIn(page, `/pages/skills/index?id=${id}`, account)
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true, level: 2 })
const beside = (page: Page) => page.mouse.click(10, 10)

/** A colleague saves the same skill, in another window. */
async function saveElsewhere(page: Page, rules: string) {
  const other = await page.context().newPage()
  await other.goto(page.url())
  await field(other, rules).fill('Theirs')
  await press(other, 'Save')
  await expect(other.getByText('Saved', { exact: true })).toBeVisible()
  await other.close()
}

test('back from a skill, search, filter and place are as they were', async ({ page }) => {
  await openCatalogue(page)
  await expect(page.getByText('Total 24')).toBeVisible()
  await expectNoViolations(page)
  await page.getByRole('searchbox').fill('the')
  await expect(page.getByText('Total 10')).toBeVisible()
  await page.getByRole('button', { name: /^Status/ }).click()
  await page.getByRole('listbox').getByText('Published').click()
  await press(page, 'Confirm')
  await expect(page.getByText('Total 8')).toBeVisible()
  const last = card(page, 'Smart quotation')
  await last.scrollIntoViewIfNeeded()
  const place = await page.evaluate(() => scrollY)
  await last.click()
  await expect(heading(page, 'Smart quotation')).toBeVisible()
  await expect(page.getByText('System managed · Read only')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Use template' })).toHaveCount(0)
  await press(page, 'Writing guide')
  await page.goBack()
  await expect(last).toBeInViewport()
  expect(await page.evaluate(() => scrollY)).toBe(place)
  await expect(page.getByRole('searchbox')).toHaveValue('the')
  // The writing guide stays open from skill to skill.
  await card(page, 'Human handoff').click()
  await expect(page.getByRole('button', { name: 'Writing guide', expanded: true })).toBeVisible()
})

test('what a colleague saved meanwhile doesn’t take the text away', async ({ page, sandbox }) => {
  await openSkill(page, 201)
  const rules = field(page, 'Handoff rules')
  await expect(rules).toHaveValue(/^When to hand off/)
  await expectNoViolations(page)
  await press(page, 'Writing guide')
  await press(page, 'Team selection rule')
  await expect(rules).toHaveValue(/order number\.\nChoose only among the candidate teams/)
  await expectNoViolations(page)

  await saveElsewhere(page, 'Handoff rules')
  await rules.fill('Ours')
  await press(page, 'Save')
  await expectError(
    page,
    'Somebody else has just changed this, too. Saving again replaces their version. To read it first, copy yours and reopen this.',
  )
  await expect(rules).toHaveValue('Ours')

  // The draft is saved, but publishing fails.
  await sandbox.fault({ path: `${root}/201/publish`, status: 503 })
  await press(page, 'Publish')
  await expectError(page, 'Draft saved, but publishing failed. Try again later.')
  await expect(page.getByRole('button', { name: 'Save', exact: true })).toBeDisabled()
  // This time publishing works, but the answer is lost.
  await sandbox.fault({ path: `${root}/201/publish`, after: true, cut: true })
  await press(page, 'Publish')
  await expect(page.getByText('v7 ·')).toBeVisible()
  // The sandbox doesn't log requests whose answer was cut.
  const writes = await sandbox.writes(`${root}/201`)
  expect(writes.map(({ method }) => method).join(' ')).toBe('PUT PUT POST')

  // A colleague saves the draft after the user's save and before its publication. The app must not publish the
  // colleague's changes before the user has seen them.
  await rules.fill('Ours again')
  const draft = { method: 'PUT', path: `${root}/201/draft` }
  const { release } = await sandbox.fault({ ...draft, after: true, hold: true })
  const sent = page.waitForRequest((request) => request.method() === 'PUT')
  await press(page, 'Publish')
  await sent
  await saveElsewhere(page, 'Handoff rules')
  await release()
  await expectError(page, 'Somebody else has just changed this. Check it and try again.')
  await expect(rules).toHaveValue('Theirs')

  await press(page, 'Versions')
  await expect(page.getByRole('dialog').getByText('Ours')).toBeVisible()
  await expectNoViolations(page)
})

test('disabling and syncing leave alone what is being written', async ({ page, sandbox }) => {
  await openCatalogue(page)
  await card(page, '面料手册').click()
  const rules = field(page, 'Material delivery rules')
  await rules.fill('🧵'.repeat(6000))
  await expect(page.getByText('6000 / 6000')).toBeVisible()
  await saveElsewhere(page, 'Material delivery rules')
  await press(page, 'Retry sync')
  await expect(page.getByRole('button', { name: 'Retry sync' })).toHaveCount(0)
  await press(page, 'Disable')
  await expectNoViolations(page)
  // The server disables the skill, but answers with an error.
  await sandbox.fault({
    path: '/api/skills/*',
    after: true,
    status: 500,
    body: { msg: 'skill_operation_failed' },
  })
  await press(page, 'Confirm')
  await expect(page.getByRole('main').getByText('Disabled')).toBeVisible()
  await rules.press('End')
  await rules.pressSequentially('!')
  await expectError(page, 'Shorten it to 6000 characters')
  await page.goBack()
  await press(page, 'Keep editing')
  await press(page, 'Cancel')
  await press(page, 'Keep editing')
  await press(page, 'Save')
  await expect(page.getByText('Saving again replaces their version')).toBeVisible()
  await press(page, 'Save')
  await expect(page.getByText('Fill required fields')).toBeVisible()
  await rules.press('Backspace')
  await press(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
})

test('a skill doesn’t show the error of what was tried before', async ({ page, sandbox }) => {
  await openSkill(page, 201)
  await sandbox.fault({ path: '/api/skills/201/disable', status: 403, body: {} })
  await press(page, 'Disable')
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await field(page, 'Handoff rules').fill('Ask first')
  await sandbox.fault({ method: 'PUT', path: '/api/skills/201/draft', status: 403 })
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toHaveCount(1)
  // The text still isn't saved, so the reason stays.
  await press(page, 'Versions')
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('alert')).toHaveCount(1)
  await press(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)

  await sandbox.fault({ path: '/api/skills/201/disable', status: 403, body: {} })
  await press(page, 'Disable')
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await swipe(page, page.getByRole('heading', { level: 2 }).first(), 0, 200)
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a skill with its template’s long description can be saved, and shows its tasks once each', async ({
  page,
  sandbox,
}) => {
  await openSkill(page, 214)
  await expect(page.getByText(/would suit them better\.$/)).toBeVisible()
  await field(page, 'Follow-up rules & tone').fill('Once, on the morning before.')
  await press(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.getByRole('tab', { name: 'Tasks' }).click()
  await expect(page.getByText('Hello Hana Sato')).toBeVisible()
  await expectNoViolations(page)
  await expect(async () => {
    await page.mouse.wheel(0, 9000)
    await expect(page.getByText('All loaded')).toBeVisible({ timeout: 500 })
  }).toPass()

  // The tasks are still there, even if they can't be loaded again.
  await page.getByRole('tab', { name: 'Policy' }).click()
  await sandbox.fault({ path: '/api/proactiveFollowUp/tasks', status: 403 })
  await page.getByRole('tab', { name: 'Tasks' }).click()
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(page.getByText('Hello Hana Sato')).toBeVisible()
})

test('a blank skill survives a tap, a refusal and a cut line, and is made once', async ({
  page,
  sandbox,
}) => {
  await openCatalogue(page)
  await press(page, 'New skill')
  await expectNoViolations(page)
  await press(page, 'Next')
  await field(page, 'Skill name').fill('Qorvik advice')
  const prompt = 'Measure twice. '.repeat(400).trim()
  await field(page, 'System prompt').fill(prompt)
  await beside(page)
  await press(page, 'Keep editing')

  await press(page, 'Choose services')
  const picker = page.getByRole('dialog', { name: 'Choose services' })
  await expect(picker.getByRole('checkbox', { name: /物流查询/ })).toBeDisabled()
  await picker.getByRole('searchbox').fill('free day')
  await expect(picker.getByRole('checkbox')).toHaveCount(1)
  await picker.getByRole('checkbox', { name: /^Visits/ }).click()
  await expectNoViolations(page)
  await press(picker, 'Select')
  await expect(page.getByText('calendar', { exact: true })).toBeVisible()
  await expectNoViolations(page)

  // The server refuses the skill, because its name contains the platform's name, "Qorvik".
  await press(page, 'Publish')
  await expectError(page, 'Creation failed. Entries kept; retry.')
  await field(page, 'Skill name').fill('Measuring')
  await sandbox.fault({ path: `${root}/blank`, after: true, cut: true })
  await press(page, 'Publish')
  await expectError(page, 'Creation unconfirmed. Retry this form.')
  await expect(field(page, 'System prompt')).toBeDisabled()
  await expect(field(page, 'System prompt')).toHaveValue(prompt)
  await sandbox.fault({ path: `${root}/215`, status: 503 })
  await press(page, 'Publish')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // The skill was made. Only reading it has failed.
  await press(page, 'Retry')
  await expect(heading(page, 'Measuring')).toBeVisible()
  await press(page, 'Edit skill')
  await field(page, 'Skill name').press('Enter')
  await field(page, 'Description').fill('How to measure')
  await sandbox.fault({ method: 'PUT', path: `${root}/215/draft`, status: 403 })
  await press(page, 'Publish')
  await expect(page.getByRole('dialog').getByRole('alert')).toBeVisible()
  await press(page, 'Publish')
  await expect(page.getByText('v2 ·')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('Total 25')).toBeVisible()
  await expect(card(page, 'Measuring')).toHaveCount(1)
})

test('of two templates the last one chosen counts, and a lost answer makes no second skill', async ({
  page,
  sandbox,
}) => {
  await openCatalogue(page)
  await press(page, 'New skill')
  await page.getByRole('radio', { name: /^Use a template/ }).click()
  await press(page, 'Next')
  const first = await sandbox.fault({ path: '/api/skill-templates/qorvik-human-handoff', hold: true })
  await page.getByRole('radio', { name: /^Human handoff/ }).click()
  await page.getByRole('radio', { name: /^Create sales leads/ }).click()
  await first.release()
  await expectNoViolations(page)
  // If a template can't be read, the user taps it again.
  await sandbox.fault({ path: '/api/skill-templates/qorvik-human-handoff', status: 500 })
  await page.getByRole('radio', { name: /^Human handoff/ }).click()
  await expect(page.getByRole('alert')).toBeVisible()
  await page.getByRole('radio', { name: /^Human handoff/ }).click()
  await expect(page.getByRole('button', { name: 'Next' })).toBeEnabled()
  await page.getByRole('radio', { name: /^Create sales leads/ }).click()
  // After the first tap, "Create" takes the place of "Next". Stop the page's clock, so that the second tap follows at
  // once: it must not create a skill.
  await setClock(page, 1e9)
  await page.getByRole('button', { name: 'Next' }).dblclick()
  await expect(page.getByText('Inherits: Create sales leads')).toBeVisible()
  await field(page, 'Skill name').click()
  await field(page, 'Skill name').fill('Big windows')
  await expectNoViolations(page)
  await sandbox.fault({ path: `${root}/from-template`, after: true, cut: true })
  await press(page, 'Create')
  await expect(heading(page, 'Big windows')).toBeVisible()
  await expect(field(page, 'Sales lead qualification rules')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('Total 25')).toBeVisible()
})

test('whoever may edit but not publish makes skills from templates', async ({ page, sandbox }) => {
  await openSignedIn(
    page,
    '/pages/skills/index?template=qorvik-voice-message-sender',
    'daniel.koh@kestwyn.example',
  )
  await press(page, 'Use template')
  // The server refuses names that contain the platform's name.
  await field(page, 'Skill name').fill('Qorvik voice')
  await press(page, 'Create')
  await expectError(page, 'Creation failed. Entries kept; retry.')
  await field(page, 'Skill name').fill('Voice replies')
  // After a lost answer, the user can still choose another name.
  await sandbox.fault({ path: `${root}/from-template`, status: 503 })
  await press(page, 'Create')
  await expectError(page, 'Creation unconfirmed. Retry this form.')
  await field(page, 'Skill name').fill('Spoken replies')
  await press(page, 'Create')
  await expect(heading(page, 'Spoken replies')).toBeVisible()
  await press(page, 'Remove Text-to-speech MCP')
  await press(page, 'Save')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Add Text-to-speech MCP' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Publish' })).toBeDisabled()
  await expect(page.getByRole('button', { name: 'Disable' })).toHaveCount(0)
})
