import { describe, expect, it, test } from 'vitest'
import { cityCodeOf, cityNames } from './cities'
import { readGreetingTemplate, writtenTexts } from './greetingTemplate'
import { localizeGreetingTemplate } from './loadTemplates'
import { fillGreeting, hasValidPlaceholders, localizePlaceholders } from './placeholders'
import {
  createPosterField,
  defaultPosterLayout,
  isPosterLayoutValid,
  isPosterTextValid,
  movePosterField,
  type PosterLayout,
  posterVariableFields,
  resizePosterField,
} from './poster'

test('a city has one code', () => {
  expect([cityNames.length, cityNames[0], cityNames.at(-1)]).toEqual([371, '北京', '澳门'])
  const names = [' 石家庄 ', '北京', '石家庄市', '北京市', '新星']
  expect(names.map(cityCodeOf)).toEqual(['130100', '110000', '', '', '659011'])
})

describe('placeholders', () => {
  it('are known by their names in every language, exactly as written', () => {
    expect(localizePlaceholders('{{date}} {{日期}} {{时间}} {{ date }} {{Date}}', 'zh_tw')).toBe(
      '{{日期}} {{日期}} {{時間}} {{ date }} {{Date}}',
    )
    const texts = [
      'no braces',
      '{{天气}} {{weather}}',
      '{{{date}}}',
      '{{Date}}',
      '{{}}',
      'a }} b',
      '{{ date }}',
    ]
    expect(texts.map(hasValidPlaceholders)).toEqual([true, true, true, false, false, false, false])
  })

  it('are filled in whatever language the text is in, where a value is known', () => {
    expect(fillGreeting('{{city}} {{城市}} {{濕度}} {{me}}', { 城市: '上海' })).toBe(
      '上海 上海 {{濕度}} {{me}}',
    )
  })
})

describe('templates', () => {
  const stored = readGreetingTemplate({
    id: 1,
    currentVersionId: 7001,
    name: '早安邮局',
    source: 'system',
    themeId: 'text-01',
    contentType: 'daily_greeting_text',
    payload: { morning: { text: '{{日期}}' }, noon: { text: '你好' } },
  })

  it('of the platform are read in each language, and others keep their words', () => {
    const english = localizeGreetingTemplate(stored, 'en')
    expect(english.name).toBe('Morning Post Office')
    expect(english.translated.noon).toMatch(/^📮.*\n.*\{\{greeting\}\}/u)
    expect(localizeGreetingTemplate({ ...stored, themeId: 'text-99' }, 'en')).toMatchObject({
      name: '早安邮局',
      translated: { morning: '{{date}}' },
    })
    // A campaign that was saved in Chinese stays Chinese.
    expect(writtenTexts(english, { 7001: {} }).noon).toBe('你好')
  })
})

describe('posters', () => {
  const layout = (change: Partial<PosterLayout> = {}): PosterLayout => ({
    ...defaultPosterLayout('https://files.example/a.png', 1093, 1440),
    ...change,
  })
  const { date, logo, ...others } = layout().fields as Record<'date' | 'logo', PosterLayout['fields'][string]>
  const dated = (change: object) => layout({ fields: { ...layout().fields, date: { ...date, ...change } } })

  it.each<[string, boolean, PosterLayout]>([
    ['the usual fields', true, layout()],
    ['without one of them', false, layout({ fields: { date, ...others } })],
    ['any fields on a background', true, layout({ imageMode: 'background', fields: { logo } })],
    ['fields on a finished picture', false, layout({ imageMode: 'complete' })],
    ['a finished picture', true, layout({ imageMode: 'complete', fields: {} })],
    ['twelve million pixels', true, layout({ canvasWidth: 3000, canvasHeight: 4000 })],
    ['one row more', false, layout({ canvasWidth: 3000, canvasHeight: 4001 })],
    ['a picture from anywhere', false, layout({ backgroundUrl: 'http://files.example/a.png' })],
    ['a field up to the edge', true, dated({ x: 1093 - date.width })],
    ['a field across the edge', false, dated({ x: 1094 - date.width })],
    ['the largest letters', true, dated({ fontSize: 128, maxLines: 4, color: '#A1b2C3' })],
    ['larger letters', false, dated({ fontSize: 129 })],
    ['a short colour', false, dated({ color: '#abc' })],
    ['half a pixel', false, dated({ x: 0.5 })],
    [
      'a variable that was emptied',
      false,
      layout({ fields: { ...layout().fields, variable_city: { ...date, text: '' } } }),
    ],
  ])('%s: %s', (_, valid, poster) => {
    expect(isPosterLayoutValid(poster)).toBe(valid)
  })

  it('that are finished may come without fields', () => {
    const payload = { noon: layout({ imageMode: 'complete', fields: null as never }) }
    const { posters } = readGreetingTemplate({ contentType: 'daily_greeting_image', payload })
    expect(isPosterLayoutValid(posters.noon)).toBe(true)
  })

  it('take in each field only what belongs there', () => {
    const texts: [string, string, boolean][] = [
      ['reminder1', '{{weather}} {{温度}}', true],
      ['reminder1', '{{date}}', false],
      ['logo', 'K', false],
      ['date', '🌷'.repeat(400), true],
      ['date', 'x'.repeat(401), false],
      ['constructor', '', false],
    ]
    expect(texts.map(([name, text]) => isPosterTextValid(name, text))).toEqual(
      texts.map(([, , valid]) => valid),
    )
  })

  it('get new fields that are sound on a picture of any size', () => {
    for (const side of [1, 7, 1093, 3000]) {
      const poster = layout({ imageMode: 'background', canvasWidth: side, canvasHeight: side, fields: {} })
      for (const name of posterVariableFields) poster.fields[name] = createPosterField(poster, name, 'en')
      expect(isPosterLayoutValid(poster)).toBe(true)
    }
  })

  it('keep their fields within the picture', () => {
    const poster = layout()
    const field = { ...poster.fields.reminder1! }
    movePosterField(field, poster, -5, 5000)
    expect(field).toMatchObject({ x: 0, y: 1440 - field.height })
    movePosterField(field, poster, 380, 686)
    resizePosterField(field, poster, { width: 10 })
    resizePosterField(field, poster, { height: 1 })
    expect(field).toMatchObject({ width: 48, height: 36 })
    field.x = 1063
    resizePosterField(field, poster, { width: 10 })
    expect(field.width).toBe(30)
  })
})
