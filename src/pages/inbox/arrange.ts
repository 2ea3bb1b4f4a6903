import { type ConversationItem, getConversationId, isConversationPinned } from '@/domain/conversations/item'
import { type InboxQuery, isPinnedTab, tabOf } from './query'

export interface ShownRow {
  id: number
  item: ConversationItem
  /** How many conversations are pinned, on the last of them: a line parts them from the others. */
  pinnedAbove?: number
}

/** Rows are drawn anew only when their conversation is another one. */
const drawn = new WeakMap<ConversationItem, ShownRow>()

function rowOf(item: ConversationItem): ShownRow {
  const row = drawn.get(item) ?? { id: getConversationId(item), item }
  drawn.set(item, row)
  return row
}

/** The rows as they are shown. Among all conversations the pinned ones can be folded up to the first. */
export function arrangeRows(
  items: readonly ConversationItem[],
  query: InboxQuery,
  pinnedOpen: boolean,
): ShownRow[] {
  if (isPinnedTab(query)) return items.filter(isConversationPinned).map(rowOf)
  if (tabOf(query) !== 'all') return items.map(rowOf)
  const pinned = items.filter(isConversationPinned)
  const shown = pinnedOpen ? pinned : pinned.slice(0, 1)
  const others = items.filter((item) => !isConversationPinned(item))
  const last = shown.at(-1)
  return [
    ...shown.map((item) => (item === last ? { ...rowOf(item), pinnedAbove: pinned.length } : rowOf(item))),
    ...others.map(rowOf),
  ]
}
