import { useGathered } from '@/components/useGathered'
import { useLiveSocket } from '@/components/useLiveSocket'
import { useUnread } from '@/components/useUnread'
import { canAccess } from '@/core/access'

/** Frames after which more or fewer messages may be unread. */
const changes = new Set(['new_message', 'conversation_read', 'conversation_refresh'])

/** Milliseconds in which news is gathered: each count costs a request. */
const gathering = 2000

/** The number of unread messages on the tabs, from the start of the app on, and not only once the inbox was opened. */
export function useUnreadBadge(): { watchUnread: () => void } {
  const unread = useUnread()
  const askSoon = useGathered(
    () => unread.ask(),
    () => gathering,
  )

  const socket = useLiveSocket((frame) => {
    unread.hear(frame)
    if (frame.type === 'auth_success') unread.ask()
    else if (changes.has(frame.type)) askSoon()
  })

  return {
    watchUnread: () => {
      if (canAccess('inbox')) socket.open()
    },
  }
}
