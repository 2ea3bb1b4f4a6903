import { expect, test } from 'vitest'
import { readCampaign } from '@/domain/campaigns/record'
import { type CampaignForm, campaignToForm } from '../model/form'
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

test('what two colleagues change of one campaign holds for both, and what belongs together stays together', () => {
  const text = (content: string) => ({ type: 'text', content })
  const picture = { type: 'image', content: 'https://files.example/linen.jpg' }
  const tier = (tierId: number, content: string) => ({ tierId, messages: [text(content)] })
  const stored = {
    id: 1,
    targetCustomerIds: ['1'],
    messages: [text('Linen')],
    wechatMoments: { contentBrief: 'Linen', visibility: 'all' },
    holidayGreeting: { voiceId: 'a', voiceSource: 'system', tone: 'warm' },
    dormantTierMessages: [tier(2, 'Two'), tier(1, 'One')],
  }
  const editor = useEditor(readCampaign(stored))
  const { wechatMoments, holidayGreeting, dormantTierMessages } = editor.form
  editor.change({
    customerIds: ['1', '2'],
    messages: [text('Linen!')],
    wechatMoments: { ...wechatMoments, visibility: 'private' },
    holidayGreeting: { ...holidayGreeting, voiceId: 'b' },
    dormantTierMessages: [dormantTierMessages[0]!, tier(1, 'One, here')],
  })
  editor.follow(
    readCampaign({
      ...stored,
      targetCustomerIds: [],
      messages: [text('Linen'), picture],
      wechatMoments: { contentBrief: 'Silk', visibility: 'all' },
      holidayGreeting: { voiceId: 'c', voiceSource: 'custom', tone: 'concise' },
      dormantTierMessages: [tier(2, 'Two, there'), tier(1, 'One')],
    }),
  )
  expect(editor.form).toMatchObject({
    audienceMode: 'selected',
    customerIds: ['1', '2'],
    messages: [text('Linen!'), picture],
    wechatMoments: { contentBrief: 'Silk', visibility: 'private' },
    holidayGreeting: { voiceId: 'b', voiceSource: 'system', tone: 'concise' },
    dormantTierMessages: [tier(2, 'Two, there'), tier(1, 'One, here')],
  })
})

test('what a try has stored whose answer was lost isn’t added to itself', () => {
  const message = (id: number, content: string) => ({ id, type: 'text', content })
  const editor = useEditor(readCampaign({ id: 1, messages: [message(1, 'Linen')] }))
  editor.change({ messages: [...editor.form.messages, { type: 'text', content: 'Silk' }] })
  editor.follow(readCampaign({ id: 1, name: 'New', messages: [message(1, 'Linen'), message(2, 'Silk')] }))
  expect(editor.form.messages.map(({ content }) => content)).toEqual(['Linen', 'Silk'])
})

test('the text of a template’s variable stays with the choice of a text, whatever a colleague lets fill it', () => {
  const withDay = (source: string, value: string) => {
    const content = JSON.stringify({
      templateCode: 'a',
      language: 'en',
      variables: { day: { source, value } },
    })
    return { id: 1, messages: [{ type: 'template', content }] }
  }
  const editor = useEditor(readCampaign(withDay('fixed', 'Friday')))
  editor.change({ templateConfig: campaignToForm(withDay('fixed', 'Monday')).templateConfig })
  editor.follow(readCampaign(withDay('customerName', '')))
  expect(editor.form.templateConfig.variables.day).toEqual({ source: 'fixed', value: 'Monday' })
})
