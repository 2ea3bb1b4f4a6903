import { watch } from 'vue'

/**
 * Gives the focus back to a control that was disabled while the form was busy. After a failure, keyboard users can then
 * continue where they were.
 */
export function useKeptFocus(isBusy: () => boolean): void {
  let focused: Element | null = null
  const keep = () => {
    if (isBusy()) focused = document.activeElement
  }
  const giveBack = () => {
    // Leave the focus alone if the user has moved it to another control meanwhile.
    const isFree = !document.activeElement?.matches('a, button, input, textarea, select, [tabindex]')
    if (!isBusy() && isFree && focused instanceof HTMLElement) focused.focus()
  }
  watch(isBusy, keep, { flush: 'sync' })
  watch(isBusy, giveBack, { flush: 'post' })
}
