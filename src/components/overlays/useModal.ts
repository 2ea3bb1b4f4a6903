import { onBeforeUnmount, onMounted, type Ref } from 'vue'
import { currentPage, onPageHide, onPageShow, openLayer } from '@/platform/pages'

/**
 * Makes a dialog element modal while its component is there: the page behind is out of reach and keeps still, the
 * focus stays inside and goes back afterwards, and Escape, Back and a tap beside it ask to close.
 */
export function useModal(dialog: Ref<HTMLDialogElement | null>, close: () => void): void {
  const page = currentPage()
  let release = () => {}

  const open = () => {
    if (dialog.value && !dialog.value.open) dialog.value.showModal()
  }

  onMounted(() => {
    open()
    release = openLayer(close)
    dialog.value?.addEventListener('cancel', (event) => {
      // Whoever owns the dialog decides whether it closes.
      event.preventDefault()
      if (event.target === dialog.value) close()
    })
  })

  onBeforeUnmount(() => {
    dialog.value?.close()
    release()
  })

  // A modal dialog on a covered page would keep the page in front out of reach.
  onPageHide(() => {
    if (currentPage() !== page) dialog.value?.close()
  })
  onPageShow(open)
}
