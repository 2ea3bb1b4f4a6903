import { readAllPages } from '@/core/allPages'
import { isMissing } from '@/core/requestError'
import { matchesTagKeyword, systemGroupText, tagDisplayName } from './names'
import { type ManagedTag, readManagedTag, readTagGroup, type TagGroup } from './record'

/** The requests that read the groups and tags. Both `tagOptions` and `tagApi` have them. */
interface TagCatalogApi {
  getManagedTagGroups: (query: { page: number; pageSize: number }) => Promise<unknown>
  getManagedTags: (
    groupCode: string,
    query: { page: number; pageSize: number; status?: number; keyword?: string },
  ) => Promise<unknown>
}

/** A tag that the user can choose. Only system tags have a `groupCode` and a `tagCode`. */
interface LabelOption {
  id: number
  name: string
  alias: string
  description: string
  status: number
  groupCode?: string
  tagCode?: string
}

interface LabelSection {
  key: string
  name: string
  labels: readonly LabelOption[]
  managedGroup: TagGroup
}

const pageSize = 100

export const loadAllTagGroups = (api: TagCatalogApi): Promise<TagGroup[]> =>
  readAllPages((page) => api.getManagedTagGroups({ page, pageSize }), readTagGroup, {
    idOf: ({ groupCode }) => groupCode,
    incomplete: 'Incomplete tag group catalog',
    changed: 'Tag group pagination did not advance',
  })

export const loadAllGroupTags = (
  api: TagCatalogApi,
  groupCode: string,
  filters: { status?: number; keyword?: string } = {},
): Promise<ManagedTag[]> =>
  readAllPages((page) => api.getManagedTags(groupCode, { ...filters, page, pageSize }), readManagedTag, {
    idOf: ({ id }) => id,
    incomplete: 'Incomplete tag catalog',
    changed: 'Tag pagination did not advance',
  })

/**
 * Finds a tag, first in `groupCode` and then in all groups: a colleague may have moved the tag or deleted its group.
 */
export async function findManagedTag(
  api: TagCatalogApi,
  id: number,
  groupCode: string,
): Promise<ManagedTag | undefined> {
  const isIt = (tag: ManagedTag) => tag.id === id
  const own = loadAllGroupTags(api, groupCode)
  const found = (await isMissing(own)) ? undefined : (await own).find(isIt)
  if (found) return found
  for (const group of await loadAllTagGroups(api)) {
    const moved = (await loadAllGroupTags(api, group.groupCode)).find(isIt)
    if (moved) return moved
  }
  return undefined
}

function toLabelOption(tag: ManagedTag, group: TagGroup): LabelOption {
  const { id, tagName, alias, description, status, groupCode, tagCode } = tag
  const isSystem = group.groupType === 'SYSTEM' && groupCode === group.groupCode
  return {
    id,
    name: tagName,
    alias: alias || tagName,
    description,
    status,
    ...(isSystem && { groupCode, tagCode }),
  }
}

/** All groups with their enabled tags. Groups without enabled tags are left out. */
export async function loadLabelSections(api: TagCatalogApi, fallbackName: string): Promise<LabelSection[]> {
  const groups = await loadAllTagGroups(api)
  const sections = await Promise.all(
    groups.map(async (group) => {
      const tags = await loadAllGroupTags(api, group.groupCode, { status: 1 })
      return {
        key: `managed-${group.groupCode}`,
        name: group.groupName.trim() || fallbackName,
        labels: tags.map((tag) => toLabelOption(tag, group)),
        managedGroup: group,
      }
    }),
  )
  return sections.filter(({ labels }) => labels.length)
}

/** Translates the group into the user's language if it is a system group. */
export function localizeTagGroup(group: TagGroup): TagGroup {
  const words = group.groupType === 'SYSTEM' ? systemGroupText(group.groupCode) : undefined
  return words ? { ...group, groupName: words.name, description: words.description } : group
}

/** Translates the sections into the user's language. Keeps only tags that match `keyword` or whose group matches it. */
export function localizeLabelSections(sections: readonly LabelSection[], keyword = ''): LabelSection[] {
  return sections.flatMap((section) => {
    const { managedGroup } = section
    const name = localizeTagGroup(managedGroup).groupName.trim() || section.name
    const isWanted = matchesTagKeyword(keyword, section.name, name, managedGroup.groupCode)
    const labels = section.labels
      .map((label) => ({ label, shown: tagDisplayName(label) }))
      .filter(
        ({ label, shown }) =>
          isWanted || matchesTagKeyword(keyword, label.name, label.alias, label.tagCode, shown),
      )
      .map(({ label, shown }) => ({ ...label, alias: shown }))
    return labels.length ? [{ ...section, name, labels }] : []
  })
}
