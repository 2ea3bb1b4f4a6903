import { expect, it } from 'vitest'
import { pictures } from '@/domain/icons/pictures'
import { channelCatalog } from './catalog'
import { getChannelIcon } from './icons'

it.each([
  [' WeChat ', 'wechat'],
  ['wechat_work', 'wechat-work'],
  ['whatsapp-business', 'whats-app'],
  ['kuaishou', 'kuaishou'],
  ['all-integrated', 'all-integrated'],
  ['api', 'api'],
  ['', 'web'],
  [undefined, 'web'],
  ['constructor', 'web'],
])('%s shows the picture of %s', (type, key) => {
  expect(getChannelIcon(type)).toBe(getChannelIcon(key))
})

it('draws every kind of the catalogue, and only the website as a website', () => {
  const website = getChannelIcon('web')
  expect(website).toMatch(/^data:image\/svg/)
  expect(getChannelIcon('api')).toBe(pictures.code.primary)
  const like = channelCatalog.filter(({ key }) => getChannelIcon(key) === website)
  expect(like.map(({ key }) => key)).toEqual(['web'])
})
