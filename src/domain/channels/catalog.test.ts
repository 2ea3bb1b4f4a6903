import { describe, expect, it } from 'vitest'
import {
  channelCatalog,
  channelKey,
  channelTextKey,
  listedChannelTypes,
  marketingChannelTypes,
} from './catalog'
import { channelLabel, channelNames } from './texts'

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

it('names every kind', () => {
  expect(channelCatalog.map(({ i18nKey }) => i18nKey).toSorted()).toEqual(
    Object.keys(channelNames).toSorted(),
  )
  expect(['website', 'pigeon'].map(channelLabel)).toEqual(['Website', 'pigeon'])
})

it('offers only kinds of the catalogue, each once', () => {
  const keys = channelCatalog.map(({ key }) => key)
  for (const list of [keys, [...listedChannelTypes], [...marketingChannelTypes]]) {
    expect(keys).toEqual(expect.arrayContaining(list))
    expect(new Set(list).size).toBe(list.length)
  }
})
