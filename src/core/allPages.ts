import { findList, rowsOf } from './answers'
import { firstGiven, isRecord, recordOf, type UnknownRecord } from './records'

/**
 * The number of rows on a full page. If the server doesn't count the rows, `read` has to request pages of this size.
 */
const pageSize = 100

interface PagesOptions {
  /** Reading fails if the list has more pages than this, because the server may be sending pages without end. */
  mostPages?: number
  /** The error message for an answer without a list, and for a list with too many pages. */
  failure?: string
}

/**
 * Reads the pages of a list one after another, until it has as many rows as the server has counted. If the server
 * doesn't count the rows, stops after the first page that isn't full. The caller can leave the loop earlier.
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

/** The list changed while it was read: a colleague added or removed a row, or the server sent the same rows again. */
export class ListChangedError extends Error {}

interface AllPagesOptions<Row> extends PagesOptions {
  /** Returns the id of a row, by which repeated rows are recognised. */
  idOf?: (row: Row) => unknown
  /**
   * The error message for a list that changed while it was read. Needed if the user must not take a part of the list for
   * the whole. Without it, the rows that the server sent are returned, even if it has counted more.
   */
  changed?: string
  /** The error message if the server sends fewer rows than it has counted. */
  incomplete?: string
}

/** Returns the rows of all pages of a list. */
export async function readAllPages<Row>(
  read: (page: number) => Promise<unknown>,
  toRow: (raw: UnknownRecord) => Row,
  options: AllPagesOptions<Row> = {},
): Promise<Row[]> {
  const { idOf = (row) => row, changed, incomplete = changed } = options
  const rows = new Map<unknown, Row>()
  let expected = 0
  for await (const { rows: found, total } of eachPage(read, options)) {
    const known = rows.size
    for (const row of found.map(toRow)) rows.set(idOf(row), row)
    const isSteady = (!expected || !total || total === expected) && (rows.size > known || !found.length)
    if (changed && !isSteady) throw new ListChangedError(changed)
    expected ||= total
  }
  if (incomplete && rows.size < expected) throw new ListChangedError(incomplete)
  return [...rows.values()]
}
