import type { TagCorrection } from '@/api/tags'
import { firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import { matchesTagKeyword, systemGroupText, systemTagText, tagDisplayName } from './names'

/** A tag that a customer has or could get. */
export interface CustomerTag {
  tagCode: string
  tagName: string
  groupCode: string
  /** How the customer got the tag: "ai", "system", "rule" or "manual". */
  source: string
  /** The rule by which customers get the tag, or the reason why this customer has it. */
  about: string
  editable: boolean
  /** Why users can't add or remove the tag. */
  editableReason: string
}

export interface TaggingGroup {
  groupCode: string
  groupName: string
  isCustom: boolean
  description: string
  /** True if a customer can have at most one tag of the group. */
  isSingle: boolean
  tags: readonly CustomerTag[]
}

interface CustomerTagging {
  /** Increases with every change, so that the server can refuse a change that is based on an old version. */
  tagVersion: number
  groups: readonly TaggingGroup[]
}

const readTag = (tag: UnknownRecord): CustomerTag => ({
  tagCode: firstText(tag.tagCode),
  tagName: firstText(tag.tagName),
  groupCode: firstText(tag.groupCode),
  source: firstText(tag.source).toLowerCase(),
  about: firstText(tag.ruleDescription || tag.evidenceSummary),
  editable: tag.editable === true,
  editableReason: firstText(tag.editableReason),
})

/** Reads the groups with the customer's tags, or with all possible tags. Undefined if the answer has no groups. */
export function readTaggingGroups(answer: unknown): TaggingGroup[] | undefined {
  if (!isRecord(answer) || !Array.isArray(answer.groups)) return undefined
  return recordsOf(answer.groups).map((group) => ({
    groupCode: firstText(group.groupCode),
    groupName: firstText(group.groupName),
    isCustom: group.groupType === 'CUSTOM',
    description: firstText(group.description),
    isSingle: group.selectionMode === 'single',
    tags: recordsOf(group.tags).map(readTag),
  }))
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

// ---- Editing ----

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

// ---- Showing ----

/** Translates the groups into the user's language. Keeps only tags that match `keyword` or whose group matches it. */
export function localizeCustomerTagGroups(groups: readonly TaggingGroup[], keyword = ''): TaggingGroup[] {
  return groups.flatMap((group) => {
    const { groupCode, groupName, isCustom } = group
    const words = isCustom ? undefined : systemGroupText(groupCode)
    const isWanted = matchesTagKeyword(keyword, groupName, groupCode, words?.name)
    const tags = group.tags.flatMap((tag) => {
      const isOwn = !isCustom && tag.groupCode === groupCode
      const tagWords = isOwn ? systemTagText(groupCode, tag.tagCode) : undefined
      const { tagName, tagCode } = tag
      if (!isWanted && !matchesTagKeyword(keyword, tagName, tagCode, tagWords?.name)) return []
      return tagWords ? { ...tag, tagName: tagWords.name, about: tagWords.description } : tag
    })
    if (!isWanted && !tags.length) return []
    return { ...group, tags, ...(words && { groupName: words.name, description: words.description }) }
  })
}

/** The names of a customer's tags in the user's language. */
export const listSelectedTagLabels = (groups: readonly TaggingGroup[]): string[] =>
  localizeCustomerTagGroups(groups).flatMap(({ tags }) => tags.map(({ tagName }) => tagName))

/** A tag in the record of a customer. To show it, use `tagDisplayName`. */
export interface CustomerLabel {
  name: string
  /** Both codes are empty for the tenant's own tags. */
  groupCode: string
  tagCode: string
}

export const readCustomerLabels = (labels: unknown): CustomerLabel[] =>
  (Array.isArray(labels) ? labels : [])
    .map((label: unknown) => {
      const fields = typeof label === 'string' ? { name: label } : recordOf(label)
      const { name, labelName, tagName, groupType, groupCode, tagCode } = fields
      const isOwn = groupType === 'CUSTOM'
      return {
        name: firstText(name, labelName, tagName),
        groupCode: isOwn ? '' : firstText(groupCode),
        tagCode: isOwn ? '' : firstText(tagCode),
      }
    })
    .filter(tagDisplayName)
