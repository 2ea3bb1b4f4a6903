import type { TagCorrection } from '@/api/tags'
import { isRecord } from '@/core/records'
import { type CustomerTag, readTaggingGroups, type TaggingGroup } from '@/domain/tags/tagging'

interface CustomerTagging {
  /** Increases with every change, so that the server can refuse a change that is based on an old version. */
  tagVersion: number
  groups: readonly TaggingGroup[]
}

/** Reads the customer's tags and their version, which is needed to change them. */
export function readCustomerTagging(answer: unknown): CustomerTagging {
  const groups = readTaggingGroups(answer)
  const tagVersion = isRecord(answer) ? answer.tagVersion : undefined
  if (!groups || !Number.isSafeInteger(tagVersion) || Number(tagVersion) < 0)
    throw new Error('mobile.emptyResponse')
  return { tagVersion: Number(tagVersion), groups }
}

/**
 * Returns the tags that can be chosen (`offered`), and those of the customer's tags (`own`) that can't be chosen any
 * more. Only `own` tells how and why the customer got a tag, so this is copied to the offered tags.
 */
export function mergeTaggingMetadata(
  own: readonly TaggingGroup[],
  offered: readonly TaggingGroup[],
): TaggingGroup[] {
  const groupOf = (groups: readonly TaggingGroup[], code: string) =>
    groups.find(({ groupCode }) => groupCode === code)
  const merged = offered.map((group) => {
    const present = groupOf(own, group.groupCode)?.tags ?? []
    const find = (tags: readonly CustomerTag[], code: string) => tags.find(({ tagCode }) => tagCode === code)
    const tags = group.tags.map((tag) => {
      const known = find(present, tag.tagCode)
      return known ? { ...tag, source: known.source, about: tag.about || known.about } : tag
    })
    return { ...group, tags: [...tags, ...present.filter(({ tagCode }) => !find(group.tags, tagCode))] }
  })
  return [...merged, ...own.filter(({ groupCode }) => !groupOf(offered, groupCode))]
}

/** The codes of the chosen tags, by the code of their group. */
export type TagSelections = Readonly<Record<string, readonly string[]>>

export const selectionsOf = (groups: readonly TaggingGroup[]): TagSelections =>
  Object.fromEntries(groups.map(({ groupCode, tags }) => [groupCode, tags.map(({ tagCode }) => tagCode)]))

export function toggleDraftTag(
  selections: TagSelections,
  { groupCode, isSingle }: TaggingGroup,
  tagCode: string,
): TagSelections {
  const chosen = selections[groupCode] ?? []
  const others = isSingle ? [] : chosen.filter((code) => code !== tagCode)
  return { ...selections, [groupCode]: chosen.includes(tagCode) ? others : [...others, tagCode] }
}

/** Removes the choices in a group, except tags that users can't change. */
export function clearDraftGroup(selections: TagSelections, { groupCode, tags }: TaggingGroup): TagSelections {
  const editable = new Set(tags.filter((tag) => tag.editable).map(({ tagCode }) => tagCode))
  const left = (selections[groupCode] ?? []).filter((code) => !editable.has(code))
  return { ...selections, [groupCode]: left }
}

/**
 * Returns the differences between `base` and `edited`. The app sends only these, so that two users who edit the tags at
 * the same time don't undo each other's changes.
 */
export function diffTagCorrections(
  base: TagSelections,
  edited: TagSelections,
  groups: readonly TaggingGroup[],
): TagCorrection[] {
  return groups.flatMap(({ groupCode, isSingle }): TagCorrection[] => {
    const [before, after] = [base[groupCode] ?? [], edited[groupCode] ?? []]
    const correct = (operation: TagCorrection['operation']) => (tagCode: string) => ({
      operation,
      groupCode,
      tagCode,
    })
    if (isSingle && before[0] === after[0]) return []
    if (isSingle) return after[0] ? [correct('replace')(after[0])] : before.slice(0, 1).map(correct('remove'))
    return [
      ...after.filter((code) => !before.includes(code)).map(correct('add')),
      ...before.filter((code) => !after.includes(code)).map(correct('remove')),
    ]
  })
}

/** Applies the user's changes to tags that were read again. Skips tags that can't be chosen any more. */
export function applyCorrections(
  base: TagSelections,
  corrections: readonly TagCorrection[],
  groups: readonly TaggingGroup[],
): TagSelections {
  return corrections.reduce((edited, { operation, groupCode, tagCode }) => {
    const group = groups.find((one) => one.groupCode === groupCode)
    const isChosen = edited[groupCode]?.includes(tagCode) ?? false
    const isDone = isChosen === (operation !== 'remove')
    return isDone || !group?.tags.some((tag) => tag.tagCode === tagCode)
      ? edited
      : toggleDraftTag(edited, group, tagCode)
  }, base)
}
