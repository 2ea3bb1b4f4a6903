import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { readDaily } from '../model/daily'
import { readGreetingTemplate } from './greetingTemplate'
import { useGreetingTemplate } from './useGreetingTemplate'

test('the sheet shows all placeholders in the user’s language, also in the campaign’s own texts', () => {
  const text = '{{城市}}'
  const template = readGreetingTemplate({
    currentVersionId: 7,
    payload: { morning: { text }, noon: { text } },
  })
  const form = readDaily({
    dailyGreetingConfig: { templates: [{ templateVersionId: 7, morning: { text: '{{天气}}' } }] },
  })
  const { parts } = effectScope().run(() => useGreetingTemplate(form, template))!
  expect(parts).toMatchObject({ morning: '{{weather}}', noon: '{{city}}' })
})
