import { describe, expect, it } from 'vitest'
import { sessionStore } from '@/core/session'
import { findManagedTag, loadAllTagGroups, loadLabelSections, localizeLabelSections } from './catalog'
import { tagDisplayName } from './names'

const pages = (answers: readonly unknown[]) => ({
  getManagedTagGroups: ({ page }: { page: number }) => Promise.resolve(answers[page - 1]),
  getManagedTags: () => Promise.resolve({ list: [], total: 0 }),
})
const groups = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => ({ groupCode: `g${from + index}` }))

describe('the walk through the catalogue', () => {
  it('ends with the last group, also when the server counts none', async () => {
    expect(await loadAllTagGroups(pages([{ list: groups(1, 100), total: 100 }]))).toHaveLength(100)
    expect(await loadAllTagGroups(pages([{ list: groups(1, 3) }, { list: [] }]))).toHaveLength(3)
  })

  it('fails rather than show half of it', async () => {
    const firstOfMore = { list: groups(1, 100), total: 150 }
    await expect(loadAllTagGroups(pages([firstOfMore, { list: [], total: 150 }]))).rejects.toThrow(
      'Incomplete tag group catalog',
    )
    await expect(loadAllTagGroups(pages([firstOfMore, firstOfMore]))).rejects.toThrow(
      'Tag group pagination did not advance',
    )
  })
})

const catalog = {
  getManagedTagGroups: () =>
    Promise.resolve({
      list: [
        { groupCode: 'customer_value', groupName: '客户价值', groupType: 'SYSTEM' },
        { groupCode: 'own', groupName: '  ', groupType: 'CUSTOM' },
        { groupCode: 'empty', groupName: 'Empty', groupType: 'CUSTOM' },
      ],
      total: 3,
    }),
  getManagedTags: (group: string) => {
    const tags = {
      customer_value: ['value_high', 'value_vip'].map((tagCode, id) => ({
        id: id + 1,
        tagCode,
        tagName: '标签',
        groupCode: group,
      })),
      // This tag has the codes of a system tag, but its group is one of the tenant's own.
      own: [{ id: 9, tagCode: 'value_vip', tagName: 'Regulars', groupCode: 'customer_value' }],
    }[group]
    return Promise.resolve({ list: tags ?? [], total: tags?.length ?? 0 })
  },
}

it('finds a tag that a colleague has moved to another group', async () => {
  expect(await findManagedTag(catalog, 9, 'customer_value')).toMatchObject({ tagName: 'Regulars' })
  expect(await findManagedTag(catalog, 10, 'customer_value')).toBeUndefined()
})

it('offers tags in the language of the user, and finds them by tag or group', async () => {
  sessionStore.locale = 'en'
  const sections = await loadLabelSections(catalog, 'Ungrouped')
  const shown = (keyword: string) =>
    localizeLabelSections(sections, keyword).map(({ name, labels }) => [
      name,
      ...labels.map(({ alias }) => alias),
    ])
  expect(shown('')).toEqual([
    ['Customer value', 'High-value customer', 'VIP customer'],
    ['Ungrouped', 'Regulars'],
  ])
  expect(shown(' vip ')).toEqual([['Customer value', 'VIP customer']])
  expect(shown('customer value')).toEqual([['Customer value', 'High-value customer', 'VIP customer']])
})

it('takes no property that every object has for a code', () => {
  expect(tagDisplayName({ groupCode: 'constructor', tagCode: 'name', name: 'VIP' })).toBe('VIP')
  expect(tagDisplayName({})).toBe('')
})
