import { describe, expect, it } from 'vitest'
import { sessionStore } from '@/core/session'
import { tagDisplayName } from './names'
import {
  listSelectedTagLabels,
  localizeCustomerTagGroups,
  readCustomerLabels,
  readTaggingGroups,
} from './tagging'

describe('names', () => {
  const value = {
    groupCode: 'customer_value',
    groupType: 'SYSTEM',
    tags: [{ groupCode: 'customer_value', tagCode: 'value_vip' }],
  }
  const own = {
    groupCode: 'own',
    groupType: 'CUSTOM',
    tags: [
      { tagCode: 'x1', tagName: 'Likes tea' },
      { tagCode: 'x2', tagName: 'Hotel' },
    ],
  }
  const groups = readTaggingGroups({ groups: [value, own] }) ?? []

  it("are the user's for system tags, the staff's for their own", () => {
    sessionStore.locale = 'en'
    expect(listSelectedTagLabels(groups)).toEqual(['VIP customer', 'Likes tea', 'Hotel'])
    const labels = [
      'VIP',
      { id: 3, groupCode: 'customer_value', tagCode: 'value_vip', name: '标签' },
      { name: '' },
    ]
    expect(readCustomerLabels(labels).map(tagDisplayName)).toEqual(['VIP', 'VIP customer'])
  })

  it.each([
    ['vip', ['value_vip']],
    ['own', ['x1', 'x2']],
    [' TEA ', ['x1']],
    ['nothing', []],
  ])('are searched for "%s"', (keyword, found) => {
    const codes = localizeCustomerTagGroups(groups, keyword).flatMap(({ tags }) => tags)
    expect(codes.map(({ tagCode }) => tagCode)).toEqual(found)
  })
})
