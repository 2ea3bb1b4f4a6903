import type { Conversation } from '@/domain/conversations/record'
import { type InboxQuery, isPinnedTab, tabOf } from './query'

interface ShownRow extends Conversation {
  /** How many conversations are pinned, on the last of them: a line parts them from the others. */
  pinnedAbove?: number
}

/** The rows as they are shown. Among all conversations the pinned ones can be folded up to the first. */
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
