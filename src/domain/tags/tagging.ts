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
