import { expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { dailyGreetingApi } from '@/api/dailyGreeting'
import { sessionStore } from '@/core/session'
import { readCampaign } from '@/domain/campaigns/record'
import { useEditor } from '../editor/useEditor'
import { useGreetings } from './useGreetings'

vi.mock('@/core/access', () => ({ ensurePageAccess: () => Promise.resolve(true) }))

test('a campaign follows a template that changes while it is edited, but keeps words that were changed earlier', async () => {
  const contentType = 'daily_greeting_text'
  const list = vi.spyOn(dailyGreetingApi, 'listTemplates')
  const offer = (currentVersionId: number) =>
    list.mockResolvedValue({
      templates: [{ id: 1, currentVersionId, contentType, source: 'custom' }],
      total: 1,
    })
  const campaign = readCampaign({
    dailyGreetingConfig: { templates: [{ templateVersionId: 11 }] },
    selectedTemplateSnapshots: [{ templateId: 1, versionId: 11, contentType }],
  })
  async function chosenAfter(before: number, now: number) {
    const editor = useEditor(campaign)
    const greetings = effectScope().run(() => useGreetings(editor))!
    offer(before)
    await greetings.read()
    offer(now)
    await greetings.readNewest()
    return editor.form.selectedVersions
  }
  expect(await chosenAfter(11, 12)).toEqual(['12'])
  expect(await chosenAfter(12, 12)).toEqual(['11'])
})

test('a template that is chosen while a saved one is read stays chosen, and so does the new version beside it', async () => {
  const contentType = 'daily_greeting_text'
  const list = vi.spyOn(dailyGreetingApi, 'listTemplates')
  const offer = (...versions: number[]) =>
    list.mockResolvedValue({
      templates: versions.map((currentVersionId, at) => ({
        id: at + 1,
        currentVersionId,
        contentType,
        source: 'custom',
      })),
      total: versions.length,
    })
  async function chosenAfter(selectionMode: 'daily_greeting_fixed' | 'daily_greeting_sequential') {
    const editor = useEditor()
    const greetings = effectScope().run(() => useGreetings(editor))!
    offer(11, 20)
    await greetings.read()
    editor.change({ selectionMode })
    offer(12, 20)
    const saved = greetings.takeSaved('12')
    greetings.toggle(greetings.templates[1]!)
    await saved
    return editor.form.selectedVersions
  }
  expect(await chosenAfter('daily_greeting_fixed')).toEqual(['20'])
  expect(await chosenAfter('daily_greeting_sequential')).toEqual(['12', '20'])
})

test('the texts of a new campaign follow the user’s language, except those that the user has changed', async () => {
  const contentType = 'daily_greeting_text'
  const templates = ['text-01', 'text-02'].map((themeId, at) => ({
    id: at,
    currentVersionId: at,
    contentType,
    source: 'system',
    themeId,
  }))
  vi.spyOn(dailyGreetingApi, 'listTemplates').mockResolvedValue({ templates, total: 2 })
  sessionStore.locale = 'en'
  const editor = useEditor()
  const greetings = effectScope().run(() => useGreetings(editor))!
  await greetings.read()
  editor.change({ selectionMode: 'daily_greeting_sequential' })
  greetings.toggle(greetings.templates[1]!)
  greetings.show('1')
  greetings.write('Mine')
  sessionStore.locale = 'zh_cn'
  await nextTick()
  expect(greetings.texts?.morning).toBe('Mine')
  greetings.show('0')
  expect(greetings.texts?.evening).toContain('早安邮局')
})
