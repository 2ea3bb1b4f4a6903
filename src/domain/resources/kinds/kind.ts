import { isRecord, type UnknownRecord } from '@/core/records'
import { formatDateTime } from '@/domain/calendar/dateTime'
import { translate } from '@/i18n/translate'
import type { ResourceField, ResourceFieldOption } from '../fields'
import './texts'

/** A record in a list. */
export interface ResourceRow {
  id: string
  name: string
  /** Shown below the name, such as a price. */
  note: string
  /** In the user's language. */
  status: string
  createdAt: string
}

/** A record with all data that its own page shows. */
export interface ResourceRecord extends ResourceRow {
  /** The initial values of its form. */
  form: UnknownRecord
  facts: readonly ResourceFact[]
  /** False for records that users can't change, such as built-in tags. */
  mayEdit: boolean
  mayDelete: boolean
  /** Undefined if records of this kind can't be switched off and on. */
  isOn?: boolean
}

interface ResourceFact {
  label: string
  value: string
}

interface ResourceRequest {
  /** The number of the requested part of the list, beginning with 1. */
  page: number
  query: string
  /** The code of the tag group, or the id of the knowledge base, that contains the records. */
  parent: string
}

/** A kind of records, such as products. Tells the shared pages how to show, read and write its records. */
export interface ResourceKind {
  /** The key of the text that names the records, such as "Products". */
  title: string
  icon: string
  /** The key of the text that names the searched field. Missing if the search isn't limited to one field. */
  searchLabel?: string
  /** The menu permission that the user needs. Empty if all users are allowed to see the records. */
  menu: string
  /** The path of the records' page in the web console. */
  consolePath: string
  /** Missing if the kind has its own page for the list. */
  list?: (request: ResourceRequest) => Promise<{ list: ResourceRow[]; total: number }>
  /** Fails if the record no longer exists. Missing if the kind doesn't use the shared page for a single record. */
  read?: (id: string, parent: string) => Promise<ResourceRecord>
  /**
   * The fields of the form for this record, or for a new one. Missing if the kind has no form that is drawn from a list
   * of fields.
   */
  fields?: (record?: ResourceRecord) => readonly ResourceField[]
  /** The initial values of the form for a new record. */
  blank?: UnknownRecord
  create?: (form: UnknownRecord, parent: string) => Promise<unknown>
  /**
   * Returns the form values of all existing records that have the name in `form`, and possibly of other records. After
   * a time-out, the app compares them with `form` to find out whether the new record was created.
   */
  findLike?: (form: UnknownRecord, parent: string) => Promise<(UnknownRecord & { id: string })[]>
  update?: (id: string, form: UnknownRecord) => Promise<unknown>
  turn?: (record: ResourceRecord) => Promise<unknown>
  remove?: (record: ResourceRecord) => Promise<unknown>
}

/** The text that the user has typed into a field, trimmed. */
export const typedText = (value: unknown): string => String(value ?? '').trim()

export const nameField: ResourceField = { key: 'name', label: 'mobile.name', required: true, max: 100 }
export const descriptionField: ResourceField = {
  key: 'description',
  label: 'mobile.description',
  kind: 'textarea',
  max: 2000,
}

/** Adds the record's stored values that aren't among the options. Otherwise saving the form would lose them. */
export const withStored = (
  options: readonly ResourceFieldOption[],
  stored: readonly string[],
): ResourceFieldOption[] => [
  ...options,
  ...stored
    .filter((value) => value && !options.some((option) => option.value === value))
    .map((value) => ({ value, label: value })),
]

/** Finds the record in the server's answer, which is the record itself or has it in the field `name`. */
export function recordIn(answer: unknown, name: string): UnknownRecord {
  const record = isRecord(answer) && isRecord(answer[name]) ? answer[name] : answer
  if (!isRecord(record)) throw new Error('mobile.resourceUnavailable')
  return record
}

/**
 * Returns the labels and values that a record's page shows: first those in `known`, then the times when the record was
 * created and changed. Leaves out empty values. The keys of `known` are the text keys of the labels.
 */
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
