import { ref } from 'vue'
import { sessionStore } from '@/core/session'
import { onPageCover, onPageShow, relaunch } from '@/platform/pages'

interface GuestPage {
  /** The page came to the front, other than back from the background. */
  enter: () => void
  /** Another page covers it. */
  leave?: () => void
}

/** A page for people without a session: whoever holds one is sent home, and sees nothing of the page on the way. */
export function useGuestPage({ enter, leave }: GuestPage) {
  const leaving = ref(sessionStore.token !== '')
  let entered = false

  const goHome = (): Promise<void> =>
    relaunch('/pages/home/index').catch(() => {
      leaving.value = false
    })

  onPageShow(() => {
    if (sessionStore.token) {
      leave?.()
      void goHome()
    } else if (!entered) {
      entered = true
      enter()
    }
  })
  onPageCover(() => {
    entered = false
    leave?.()
  })

  return { leaving, goHome }
}
