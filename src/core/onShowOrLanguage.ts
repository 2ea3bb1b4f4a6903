import { watch } from 'vue'
import { onPageShow } from '@/platform/pages'
import { sessionStore } from './session'

/** For what the server writes in the user's language: read whenever the page is shown, and when it is changed there. */
export function onShowOrLanguage(load: () => unknown): void {
  onPageShow(load)
  watch(
    () => sessionStore.locale,
    () => void load(),
  )
}
