import { watch } from 'vue'
import { canAccess } from '@/core/access'
import type { SocketFrame } from '@/core/messageSocket'
import { sessionStore } from '@/core/session'
import { onPageShow } from '@/platform/pages'
import { useGathered } from './useGathered'
import { useLiveSocket } from './useLiveSocket'
import { useUnread } from './useUnread'

/** Frames after which more or fewer messages may be unread. */
const changes = new Set(['new_message', 'conversation_read', 'conversation_refresh'])

/** Milliseconds in which news is gathered: each count costs a request. */
const gathering = 2000

/** The number of unread messages on the tabs, for pages that show no conversations. */
export function useUnreadBadge() {
  const unread = useUnread()
  const askSoon = useGathered(
    () => unread.ask(),
    () => gathering,
  )

  function hear(frame: SocketFrame): void {
    if (!canAccess('inbox')) return
    unread.hear(frame)
    if (frame.type === 'auth_success') unread.ask()
    else if (changes.has(frame.type)) askSoon()
  }
  const socket = useLiveSocket(hear)

  return {
    /** For pages with a socket of their own. */
    hear,
    watchUnread: () => {
      if (canAccess('inbox')) socket.open()
    },
  }
}

/** The same for pages that hear of nothing else. On a slow line it is known late who may see chats. */
export function keepUnreadBadge(): void {
  const { watchUnread } = useUnreadBadge()
  onPageShow(watchUnread)
  watch(() => sessionStore.permissionsLoaded, watchUnread)
}
