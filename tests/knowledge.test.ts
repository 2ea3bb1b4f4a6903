import { writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { expectNoViolations } from './axe'
import { expect, openSignedIn, test } from './fixtures'
import { field, press } from './controls'
import { lookElsewhere } from './phone'

const proxy = '/api/bot/durivev/proxy/api/v1'
const row = (page: Page, name: string) => page.locator('.file').filter({ hasText: name })

const openBase = async (page: Page, id: string) => {
  await openSignedIn(page, `/pages/resource-detail/index?resource=knowledge&id=${id}`)
  await expect(page.locator('.file').first()).toBeVisible()
}
const openDocument = async (page: Page, id: string) => {
  await openSignedIn(page, `/pages/resource-detail/index?resource=documents&id=${id}`)
  await expect(page.getByText('File info')).toBeVisible()
}

test('the files shown are those of the last choice, whatever is still on its way', async ({
  page,
  sandbox,
}) => {
  await openBase(page, 'kb-products')
  await expect(page.getByText('45 total')).toBeVisible()
  await expectNoViolations(page)
  const slow = await sandbox.fault({ path: `${proxy}/knowledge-bases/kb-products/knowledge`, hold: true })
  await press(page, 'Filter files')
  await page.getByRole('button', { name: 'File type All types' }).click()
  await page.getByRole('dialog').last().getByText('XLSX', { exact: true }).click()
  await page.getByRole('button', { name: 'Confirm' }).last().click()
  await press(page, 'Confirm')
  await press(page, 'All files')
  await expectNoViolations(page)
  await page.getByRole('radio', { name: 'Velvet' }).click()
  await expect(row(page, 'Velvet').first()).toContainText('XLSX')
  await slow.release()
  await expect(page.getByRole('button', { name: 'Velvet', exact: true })).toBeVisible()
  await expect(row(page, 'Linen · Price list')).toHaveCount(0)

  await page.getByRole('tab', { name: 'Wiki' }).click()
  await page.getByRole('button', { name: /^Linen · Price list/ }).click()
  await expect(page.getByRole('dialog').getByText('See also')).toBeVisible()
  await expectNoViolations(page)
  await page.goBack()
  await page.getByRole('tab', { name: 'Graph' }).click()
  await expect(page.getByText(/^24 nodes/)).toBeVisible()
  await expectNoViolations(page)

  await page.getByRole('tab', { name: 'Files' }).click()
  await expect(page.getByRole('button', { name: 'Velvet', exact: true })).toBeVisible()
  await expect(row(page, 'Linen · Price list')).toHaveCount(0)
  // The last graph is still there, even if it can't be loaded again.
  await sandbox.fault({ path: `${proxy}/knowledgebase/*`, status: 403 })
  await page.getByRole('tab', { name: 'Graph' }).click()
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(page.getByText(/^24 nodes/)).toBeVisible()
})

const add = async (page: Page, way: string) => {
  await press(page, 'Add knowledge')
  await press(page, way)
}
/** Chooses a file with this text. Without `text`, chooses the file of this name again. */
const choose = async (page: Page, name: string, text?: string) => {
  const chooser = page.waitForEvent('filechooser')
  await add(page, 'Choose a file')
  const path = test.info().outputPath(name)
  if (text) await writeFile(path, text)
  await (await chooser).setFiles(path)
}
const files = `${proxy}/knowledge-bases/kb-care/knowledge/file`

test('a file that can not be used is refused in sight, wherever the user is in the list', async ({
  page,
}) => {
  await openBase(page, 'kb-products')
  await page.evaluate(() => scrollTo(0, 1500))
  await choose(page, 'setup.exe', 'No text')
  await expect(page.getByRole('alert')).toBeInViewport()
})

test('a file is uploaded once, whatever the user does meanwhile, and comes back as it was', async ({
  page,
  sandbox,
}) => {
  await openBase(page, 'kb-care')
  // The upload continues while the user opens another tab.
  const sending = await sandbox.fault({ method: 'POST', path: files, hold: true })
  await choose(page, 'returns.html', '<p>Uncut fabric can be returned.</p>')
  await expect(page.getByText('Uploading returns.html')).toBeVisible()
  await page.getByRole('tab', { name: 'Wiki' }).click()
  await sending.release()
  await page.getByRole('tab', { name: 'Files' }).click()
  await expect(row(page, 'returns.html')).toContainText(/Pending|Processing/)
  // The upload fails while a sheet covers the page.
  const failing = await sandbox.fault({ method: 'POST', path: files, status: 403, hold: true })
  await choose(page, 'refused.html', '<p>Refused</p>')
  await expect(page.getByText('Uploading refused.html')).toBeVisible()
  await press(page, 'Filter files')
  await failing.release()
  await expect(page.getByRole('alert')).toHaveCount(1)
  await press(page, 'Confirm')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('alert')).toContainText('refused.html')
  // The next file is stored, and only the answer is lost.
  await sandbox.fault({ method: 'POST', path: files, cut: true, after: true })
  await choose(page, 'visits.html', '<p>Measuring is free.</p>')
  await expect(row(page, 'visits.html')).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
  // The answer for the third file is lost, too, and then the app can't load the list to look for the file. The user
  // chooses the file again, and it is stored only once.
  const unheard = await sandbox.fault({ method: 'POST', path: files, hold: true, cut: true, after: true })
  const arrived = page.waitForRequest(`**${files}`)
  await choose(page, 'prices.html', '<p>Measuring costs nothing.</p>')
  await arrived
  await sandbox.fault({ path: `${proxy}/knowledge-bases/kb-care/knowledge`, status: 503, times: 2 })
  await unheard.release()
  await expect(page.getByRole('alert').first()).toContainText('It may have been saved')
  await choose(page, 'prices.html')
  await expect(row(page, 'prices.html')).toHaveCount(1)
  await expect(page.getByRole('alert')).toHaveCount(0)
  // The sandbox doesn't log requests whose answer was cut.
  expect(await sandbox.calls(files)).toHaveLength(2)

  // An uploaded web page is downloaded. The app must never open it.
  await row(page, 'returns.html').click()
  const facts = page.locator('dd')
  await expect(facts.first()).toBeVisible()
  // The long id wraps instead of leaving its cell.
  expect(
    await facts.evaluateAll((cells) => cells.every((cell) => cell.scrollWidth <= cell.clientWidth)),
  ).toBe(true)
  // A download saves nothing on the server, so the error must not say that it may have.
  await page.route('**/download', (route) => route.abort(), { times: 1 })
  await press(page, 'Download')
  await expect(page.getByRole('alert')).toHaveText('Connection failed. Check your network.')
  const download = page.waitForEvent('download')
  await press(page, 'Download')
  expect((await download).suggestedFilename()).toBe('returns.html')
  expect(page.context().pages()).toHaveLength(1)
})

test('why something can’t be added is shown until the user does something else', async ({
  page,
  sandbox,
}) => {
  await openBase(page, 'kb-care')
  await choose(page, 'holiday.zip', 'PK')
  await expect(page.getByRole('alert')).toHaveText('Choose a valid PDF, Office or text file')
  await page.getByRole('searchbox').fill('velvet')
  await expect(page.getByText('1 total')).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
  await choose(page, 'holiday.zip')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await expect(page.getByRole('searchbox')).toHaveValue('velvet')
  await page.locator('.file').first().click()
  await expect(page.getByText('File info')).toBeVisible()
  await page.goBack()
  await expect(page.locator('.file').first()).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
  await choose(page, 'holiday.zip')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await add(page, 'Add link')
  await field(page, 'Web page URL').fill('http://kestwyn.example')
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toHaveText('Enter a valid HTTPS URL')
  await field(page, 'Web page URL').fill('https://kestwyn.example/broken')
  // The link is added, but the answer is lost.
  const links = `${proxy}/knowledge-bases/kb-care/knowledge/url`
  await sandbox.fault({ method: 'POST', path: links, cut: true, after: true })
  await press(page, 'Save')
  await expect(row(page, 'https://kestwyn.example/broken')).toHaveCount(1)
  expect(await sandbox.calls(links)).toHaveLength(0)
  expect(await sandbox.calls(files)).toHaveLength(0)
})

test('a file goes into the chosen category, and a document is never saved twice unnoticed', async ({
  page,
  sandbox,
}) => {
  await openBase(page, 'kb-care')
  await press(page, 'All files')
  await sandbox.fault({ method: 'POST', path: `${proxy}/knowledge-bases/kb-care/tags`, status: 403 })
  await press(page, 'Add category')
  await field(page, 'Category name').fill('Stains')
  await press(page, 'Save')
  await expect(page.getByRole('alert')).toHaveCount(1)
  await press(page, 'Cancel')
  await press(page, 'Discard changes')
  await press(page, 'Add category')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await press(page, 'Cancel')
  await page.getByRole('radio', { name: 'Washing' }).click()
  await choose(page, 'stains.txt', 'Cold water.')
  await expect(row(page, 'stains.txt')).toContainText('Washing')
  await add(page, 'Add document')
  await expectNoViolations(page)
  await press(page, 'Save draft')
  await expect(page.getByRole('alert')).toHaveText('Fill required fields')
  await field(page, 'Title').fill('Ironing')
  await field(page, 'Content').fill('On the reverse side.')
  // The document is saved, but the server answers with an error, and the app can't check the list.
  const texts = { method: 'POST', path: `${proxy}/knowledge-bases/kb-care/knowledge/manual` }
  const answer = await sandbox.fault({ ...texts, after: true, status: 504, hold: true })
  const sent = page.waitForRequest(`**${texts.path}`)
  await press(page, 'Save draft')
  await sent
  await sandbox.fault({ path: `${proxy}/knowledge-bases/kb-care/knowledge`, status: 503 })
  await answer.release()
  await expect(page.getByRole('alert')).toContainText('It may have been saved')
  await field(page, 'Content').fill('On the reverse side, while damp.')
  await press(page, 'Save draft')
  await expect(page.getByRole('alert')).toContainText('what you sent before')
  await press(page, 'Save draft')
  await expect(row(page, 'Ironing')).toHaveCount(2)
  await expect(row(page, 'Ironing').first()).toContainText(/Uncategorized.*Draft/)
  // Tapping the category that is already chosen closes the sheet, too.
  await press(page, 'All files')
  await page.getByRole('radio', { name: 'All files' }).click()
})

test('a document that is saved while the help is open closes only its own page', async ({
  page,
  sandbox,
}) => {
  await openBase(page, 'kb-care')
  await press(page, 'Add knowledge')
  await press(page, 'Add document')
  await field(page, 'Title').fill('Steaming')
  await field(page, 'Content').fill('From below.')
  const path = `${proxy}/knowledge-bases/kb-care/knowledge/manual`
  const answer = await sandbox.fault({ method: 'POST', path, hold: true })
  await press(page, 'Save draft')
  await press(page, 'App menu')
  await press(page, 'Help & feedback')
  await expect(page).toHaveURL(/pages\/support/)
  await answer.release()
  await expect.poll(() => sandbox.calls(path)).toHaveLength(1)
  await page.waitForTimeout(500)
  await expect(page).toHaveURL(/pages\/support/)
  await page.goBack()
  await expect(row(page, 'Steaming')).toBeVisible()
})

test('a long text survives a stray tap, a refusal and a colleague, and is processed once', async ({
  page,
  sandbox,
}) => {
  await openDocument(page, 'doc-linen')
  await expectNoViolations(page)
  await sandbox.fault({ path: `${proxy}/knowledge/doc-linen/reparse`, status: 403 })
  await press(page, 'Reprocess')
  await press(page, 'Confirm')
  await expect(page.getByRole('alert')).toBeVisible()
  await press(page, 'Edit document')
  const text = field(page, 'Content')
  await text.fill('Wash at 30 °C. '.repeat(3000))
  await page.mouse.click(200, 20)
  await press(page, 'Keep editing')
  await expectNoViolations(page)

  await press(page, 'Title & category')
  await field(page, 'Title').fill(' ')
  await press(page, 'Title & category')
  await press(page, 'Publish & process')
  await expect(page.getByRole('alert')).toHaveText('Fill required fields')
  await field(page, 'Title').fill('Washing')

  const write = `${proxy}/knowledge/manual/doc-linen`
  await sandbox.fault({ method: 'PUT', path: write, status: 503, body: { error: 'Busy. Try later.' } })
  await press(page, 'Publish & process')
  await expect(page.getByRole('alert')).toHaveText('Busy. Try later.')
  await expect(text).toHaveValue(/^Wash at 30/)

  // The document is saved, and only loading it again fails.
  const { release } = await sandbox.fault({ method: 'PUT', path: write, hold: true })
  const countReads = async () => (await sandbox.calls(`${proxy}/knowledge/doc-linen`)).length
  const before = await countReads()
  await press(page, 'Publish & process')
  // Before it saves again, the app checks whether the refused text was stored after all, and whether a colleague has
  // changed the document. One request is enough for both.
  await expect.poll(countReads).toBe(before + 1)
  await sandbox.fault({ method: 'GET', path: `${proxy}/knowledge/doc-linen`, status: 503 })
  await release()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await press(page, 'Retry')
  await expect(page.getByRole('heading', { name: 'Washing', exact: true })).toBeVisible()

  // The next save works, but its answer is lost.
  await press(page, 'Edit document')
  await expect(field(page, 'Title')).toHaveValue('Washing')
  await text.fill('By hand only.')
  await sandbox.fault({ method: 'PUT', path: write, cut: true, after: true })
  await press(page, 'Save draft')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByText('By hand only.')).toBeVisible()
  expect((await sandbox.calls(write)).map(({ status }) => status)).toEqual([503, 200])

  // A colleague has added two categories. The form shows only one, but must keep both.
  const sorted = {
    knowledge_base_id: 'kb-care',
    title: 'Washing',
    metadata: { content: 'By hand only.', status: 'draft' },
    tags: [{ id: 'tag-wash' }, { id: 'tag-shipping' }],
  }
  await press(page, 'Edit document')
  await text.fill('By hand, and cold.')
  await sandbox.fault({
    method: 'GET',
    path: `${proxy}/knowledge/doc-linen`,
    body: { success: true, data: sorted },
  })
  await press(page, 'Save draft')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const last = (await sandbox.calls(write)).at(-1)
  expect(last?.body).toMatchObject({ tag_ids: ['tag-wash', 'tag-shipping'] })

  // A colleague has changed the draft. The user has to see it before it is published.
  await expect(page.getByText('By hand, and cold.')).toBeVisible()
  await press(page, 'Edit document')
  await sandbox.fault({
    method: 'GET',
    path: `${proxy}/knowledge/doc-linen`,
    body: { success: true, data: { ...sorted, metadata: { content: 'Ask Mia', status: 'draft' } } },
  })
  await press(page, 'Publish & process')
  await expect(page.getByRole('alert')).toHaveText(/^Somebody else has just changed this\./)
  await expect(text).toHaveValue('Ask Mia')

  // A colleague has published the document. Saving a draft must not undo that without a warning.
  await sandbox.fault({
    method: 'GET',
    path: `${proxy}/knowledge/doc-linen`,
    body: { success: true, data: { ...sorted, metadata: { content: 'Ask Mia', status: 'publish' } } },
  })
  await press(page, 'Save draft')
  await expect(page.getByRole('dialog').getByText('Pending')).toBeVisible()
})

test('the text of a file stays readable while the file is processed again', async ({ page }) => {
  await openDocument(page, 'doc-handbook')
  await press(page, 'Reprocess')
  await press(page, 'Confirm')
  await page.getByRole('radio', { name: 'Chunks' }).click()
  await expect(page.getByText('No chunks')).toBeVisible()
  await page.getByRole('radio', { name: 'Preview' }).click()
  await expect(page.getByText('(note 1)')).toBeVisible()
})

test('after a short outage, one Retry loads a knowledge base with its files', async ({ page, sandbox }) => {
  const outage = { path: `${proxy}/knowledge-bases/*`, status: 503, times: 3 }
  await sandbox.fault(outage)
  await openSignedIn(page, '/pages/resource-detail/index?resource=knowledge&id=kb-care')
  await press(page, 'Retry')
  await expect(row(page, 'Fabric handbook')).toBeVisible()
  await sandbox.fault(outage)
  await lookElsewhere(page)
  await press(page, 'Retry')
  await expect(page.getByRole('button', { name: 'Retry' })).toHaveCount(0)

  // The new name is saved, and only loading it again fails.
  const path = `${proxy}/knowledge-bases/kb-care`
  const saving = await sandbox.fault({ method: 'PUT', path, hold: true })
  await press(page, 'Settings')
  await field(page, 'Name').fill('Care')
  const sent = page.waitForRequest((request) => request.method() === 'PUT')
  await press(page, 'Save')
  await sent
  await sandbox.fault({ method: 'GET', path, status: 503 })
  await saving.release()
  await press(page, 'Retry')
  await expect(page.getByRole('heading', { name: 'Care', exact: true })).toBeVisible()
})

test('what a colleague changes of a knowledge base meanwhile holds', async ({ page, sandbox }) => {
  await openBase(page, 'kb-care')
  const base = `${proxy}/knowledge-bases/kb-care`
  await press(page, 'Settings')
  await field(page, 'Name').fill('Care')
  const renamed = { id: 'kb-care', name: 'Care and washing', description: 'By a colleague' }
  await sandbox.fault({ method: 'GET', path: base, body: { success: true, data: renamed } })
  await press(page, 'Save')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const write = (await sandbox.calls(base)).find(({ method }) => method === 'PUT')
  expect(write?.body).toEqual({ name: 'Care', description: 'By a colleague' })

  await press(page, 'All files')
  await page.getByRole('radio', { name: 'Washing' }).click()
  await expect(row(page, 'Fabric handbook')).toHaveCount(0)
  // The selected category was deleted.
  await sandbox.fault({ method: 'GET', path: `${base}/tags`, body: { success: true, data: [], total: 0 } })
  await page.getByRole('tab', { name: 'Wiki' }).click()
  await page.getByRole('tab', { name: 'Files' }).click()
  await expect(row(page, 'Fabric handbook')).toBeVisible()
  await expect(page.getByRole('button', { name: 'All files', exact: true })).toBeVisible()
})
