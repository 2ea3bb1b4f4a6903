import { isRecord, type UnknownRecord } from '@/core/records'
import { formatDateTime } from '@/domain/calendar/dateTime'
import { translate } from '@/i18n/translate'
import type { ResourceField, ResourceFieldOption } from '../fields'
import './texts'

/** A record in a list. */
export interface ResourceRow {
  id: string
  name: string
  /** What else tells it from others, such as a price. */
  note: string
  /** In words. */
  status: string
  createdAt: string
}

/** A record as the page shows it that serves several kinds. */
export interface ResourceRecord extends ResourceRow {
  /** What its form begins with. */
  form: UnknownRecord
  facts: readonly ResourceFact[]
  /** The platform maintains some of them. */
  mayEdit: boolean
  mayDelete: boolean
  /** For records that can be switched off and on again. */
  isOn?: boolean
}

interface ResourceFact {
  label: string
  value: string
}

interface ResourceRequest {
  /** The first is 1. */
  page: number
  query: string
  /** What the records are part of: the code of a tag group, or the id of a knowledge base. */
  parent: string
}

/** One of the things that a business owns many of. */
export interface ResourceKind {
  /** Key of what its records are called. */
  title: string
  icon: string
  /** Key of what its search looks for; missing for names and all else. */
  searchLabel?: string
  /** The menu that the user needs for them; "" for any who is signed in. */
  menu: string
  /** Their page in the web console. */
  consolePath: string
  list: (request: ResourceRequest) => Promise<{ list: ResourceRow[]; total: number }>
  /** Fails when there is no such record any more. Missing where each record has a page of its own. */
  read?: (id: string, parent: string) => Promise<ResourceRecord>
  /** Those of a new record differ. Missing for records that are only looked at, as are the writes below. */
  fields?: (record?: ResourceRecord) => readonly ResourceField[]
  /** What the form of a new record begins with. */
  blank?: UnknownRecord
  create?: (form: UnknownRecord, parent: string) => Promise<unknown>
  /** The records of a new one's name, with what stands in their forms. */
  findLike?: (form: UnknownRecord, parent: string) => Promise<(UnknownRecord & { id: string })[]>
  update?: (id: string, form: UnknownRecord) => Promise<unknown>
  turn?: (record: ResourceRecord) => Promise<unknown>
  remove?: (record: ResourceRecord) => Promise<unknown>
}

/** What was typed into a field, without blanks around it. */
export const typedText = (value: unknown): string => String(value ?? '').trim()

export const nameField: ResourceField = { key: 'name', label: 'mobile.name', required: true, max: 100 }
export const descriptionField: ResourceField = {
  key: 'description',
  label: 'mobile.description',
  kind: 'textarea',
  max: 2000,
}

/** The options with those that a record holds although they aren't offered: saving it must not drop them. */
export const withStored = (
  options: readonly ResourceFieldOption[],
  stored: readonly string[],
): ResourceFieldOption[] => [
  ...options,
  ...stored
    .filter((value) => value && !options.some((option) => option.value === value))
    .map((value) => ({ value, label: value })),
]

/** The record in an answer that may name it. */
export function recordIn(answer: unknown, name: string): UnknownRecord {
  const record = isRecord(answer) && isRecord(answer[name]) ? answer[name] : answer
  if (!isRecord(record)) throw new Error('mobile.resourceUnavailable')
  return record
}

/** Those facts that are known, by the keys of their labels, and when the record was made and changed. */
export const factsOf = (
  record: UnknownRecord,
  known: Readonly<Record<string, string>> = {},
): ResourceFact[] =>
  Object.entries({
    ...known,
    'mobile.createdAt': timeText(record.createdAt ?? record.CreatedAt ?? record.created_at),
    'mobile.updatedAt': timeText(record.updatedAt ?? record.UpdatedAt ?? record.updated_at),
  })
    .filter(([, value]) => value)
    .map(([label, value]) => ({ label: translate(label), value }))

const timeText = (value: unknown): string => (value ? formatDateTime(value) : '')
