import { describe, expect, it } from 'vitest'
import { channelCatalog, channelKey, channelTextKey, listedChannelTypes } from './catalog'
import { channelLabel } from './texts'

describe('the keys of a channel type', () => {
  it.each([
    ['website', 'web', 'integration.web'],
    ['wechat', 'juhe_wechat', 'integration.wechat_international'],
    ['wechat_work', 'juhe_wechat_work', 'integration.workwechat_international'],
    ['meta_instagram', 'meta_instagram', 'integration.instagram'],
    ['kuaishou', 'kuaishou', 'integration.kuaishou'],
    ['WhatsApp', 'WhatsApp', 'integration.WhatsApp'],
    ['constructor', 'constructor', 'integration.constructor'],
    ['', '', 'integration.'],
    [undefined, '', 'integration.'],
  ])('%s', (type, key, textKey) => {
    expect(channelKey(type)).toBe(key)
    expect(channelTextKey(type)).toBe(textKey)
  })
})

it('shows the name of a kind, and an unknown kind as it is', () => {
  expect(['website', 'pigeon'].map(channelLabel)).toEqual(['Website', 'pigeon'])
})

it('lists every kind once, except two old ones', () => {
  const keys = channelCatalog.map(({ key }) => key)
  expect([...listedChannelTypes, 'ali_messenger', 'ali_instagram'].toSorted()).toEqual(keys.toSorted())
})
