import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { onPageCover, onPageShow, openLayer, useInFront } from '@/platform/pages'
import { dropEarlyTap, lastTap, noteTurn } from '../doubleTap'

/**
 * Makes a dialog element modal while its component is there: the page behind is out of reach and keeps still, the
 * focus stays inside and goes back afterwards, and Escape, Back and a tap beside it ask to close. Where the dialog has
 * steps, Back may do something else.
 */
export function useModal(dialog: Ref<HTMLDialogElement | null>, close: () => void, back = close): void {
  const isInFront = useInFront()
  let release = () => {}

  const open = () => {
    if (dialog.value && !dialog.value.open) dialog.value.showModal()
  }

  onMounted(() => {
    const shown = performance.now()
    open()
    release = openLayer(back)
    // A thumb that taps on means the button that opened the dialog, not what covers it now.
    dialog.value?.addEventListener('click', (event) => dropEarlyTap(event, shown), true)
    dialog.value?.addEventListener('cancel', (event) => {
      // Whoever owns the dialog decides whether it closes.
      event.preventDefault()
      if (event.target === dialog.value) close()
    })
    // Asked again and again, browsers close it all the same.
    dialog.value?.addEventListener('close', () => isInFront() && open())
  })

  onBeforeUnmount(() => {
    // Who closed it by a tap beside it was looking at what lies there.
    if (lastTap()?.target !== dialog.value) noteTurn()
    dialog.value?.close()
    release()
  })

  // A modal dialog on a covered page would keep the page in front out of reach.
  onPageCover(() => dialog.value?.close())
  onPageShow(open)
}
