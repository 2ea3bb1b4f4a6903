import { ref } from 'vue'
import { sessionStore } from '@/core/session'
import { onPageCover, onPageShow, relaunch } from '@/platform/pages'

interface GuestPage {
  /** Called when the page opens and when the page above it closes, but not when the app returns from the background. */
  enter: () => void
  /** Called when another page covers this one, and when a user who is signed in comes to this page. */
  leave?: () => void
}

/** For pages that are only for users who aren't signed in. Signed-in users are sent to the home page at once. */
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
