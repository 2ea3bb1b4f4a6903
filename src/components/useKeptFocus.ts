import { watch } from 'vue'

/**
 * A control that is disabled while the form is busy loses the focus. It gets it back afterwards, so that whoever uses
 * a keyboard goes on where the failure happened.
 */
export function useKeptFocus(isBusy: () => boolean): void {
  let focused: Element | null = null
  const keep = () => {
    if (isBusy()) focused = document.activeElement
  }
  const giveBack = () => {
    const isFree = document.activeElement === document.body
    if (!isBusy() && isFree && focused instanceof HTMLElement) focused.focus()
  }
  watch(isBusy, keep, { flush: 'sync' })
  watch(isBusy, giveBack, { flush: 'post' })
}
