import { watch } from 'vue'
import { canAccess } from '@/core/access'
import type { SocketFrame } from '@/core/messageSocket'
import { sessionStore } from '@/core/session'
import { onPageShow } from '@/platform/pages'
import { useGathered } from './useGathered'
import { useLiveSocket } from './useLiveSocket'
import { useUnread } from './useUnread'

/** Types of socket frames after which the number of unread messages may have changed. */
const changes = new Set(['new_message', 'conversation_read', 'conversation_refresh'])

/** In milliseconds. For all news within this time, the counts are requested once. */
const gathering = 2000

/** Keeps the number of unread messages on the tab bar up to date, for pages that show no conversations. */
export function useUnreadBadge() {
  const unread = useUnread()
  const askSoon = useGathered(
    () => unread.ask(),
    () => gathering,
  )

  function hear(frame: SocketFrame): void {
    if (!canAccess('inbox')) return
    unread.hear(frame)
    if (frame.type === 'auth_success') void unread.ask()
    else if (changes.has(frame.type)) askSoon()
  }
  const socket = useLiveSocket(hear)

  return {
    /** For pages that have their own socket: call this with each of its frames. */
    hear,
    watchUnread: () => {
      if (canAccess('inbox')) socket.open()
    },
  }
}

/**
 * Keeps the number of unread messages up to date on pages that need no other news. On a slow connection, the
 * permissions arrive only after the page is shown, so this tries again when they arrive.
 */
export function keepUnreadBadge(): void {
  const { watchUnread } = useUnreadBadge()
  onPageShow(watchUnread)
  watch(() => sessionStore.permissionsLoaded, watchUnread)
}
