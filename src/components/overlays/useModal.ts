import { inject, onBeforeUnmount, onMounted, type Ref } from 'vue'
import { onPageCover, onPageShow, openLayer, pageKey, useInFront } from '@/platform/pages'
import { dropEarlyTap, lastTap, noteScreenChange } from '../doubleTap'

/**
 * Makes a dialog element modal for as long as its component exists. The page behind can't be used or scrolled, and the
 * focus stays inside until the dialog closes. The phone's Back and Escape both call `close`: on Android, browsers report
 * Back to an open dialog as if the user had pressed Escape.
 */
export function useModal(dialog: Ref<HTMLDialogElement | null>, close: () => void): void {
  const isInFront = useInFront()
  /** Undefined for dialogs outside all pages: they belong to the page in front. */
  const page = inject(pageKey, undefined)
  let release = () => {}

  /** Does nothing while another page covers this one, for example because the dialog's code arrives late. */
  const open = () => {
    if (isInFront() && dialog.value && !dialog.value.open) dialog.value.showModal()
  }

  onMounted(() => {
    let shown = performance.now()
    open()
    release = openLayer(close, page)
    // A sheet whose code is still being loaded is invisible at first. It appears when its animation starts.
    dialog.value?.addEventListener('animationstart', (event) => {
      if (event.target === dialog.value) shown = performance.now()
    })
    // Ignore a quick second tap in the same place: it was meant for the button that opened the dialog.
    dialog.value?.addEventListener('click', (event) => dropEarlyTap(event, shown), true)
    dialog.value?.addEventListener('cancel', (event) => {
      // Don't let the browser close the dialog: the caller decides that.
      event.preventDefault()
      if (event.target !== dialog.value) return
      // If the user presses Escape or Back repeatedly, browsers close the dialog anyway, and `open` shows it again. Wait
      // for that. Otherwise, a question about unsaved text would be hidden below the dialog.
      if (event.cancelable) close()
      else dialog.value?.addEventListener('close', close, { once: true })
    })
    dialog.value?.addEventListener('close', open)
  })

  onBeforeUnmount(() => {
    // Ignore taps that follow at once in the same place: they were meant for the dialog. If the user closed the dialog
    // with a tap beside it, such taps count, because the page was visible there.
    if (lastTap()?.target !== dialog.value) noteScreenChange()
    dialog.value?.close()
    release()
  })

  // Close the dialog while another page covers this one: it would block that page, too.
  onPageCover(() => dialog.value?.close())
  onPageShow(open)
}
