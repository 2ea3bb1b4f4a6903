import type { Conversation } from '@/domain/conversations/record'
import { type InboxQuery, isPinnedTab, tabOf } from './query'

interface ShownRow extends Conversation {
  /**
   * The number of pinned conversations. Only the lowest pinned row has it: a line with this number is drawn below that
   * row.
   */
  pinnedAbove?: number
}

/**
 * Returns the rows in the order in which the inbox shows them. On the tab "all", pinned rows come first. If
 * `pinnedOpen` is false, only the first of them is shown.
 */
export function arrangeRows(
  conversations: readonly Conversation[],
  query: InboxQuery,
  pinnedOpen: boolean,
): readonly ShownRow[] {
  const pinned = conversations.filter(({ isPinned }) => isPinned)
  if (isPinnedTab(query)) return pinned
  if (tabOf(query) !== 'all') return conversations
  const shown = pinnedOpen ? pinned : pinned.slice(0, 1)
  const last = shown.at(-1)
  return [
    ...shown.map((row) => (row === last ? { ...row, pinnedAbove: pinned.length } : row)),
    ...conversations.filter(({ isPinned }) => !isPinned),
  ]
}
