import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, type Sandbox, test } from './fixtures'
import { field, press, pressToClose } from './controls'

/** Opens the form for a new campaign of this kind, sent from a personal account. */
const open = async (page: Page, kind: string) => {
  await openSignedIn(page, `/pages/campaign/index?type=${kind}`)
  await page.getByRole('button', { name: /^WeChat \(International/ }).click()
  await page.getByRole('radio', { name: '凯思文窗饰' }).click()
  await press(page, 'Next')
  await field(page, 'Campaign name').fill('By itself')
}
const agreeAndSave = async (page: Page) => {
  await page.getByRole('checkbox', { name: /^I have read/ }).click()
  await press(page, 'Confirm')
  await press(page.getByRole('alertdialog'), 'Confirm')
}
const sentBody = async (sandbox: Sandbox) => {
  await expect.poll(async () => (await sandbox.calls('/api/v1/marketing/campaign')).at(-1)).toBeDefined()
  const writes = await sandbox.writes('/api/v1/marketing/campaign')
  return writes.at(-1)?.body as Record<string, unknown>
}

test('a corrected tier keeps its words, and whoever was taken out stays out', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/campaign/index?id=398&view=edit')
  await page.getByRole('button', { name: 'View customers' }).last().click()
  const people = page.getByRole('dialog')
  await people
    .getByRole('button', { name: /^Delete/ })
    .first()
    .click()
  await expect(people.getByText('Restore excluded (1)')).toBeVisible()
  await expectNoViolations(page)
  await press(people, 'Close')

  await press(page, 'Edit')
  await field(page, 'Tier name 1').fill('Resting')
  await field(page, 'Start day 2').fill('20')
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toContainText('Each tier starts later')
  await field(page, 'Start day 2').fill('75')
  await expectNoViolations(page)
  await press(page, 'Save')
  await expect(page.getByText('Showroom customers · v4')).toBeVisible()
  await expect(page.getByText('Resting')).toBeVisible()
  await expectNoViolations(page)
  await agreeAndSave(page)
  await expect(page).toHaveURL(/pages\/marketing/)

  const { dormantTierMessages, removedCustomerIds, filterRule } = await sentBody(sandbox)
  const [first, second] = dormantTierMessages as { tierId: number; messages: { content: string }[] }[]
  expect(first?.messages[0]?.content).toContain('It has been a while')
  expect(second?.messages[0]?.content).toContain('Is the room you asked about')
  expect(removedCustomerIds).toHaveLength(1)
  expect(filterRule).toBeUndefined()
})

test('a search among silent customers goes on in the next tier', async ({ page }) => {
  await openSignedIn(page, '/pages/campaign/index?id=398&view=edit')
  const sheet = page.getByRole('dialog')
  const excluded = sheet.getByRole('switch', { name: 'Show excluded' })
  await page.getByRole('button', { name: 'View customers' }).first().click()
  await sheet.getByRole('searchbox').fill('nobody')
  await excluded.click()
  await expect(sheet.getByText('No matches')).toBeVisible()
  await press(sheet, 'Close')
  await page.getByRole('button', { name: 'View customers' }).last().click()
  await expect(sheet.getByRole('searchbox')).toHaveValue('nobody')
  await expect(excluded).toBeChecked()
  await expect(sheet.getByText('No matches')).toBeVisible()
})

test('words stay with their tier also when nobody knows whether its scheme was stored', async ({
  page,
  sandbox,
}) => {
  const schemes = '/api/v1/marketing/dormant-schemes'
  await openSignedIn(page, '/pages/campaign/index?id=398&view=edit')
  await press(page, 'Edit')
  await field(page, 'Tier name 1').fill('Resting')
  const lost = await sandbox.fault({
    method: 'PUT',
    path: `${schemes}/41`,
    status: 503,
    after: true,
    hold: true,
  })
  const sending = page.waitForRequest((request) => request.method() === 'PUT')
  await press(page, 'Save')
  await sending
  // The app then reads the schemes to check whether the change was saved. Both that request and the next one fail.
  await sandbox.fault({ method: 'GET', path: schemes, status: 500, times: 2 })
  await lost.release()
  await expect(page.getByRole('alert')).toBeVisible()
  await press(page.getByRole('dialog'), 'Cancel')
  await press(page, 'Discard changes')
  await press(page, 'Retry')
  await expect(page.getByText('Showroom customers · v4')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Message · 1' })).toHaveCount(2)
  await agreeAndSave(page)
  await expect(page).toHaveURL(/pages\/marketing/)
  const { dormantTierMessages } = await sentBody(sandbox)
  expect((dormantTierMessages as { tierId: number }[]).map(({ tierId }) => tierId)).not.toContain(411)
})

test('a new scheme is chosen once it is listed, unless the user chooses another one before', async ({
  page,
  sandbox,
}) => {
  const path = '/api/v1/marketing/dormant-schemes'
  /** Creates a scheme. The next request for the list of schemes, which follows at once, fails or waits. */
  async function create(name: string, list: { status: number } | { hold: true }) {
    await press(page, 'Create')
    await field(page, 'Name').fill(name)
    await field(page, 'Tier name 1').fill('Resting')
    const saved = await sandbox.fault({ method: 'POST', path, after: true, hold: true })
    const sending = page.waitForRequest(
      (request) => request.method() === 'POST' && request.url().endsWith(path),
    )
    await press(page, 'Save')
    await sending
    const listed = await sandbox.fault({ method: 'GET', path, ...list })
    await saved.release()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    return listed
  }
  await openSignedIn(page, '/pages/campaign/index?id=398&view=edit')
  await create('Spring', { status: 503 })
  await agreeAndSave(page)
  await expect(page.getByRole('alert')).toContainText('Check it and try again')
  await expect(page.getByText('Spring · v1')).toBeVisible()

  const list = await create('Summer', { hold: true })
  // The campaign can't be saved yet: it would go out with the previous scheme.
  const confirm = page.getByRole('button', { name: 'Confirm' })
  await expect(confirm).toBeDisabled()
  const other = page.getByRole('radio', { name: 'Default tiers' })
  await other.click()
  await list.release()
  await expect(confirm).toBeEnabled()
  await expect(other).toBeChecked()
})

test('words stay with their tier also when a colleague has renamed it meanwhile', async ({
  page,
  context,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/campaign/index?id=398&view=edit')
  await expect(page.getByRole('button', { name: 'Message · 1' })).toHaveCount(2)
  const other = await context.newPage()
  await openSignedIn(other, '/pages/campaign/index?id=384&view=edit')
  await press(other.locator('fieldset'), 'Edit')
  await field(other, 'Tier name 1').fill('Resting')
  await press(other, 'Save')
  await expect(other.getByText('Resting')).toBeVisible()

  // If the app can't find out that the tiers have changed, it must not send the messages to the old ones.
  await sandbox.fault({ path: '/api/v1/marketing/dormant-schemes', status: 503 })
  await agreeAndSave(page)
  await expect(page.getByRole('contentinfo').getByRole('alert')).toBeVisible()
  await press(page, 'Confirm')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page.getByText('Somebody else has just changed this. Check it and try again.')).toBeVisible()
  await press(page, 'Confirm')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await expect(page).toHaveURL(/pages\/marketing/)
  const { dormantTierMessages } = await sentBody(sandbox)
  const tiers = (dormantTierMessages as { tierId: number }[]).map(({ tierId }) => tierId)
  expect(tiers).toHaveLength(2)
  expect(tiers).not.toContain(411)
})

test('whoever looks at a campaign sees what a colleague writes for a tier', async ({
  page,
  context,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/campaign/index?id=398&view=detail')
  await expect(page.getByRole('button', { name: 'Message · 1' })).toHaveCount(2)
  const other = await context.newPage()
  await openSignedIn(other, '/pages/campaign/index?id=398&view=edit')
  await other.getByRole('button', { name: 'Message · 0' }).first().click()
  await other.getByRole('dialog').getByRole('textbox').fill('Your room is still waiting.')
  await press(other.getByRole('dialog'), 'Confirm')
  await agreeAndSave(other)
  await expect(other).toHaveURL(/pages\/marketing/)

  await sandbox.pushFrame({ type: 'marketing_campaign_changed' })
  await expect(page.getByRole('button', { name: 'Message · 1' })).toHaveCount(3)
})

test('words whose tier is gone are shown, and sent once they have another one', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/campaign/index?id=398&view=detail')
  await press(page, 'Edit')
  await press(page.locator('fieldset'), 'Edit')
  await field(page, 'Tier name 1').fill('Resting')
  await press(page, 'Save')
  await expect(page.getByText('Resting')).toBeVisible()
  await press(page, 'Cancel')
  await press(page, 'Discard changes')

  await expect(page.getByText('nobody gets these messages')).toBeVisible()
  const choices = page.getByRole('button', { name: 'Choose a tier' })
  await choices.click()
  await expect(choices).toHaveCount(2)
  await expect(choices.last()).toBeInViewport()
  await press(page, 'Confirm')
  await expect(page.getByText('Write a message for each tier')).toBeVisible()
  for (const left of [1, 0]) {
    await choices.first().click()
    await page.getByRole('option', { name: 'Resting' }).click()
    await press(page.getByRole('dialog'), 'Confirm')
    await expect(choices).toHaveCount(left)
  }
  await agreeAndSave(page)
  await expect(page).toHaveURL(/pages\/marketing/)
  const { dormantTierMessages } = await sentBody(sandbox)
  expect(dormantTierMessages).toMatchObject([{ messages: [{}, {}] }])
})

test('a holiday greeting speaks with a voice that is ready', async ({ page, sandbox }) => {
  await open(page, 'holiday_greeting')
  await page.getByRole('checkbox', { name: 'Christmas' }).click()
  await page.getByRole('checkbox', { name: 'Spring Festival' }).click()
  await page.getByRole('button', { name: /^Format/ }).click()
  await page.getByRole('listbox').press('ArrowDown')
  await press(page.getByRole('dialog'), 'Confirm')
  await press(page, 'Confirm')
  await expect(page.getByText('Select a voice.')).toBeInViewport()
  await page.getByRole('button', { name: /^Voice Select/ }).click()
  await expect(page.getByRole('option', { name: 'Mia' })).toHaveCount(0)
  // Confirming without a choice selects no voice.
  await pressToClose(page, 'Confirm')
  await page.getByRole('button', { name: /^Voice Select/ }).click()
  await page.getByRole('option', { name: 'Linnea' }).click()
  await pressToClose(page, 'Confirm')
  await field(page, 'Voice speed').fill('3')
  await field(page, 'Voice speed').blur()
  await expect(field(page, 'Voice speed')).toHaveValue('2')
  await expectNoViolations(page)
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toContainText('I have read')
  await agreeAndSave(page)
  await expect(page).toHaveURL(/pages\/marketing/)
  expect((await sentBody(sandbox)).holidayGreeting).toMatchObject({
    holidayCodes: ['christmas'],
    deliveryMode: 'greeting_voice',
    voiceId: 'voice-linnea',
  })
})

test('a greeting isn’t sent before the user has seen its settings', async ({ page, sandbox }) => {
  await openSignedIn(page, '/pages/campaign/index?type=holiday_greeting')
  await page.getByRole('button', { name: /^WhatsApp \d/ }).click()
  await page.getByRole('radio', { name: 'Kestwyn Singapore' }).click()
  await page.context().setOffline(true)
  await press(page, 'Next')
  await field(page, 'Campaign name').fill('Merry Christmas')
  await press(page, 'Confirm')
  await expect(page.getByText('Connection failed. Retry.')).toBeInViewport()
  await page.context().setOffline(false)
  await page.getByRole('checkbox', { name: 'Christmas' }).click()

  await page.context().setOffline(true)
  await page.getByRole('button', { name: /^Format/ }).click()
  await expect(page.getByRole('dialog', { name: 'Connection failed. Retry.' })).toBeVisible()
  await page.context().setOffline(false)
  await expectNoViolations(page)
  await press(page, 'Retry')
  await expect(page.getByRole('listbox')).toBeVisible()
  expect(await sandbox.writes('/api/v1/marketing/campaign')).toEqual([])
})

test('Moments take pictures, a video or one of the Channels app, and say why one failed', async ({
  page,
  sandbox,
}) => {
  await open(page, 'wechat_moments_publish')
  await expect(page.getByText('Choose published Moments skill')).toBeVisible()
  await expectNoViolations(page)
  await page.getByRole('radio', { name: 'Publish manually' }).click()
  const choose = async (button: string, name: string) => {
    const chooser = page.waitForEvent('filechooser')
    await press(page, button)
    await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: Buffer.from('picture') })
  }
  await choose('Select images', 'linen.gif')
  await expect(page.getByRole('alert')).toContainText('Select JPG, PNG or WebP images')
  await choose('Select images', 'broken.png')
  await expect(page.getByRole('alert')).toHaveText('Media upload failed. Retry.')
  await choose('Select images', 'linen.png')
  await expect(page.getByRole('img', { name: 'Moment image 1' })).toBeAttached()
  await expectNoViolations(page)
  // The error about another file is gone once the user goes on without it.
  await choose('Select images', 'linen.gif')
  await expect(page.getByRole('alert')).toBeVisible()
  await press(page, 'Remove · 1')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await choose('Select images', 'linen.png')
  await expect(page.getByRole('img', { name: 'Moment image 1' })).toBeAttached()

  await page.getByRole('radio', { name: 'Channels video' }).click()
  await press(page, 'Discard changes')
  await press(page, 'Load Channels videos')
  for (const found of [5, 10, 12]) {
    await press(page, 'Load more')
    await expect(page.getByRole('button', { name: /Linen & Light|凯思文窗饰/ })).toHaveCount(found)
  }
  await expect(page.getByText('All loaded')).toBeVisible()
  await page.getByRole('button', { name: /第 2 期/ }).click()
  await press(page, 'Confirm')
  await expect(page.getByText('Select valid Channels material and enter a caption.')).toBeInViewport()
  await field(page, 'Moment text').fill('新一期来了')
  await expectNoViolations(page)
  await agreeAndSave(page)
  await expect(page).toHaveURL(/pages\/marketing/)
  expect((await sentBody(sandbox)).wechatMoments).toMatchObject({
    publishMode: 'manual',
    manualMedia: [],
    finderMaterial: { sourceChannelId: 902, sourceMomentId: 'moment-2' },
  })
})

test('Moments keep to the skill’s version that they were made with, until the skill is chosen anew', async ({
  page,
  sandbox,
}) => {
  await openSignedIn(page, '/pages/campaign/index?id=390&view=edit')
  await expect(page.getByText(/^This plan is pinned to v1 /)).toBeVisible()
  // A colleague publishes another version.
  const published = [{ id: 21_102, version: 3, status: 'stable' }]
  await sandbox.fault({ path: '/api/skills/211/versions', status: 200, body: published })
  await page.getByRole('button', { name: /^Published version/ }).click()
  await press(page.getByRole('dialog'), 'Confirm')
  await expect(page.getByText(/^This plan is pinned to v3 /)).toBeVisible()

  await page.getByRole('button', { name: /^Approval mode/ }).click()
  await page.getByRole('listbox').press('ArrowDown')
  await press(page.getByRole('dialog'), 'Confirm')
  await press(page, 'Confirm')
  await expect(page.getByText(/^Select a published Skill version/)).toBeInViewport()
  await expectNoViolations(page)
  await page.getByLabel('Approval credential', { exact: true }).fill('once-7')
  await page.getByRole('checkbox', { name: /^I have read/ }).click()
  await press(page, 'Confirm')
  await expect(page).toHaveURL(/pages\/marketing/)
  expect((await sentBody(sandbox)).wechatMoments).toMatchObject({
    skillId: 211,
    skillVersionId: 21_102,
    approvalMode: 'required',
    approvalToken: 'once-7',
  })
})

test('a skill that likes and comments isn’t left to write posts', async ({ page }) => {
  await openSignedIn(page, '/pages/campaign/index?id=391&view=detail')
  await expect(page.getByText('The sending account can’t be found')).toBeVisible()
  await press(page, 'Stop')
  await press(page.getByRole('alertdialog'), 'Confirm')
  await press(page, 'Edit')
  await expect(page.getByText(/^This plan is pinned to v1 /)).toBeVisible()
  await page.getByRole('button', { name: /^Publish Moments/ }).click()
  await field(page, 'Content brief').fill('One fabric a week')
  await page.getByRole('checkbox', { name: /^I have read/ }).click()
  await press(page, 'Confirm')
  await expect(page.getByText(/^Select a published Skill version/)).toBeInViewport()
})
