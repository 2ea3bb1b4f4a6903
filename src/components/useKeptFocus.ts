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
    // Meanwhile a tap or Escape may have moved it, to something that is no control.
    const isFree = !document.activeElement?.matches('a, button, input, textarea, select, [tabindex]')
    if (!isBusy() && isFree && focused instanceof HTMLElement) focused.focus()
  }
  watch(isBusy, keep, { flush: 'sync' })
  watch(isBusy, giveBack, { flush: 'post' })
}
