import type { UnknownRecord } from '@/core/records'

/** A group of the tenant's tag catalogue. */
export interface TagGroup {
  groupCode: string
  groupName: string
  /** The platform maintains the system groups; their tags can't be edited. */
  groupType: 'SYSTEM' | 'CUSTOM'
  description: string
  /** Whether a customer may carry several tags of the group. */
  selectionMode: 'SINGLE' | 'MULTIPLE'
  tagCount: number
}

export interface ManagedTag {
  /** What filters and writes name the tag by. */
  id: number
  tagCode: string
  tagName: string
  alias: string
  description: string
  groupCode: string
  /** "MANUAL" for the staff's own, "AI", or anything else for tags that follow from data. */
  source: string
  manualEditable: boolean
  /** 1 enabled, 2 disabled. */
  status: number
  customerCount: number
  createdAt: string
}

const text = (value: unknown) => String(value ?? '')

export const readTagGroup = (record: UnknownRecord): TagGroup => ({
  groupCode: text(record.groupCode),
  groupName: text(record.groupName),
  groupType: record.groupType === 'SYSTEM' ? 'SYSTEM' : 'CUSTOM',
  description: text(record.description),
  selectionMode: record.selectionMode === 'SINGLE' ? 'SINGLE' : 'MULTIPLE',
  tagCount: Number(record.tagCount) || 0,
})

export const readManagedTag = (record: UnknownRecord): ManagedTag => ({
  id: Number(record.id) || 0,
  tagCode: text(record.tagCode),
  tagName: text(record.tagName),
  alias: text(record.alias),
  description: text(record.description),
  groupCode: text(record.groupCode),
  source: text(record.source),
  // Older tags lack it.
  manualEditable: record.manualEditable !== false,
  status: Number(record.status) || 0,
  customerCount: Number(record.customerCount) || 0,
  createdAt: text(record.createdAt),
})
