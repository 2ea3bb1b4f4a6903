import { afterEach, describe, expect, it, vi } from 'vitest'
import { sessionStore } from '@/core/session'
import { normalizeHexColor } from './color'
import { findWidgetProblem } from './limits'
import { placePopover } from './placePopover'
import { buildInstallSnippet, widgetOrigin } from './snippet'
import { useWidgetDraft } from './useWidgetDraft'
import { localizeWidgetDefaults, readWidgetConfig } from './widget'

const stored = {
  launcherLabel: '在线咨询',
  windowTitle: 'AI 客服',
  themeColor: '#47737A',
  fixedWelcomeMessage: 'Welcome to Kestwyn',
  fallbackQuestions: [
    { id: 'a', text: '联系人工客服', action: 'handoff' },
    { id: 'b', text: 'Book a visit', action: '' },
  ],
  position: 'left',
}

afterEach(() => void (sessionStore.locale = 'zh_cn'))

describe('what a widget says', () => {
  it('stays as it is stored, whoever opens and saves it', async () => {
    sessionStore.locale = 'en'
    const write = vi.fn(() => Promise.resolve())
    const config = readWidgetConfig(stored)
    const widget = useWidgetDraft(config, { read: () => Promise.resolve(config), write })
    expect(widget.isChanged).toBe(false)
    sessionStore.locale = 'zh_tw'
    widget.change({ themeColor: '#2F6BF5' })
    widget.writeQuestion(0, 'Contact support')
    widget.writeQuestion(0, '联系人工客服')
    await widget.save()
    const untouched = { ...config, themeColor: '#2F6BF5' }
    expect(widget.draft).toEqual(untouched)
    expect(write).toHaveBeenCalledWith(untouched, { themeColor: '#2F6BF5' })
  })

  it('is in the language of its owner where nobody has chosen it', () => {
    sessionStore.locale = 'en'
    const config = readWidgetConfig({ ...stored, windowTitle: undefined })
    expect(localizeWidgetDefaults(config, 'en')).toMatchObject({
      launcherLabel: 'Chat with us',
      windowTitle: 'Online support',
      fixedWelcomeMessage: 'Welcome to Kestwyn',
      fallbackQuestions: [{ text: 'Contact support' }, { text: 'Book a visit' }],
    })
  })
})

it.each([
  [{}, undefined],
  [{ launcherLabel: '在线咨询窗帘设计' }, 'mobile.resourceWeb.web.web_config.widget.launcher_label_limit'],
  [{ windowTitle: '  ' }, 'mobile.required'],
  [{ windowTitle: 'Kestwyn Living support' }, 'mobile.websiteTitleLimit'],
  [{ themeColor: 'blue' }, 'mobile.websiteInvalidColor'],
  [{ fixedWelcomeMessage: ' ' }, 'mobile.resourceWeb.web.web_config.widget.opening.required'],
  [{ fallbackQuestions: null }, 'mobile.resourceWeb.web.web_config.widget.opening.required'],
  [{ fallbackQuestions: [{ id: 'a' }] }, 'mobile.resourceWeb.web.web_config.widget.opening.required'],
])('a widget with %j', (changes, problem) => {
  const config = localizeWidgetDefaults(readWidgetConfig({ ...stored, ...changes }), 'en')
  expect(findWidgetProblem(config)?.text).toBe(problem)
})

describe('the code for a website', () => {
  const target = {
    origin: 'https://Widget.qorvik.example/',
    hash: ' kw904x7 ',
    name: 'Shop',
    device: 'website',
    pageTitle: '',
  } as const

  it('can’t be broken by names and titles', () => {
    const { script, html, url } = buildInstallSnippet({
      ...target,
      device: 'mobile',
      name: '</script>"\u2028\ud83d',
      pageTitle: " <b>Tom & Jerry's ",
    })
    expect(script).toContain('"\\u003c/script\\u003e\\"\\u2028\ufffd"')
    expect(script).toContain('showBubble: false')
    expect(html).toContain('<title>&lt;b&gt;Tom &amp; Jerry&#39;s</title>')
    expect(url).toMatch(/&title=%3Cb%3ETom%20%26%20Jerry's&showbubble=false&showcontrols=false$/)
  })

  it.each([
    ['https://widget.qorvik.example:8443', 'https://widget.qorvik.example:8443'],
    ['https://widget.qorvik.example/chat', ''],
    ['https://me@widget.qorvik.example', ''],
    ['http://widget.qorvik.example', ''],
    ['widget', ''],
  ])('is served by %s', (address, origin) => {
    expect(widgetOrigin(address)).toBe(origin)
  })

  it('says when it can’t work yet', () => {
    expect(buildInstallSnippet(target).ready).toBe(true)
    expect(buildInstallSnippet({ ...target, origin: '' })).toMatchObject({
      ready: false,
      url: 'YOUR_WIDGET_ORIGIN/mini-app/index.html?channelid=kw904x7&channelname=Shop',
    })
    expect(buildInstallSnippet({ ...target, hash: ' ' }).ready).toBe(false)
  })
})

it.each([
  [' #0891b2 ', '#0891B2'],
  ['2f6bf5', '#2F6BF5'],
  ['#2f6', undefined],
  ['##2f6bf5', undefined],
  [3, undefined],
])('the colour %s', (value, color) => {
  expect(normalizeHexColor(value)).toBe(color)
})

it('an explanation stands above its button where there is no room below', () => {
  const bounds = { left: 0, right: 300, top: 0, bottom: 500 }
  const at = (left: number, top: number) => ({ left, right: left + 20, top, bottom: top + 20 })
  expect(placePopover(bounds, at(100, 450), 200, 80)).toEqual({ left: 10, top: 363 })
  expect(placePopover(bounds, at(0, 20), 200, 80)).toEqual({ left: 8, top: 47 })
  expect(placePopover(bounds, at(280, 20), 400, 600)).toEqual({ left: 8, top: 8 })
})
