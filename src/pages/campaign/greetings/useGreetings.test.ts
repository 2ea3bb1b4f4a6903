import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { dailyGreetingApi } from '@/api/dailyGreeting'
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
