import { watch } from 'vue'
import { onPageShow } from '@/platform/pages'
import { sessionStore } from './session'

/**
 * For loaded data that contains texts in the user's language: calls `load` whenever the page is shown, and whenever
 * the app's language changes.
 */
export function onShowOrLanguage(load: () => unknown): void {
  onPageShow(load)
  watch(
    () => sessionStore.locale,
    () => void load(),
  )
}
