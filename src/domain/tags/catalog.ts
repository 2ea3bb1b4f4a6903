import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { matchesTagKeyword, systemGroupText, tagDisplayName } from './names'
import { type ManagedTag, readManagedTag, readTagGroup, type TagGroup } from './records'

/** Either of the two API objects that read the catalogue. */
export interface TagCatalogApi {
  getManagedTagGroups: (query: { page: number; pageSize: number }) => Promise<unknown>
  getManagedTags: (
    groupCode: string,
    query: { page: number; pageSize: number; status?: number; keyword?: string },
  ) => Promise<unknown>
}

/** A tag that can be picked. The codes are there for system tags only. */
export interface LabelOption {
  id: number
  name: string
  alias: string
  description: string
  status: number
  groupCode?: string
  tagCode?: string
}

export interface LabelSection {
  key: string
  name: string
  labels: readonly LabelOption[]
  managedGroup: TagGroup
}

const pageSize = 100

export const loadAllTagGroups = (api: TagCatalogApi): Promise<TagGroup[]> =>
  readWhole(
    (page) => api.getManagedTagGroups({ page, pageSize }),
    readTagGroup,
    ({ groupCode }) => groupCode,
    ['Incomplete tag group catalog', 'Tag group pagination did not advance'],
  )

export const loadAllGroupTags = (
  api: TagCatalogApi,
  groupCode: string,
  filters: { status?: number; keyword?: string } = {},
): Promise<ManagedTag[]> =>
  readWhole(
    (page) => api.getManagedTags(groupCode, { ...filters, page, pageSize }),
    readManagedTag,
    ({ id }) => id,
    ['Incomplete tag catalog', 'Tag pagination did not advance'],
  )

/** All pages of a list. Half a catalogue would look like the whole one, so it fails instead. */
async function readWhole<Row>(
  read: (page: number) => Promise<unknown>,
  toRow: (record: UnknownRecord) => Row,
  keyOf: (row: Row) => unknown,
  [incomplete, stuck]: [string, string],
): Promise<Row[]> {
  const rows = new Map<unknown, Row>()
  for (let page = 1; ; page++) {
    const answer = await read(page)
    const { list, total }: UnknownRecord = recordOf(answer)
    const found = Array.isArray(list) ? list.filter(isRecord).map(toRow) : []
    if (!found.length) {
      if (rows.size < Number(total)) throw new Error(incomplete)
      return [...rows.values()]
    }
    const before = rows.size
    for (const row of found) if (!rows.has(keyOf(row))) rows.set(keyOf(row), row)
    if (rows.size === before) throw new Error(stuck)
    if (rows.size >= Number(total)) return [...rows.values()]
  }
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

/** Every group that has enabled tags, with them. */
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

/** A system group in the user's language. */
export function localizeTagGroup(group: TagGroup): TagGroup {
  const words = group.groupType === 'SYSTEM' ? systemGroupText(group.groupCode) : undefined
  return words ? { ...group, groupName: words.name, description: words.description } : group
}

/** The sections in the user's language, with only those tags that match what was typed or whose group does. */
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
