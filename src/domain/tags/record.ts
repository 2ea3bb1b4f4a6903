import { firstText, type UnknownRecord } from '@/core/records'

export interface TagGroup {
  groupCode: string
  groupName: string
  /** Users can't edit the tags of system groups. */
  groupType: 'SYSTEM' | 'CUSTOM'
  description: string
  /** Whether a customer can have several tags of the group. */
  selectionMode: 'SINGLE' | 'MULTIPLE'
  tagCount: number
}

export interface ManagedTag {
  /** Used in filters, and in requests that change the tag. */
  id: number
  tagCode: string
  tagName: string
  alias: string
  description: string
  groupCode: string
  /** "MANUAL" if users set the tag, "AI" if the AI does. With any other value, the server derives the tag from data. */
  source: string
  manualEditable: boolean
  /** 1 enabled, 2 disabled. */
  status: number
  customerCount: number
  createdAt: string
}

export const readTagGroup = (record: UnknownRecord): TagGroup => ({
  groupCode: firstText(record.groupCode),
  groupName: firstText(record.groupName),
  groupType: record.groupType === 'SYSTEM' ? 'SYSTEM' : 'CUSTOM',
  description: firstText(record.description),
  selectionMode: record.selectionMode === 'SINGLE' ? 'SINGLE' : 'MULTIPLE',
  tagCount: Number(record.tagCount) || 0,
})

export const readManagedTag = (record: UnknownRecord): ManagedTag => ({
  id: Number(record.id) || 0,
  tagCode: firstText(record.tagCode),
  tagName: firstText(record.tagName),
  alias: firstText(record.alias),
  description: firstText(record.description),
  groupCode: firstText(record.groupCode),
  source: firstText(record.source),
  // Older tags lack this field and are editable.
  manualEditable: record.manualEditable !== false,
  status: Number(record.status) || 0,
  customerCount: Number(record.customerCount) || 0,
  createdAt: firstText(record.createdAt),
})
