import { expect, test } from 'vitest'
import type { CampaignForm } from '../model/form'
import { buildCampaignPayload } from '../model/payload'
import { useEditor } from './useEditor'

const [one, other] = ['1', '2'].map((id) => ({ id, type: 'juhe_wechat', name: '' }))

test('who was chosen for one account stays so while others are looked at, and is no reason to write to all of another', () => {
  const region = { filterKey: 'customer_region', operator: 'eq', value: 'SG' }
  const audiences: Partial<CampaignForm>[] = [
    { audienceMode: 'selected', customerIds: ['7'] },
    { filterRule: { conditions: [region] } },
  ]
  for (const audience of audiences) {
    const editor = useEditor()
    editor.chooseSender(one!)
    editor.confirmSender()
    editor.change({ name: 'Linen', messages: [{ type: 'text', content: 'Hello' }], ...audience })
    editor.chooseSender(other!)
    editor.chooseSender(one!)
    editor.confirmSender()
    expect(editor.form).toMatchObject(audience)

    editor.chooseSender(other!)
    editor.confirmSender()
    expect(editor.form).toMatchObject({ customerIds: [], filterRule: undefined })
    expect(() => buildCampaignPayload(editor.form, other!)).toThrow('mobile.camp.audienceRequired')
  }
})
