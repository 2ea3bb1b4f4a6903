import { expect, test } from 'vitest'
import { readRegionOptions } from './regionOptions'

test('reads the dialling codes of either kind of list, and names them in every language', () => {
  const list = [
    { code: '86', zhcn: '中国大陆', zhtw: '', en: 'Mainland China' },
    { code: null, dialCode: 65, label: 'Singapore' },
    { code: '', regionCode: '60' },
    { code: '1-868' },
    'text',
  ]
  const options = [
    { value: '+86', names: { zh_cn: '中国大陆', zh_tw: '中国大陆', en: 'Mainland China' } },
    { value: '+65', names: { zh_cn: 'Singapore', zh_tw: 'Singapore', en: 'Singapore' } },
  ]
  expect(readRegionOptions(list, '+86')).toEqual(options)
  expect(readRegionOptions({ code: Object.fromEntries(list.entries()) }, '+86')).toEqual(options)
  expect(readRegionOptions(list, '+44')).toEqual([
    { value: '+44', names: { zh_cn: '', zh_tw: '', en: '' } },
    ...options,
  ])
  for (const nothing of [[], { code: {} }, null, 'text'])
    expect(readRegionOptions(nothing, '+86')).toEqual([])
})
