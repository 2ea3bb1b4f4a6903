import type { Conversation } from '@/domain/conversations/record'
import { type InboxQuery, isPinnedTab, tabOf } from './query'

interface ShownRow extends Conversation {
  /** The number of pinned conversations. Set only on the last pinned row, below which a line is drawn. */
  pinnedAbove?: number
}

/**
 * The rows in the order of the list. On the tab "all", pinned rows come first, and only one of them if `pinnedOpen` is
 * false.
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
