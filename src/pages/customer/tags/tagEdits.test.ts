import { describe, expect, it } from 'vitest'
import { readTaggingGroups } from '@/domain/tags/tagging'
import {
  applyCorrections,
  clearDraftGroup,
  diffTagCorrections,
  mergeTaggingMetadata,
  readCustomerTagging,
  selectionsOf,
  toggleDraftTag,
} from './tagEdits'

const tag = (tagCode: string, more = {}) => ({ tagCode, tagName: tagCode, editable: true, ...more })
const group = (groupCode: string, tags: object[], more = {}) => ({
  groupCode,
  groupName: groupCode,
  groupType: 'CUSTOM',
  selectionMode: 'multiple',
  tags,
  ...more,
})
const read = (...groups: object[]) => readTaggingGroups({ groups }) ?? []

describe('corrections', () => {
  it.each([
    ['single', ['a'], ['b'], ['replace b']],
    ['single', [], ['b'], ['replace b']],
    ['single', ['a'], [], ['remove a']],
    ['single', ['a'], ['a'], []],
    ['multiple', ['a', 'b'], ['b', 'c', 'd'], ['add c', 'add d', 'remove a']],
    ['multiple', ['a', 'b'], ['b', 'a'], []],
  ])('of a %s choice from %j to %j are %j', (selectionMode, before, after, corrections) => {
    const groups = read(group('g', [], { selectionMode }))
    const sent = diffTagCorrections({ g: before, gone: ['x'] }, { g: after }, groups)
    expect(sent.map(({ operation, tagCode }) => `${operation} ${tagCode}`)).toEqual(corrections)
  })

  it('follow from what was tapped', () => {
    const [many, one] = read(group('many', []), group('one', [], { selectionMode: 'single' }))
    const base = { many: ['a'], one: ['x'] }
    const edited = toggleDraftTag(toggleDraftTag(base, many!, 'b'), one!, 'y')
    expect(edited).toEqual({ many: ['a', 'b'], one: ['y'] })
    expect(toggleDraftTag(toggleDraftTag(edited, many!, 'a'), one!, 'y')).toEqual({ many: ['b'], one: [] })
  })

  it('are kept when a colleague has changed the tags, as far as they are still offered', () => {
    const groups = read(
      group('many', [tag('a'), tag('b'), tag('c')]),
      group('one', [tag('y'), tag('z')], { selectionMode: 'single' }),
    )
    const [before, after] = [
      { many: ['a'], one: ['x'] },
      { many: ['b', 'gone'], one: ['y'] },
    ]
    const corrections = diffTagCorrections(before, after, groups)
    const newest = { many: ['a', 'b', 'c'], one: ['z'] }
    expect(applyCorrections(newest, corrections, groups)).toEqual({ many: ['b', 'c'], one: ['y'] })
  })
})

it('offers what can be chosen, and keeps tags that are no longer offered', () => {
  const own = read(group('g', [tag('old', { editable: false }), tag('a', { source: 'AI' })]), group('h', []))
  const merged = mergeTaggingMetadata(own, read(group('g', [tag('a', { source: 'manual' }), tag('b')])))
  expect(merged.map(({ groupCode }) => groupCode)).toEqual(['g', 'h'])
  expect(merged[0]?.tags.map(({ tagCode, source }) => [tagCode, source])).toEqual([
    ['a', 'ai'],
    ['b', ''],
    ['old', ''],
  ])
  expect(clearDraftGroup(selectionsOf(own), merged[0]!)).toEqual({ g: ['old'], h: [] })
})

it('changes nothing without a version to change', () => {
  expect(readCustomerTagging({ groups: [], tagVersion: 0 })).toEqual({ groups: [], tagVersion: 0 })
  for (const answer of [{ groups: [] }, { groups: [], tagVersion: 1.5 }, { tagVersion: 1 }, null])
    expect(() => readCustomerTagging(answer)).toThrow('mobile.emptyResponse')
})
