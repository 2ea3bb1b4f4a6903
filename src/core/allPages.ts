import { findList, rowsOf } from './answers'
import { firstGiven, isRecord, recordOf, type UnknownRecord } from './records'

/** Rows on a full page. All lists are asked for as many. */
const pageSize = 100

interface PagesOptions {
  /** A list that goes on after them has no end. */
  mostPages?: number
  /** What is said of an answer without a list, and of a list without an end. */
  failure?: string
}

/**
 * The pages of a list, one after another, up to the last: that completes the count or, where the server doesn't count, is
 * a short one. Whoever has seen enough leaves the loop.
 *
 *   for await (const { rows } of eachPage((page) => inboxApi.getConversationList({ page, pageSize: 100 }))) …
 */
export async function* eachPage(
  read: (page: number) => Promise<unknown>,
  { mostPages = 100, failure = 'mobile.emptyResponse' }: PagesOptions = {},
): AsyncGenerator<{ rows: UnknownRecord[]; total: number }> {
  for (let page = 1, received = 0; page <= mostPages; page++) {
    const answer = await read(page)
    const { total, totalCount } = recordOf(answer)
    const count = Number(firstGiven(total, totalCount)) || 0
    const rows = rowsOf(findList(answer), firstGiven(total, totalCount))
    if (!rows?.every(isRecord)) throw new Error(failure)
    received += rows.length
    yield { rows, total: count }
    if (!rows.length || (count ? received >= count : rows.length < pageSize)) return
  }
  throw new Error(failure)
}

/** Somebody added or removed a row between two pages, or the server repeats itself. */
export class ListChangedError extends Error {}

interface AllPagesOptions<Row> extends PagesOptions {
  /** What tells a row from others. */
  idOf?: (row: Row) => unknown
  /** What is said of a list that changed while it was read. */
  changed?: string
  /** What is said where rows are missing at the end. */
  incomplete?: string
}

/** All rows of a list. A part of them would look like all, so it gives all or fails. */
export async function readAllPages<Row>(
  read: (page: number) => Promise<unknown>,
  toRow: (raw: UnknownRecord) => Row,
  options: AllPagesOptions<Row> = {},
): Promise<Row[]> {
  const { idOf = (row) => row, failure = 'mobile.emptyResponse', changed = failure } = options
  const rows = new Map<unknown, Row>()
  let expected = 0
  for await (const { rows: found, total } of eachPage(read, options)) {
    const known = rows.size
    for (const row of found.map(toRow)) rows.set(idOf(row), row)
    const isSteady = (!expected || !total || total === expected) && (rows.size > known || !found.length)
    if (!isSteady) throw new ListChangedError(changed)
    expected ||= total
  }
  if (rows.size < expected) throw new ListChangedError(options.incomplete ?? changed)
  return [...rows.values()]
}
