/** Copies a text to the clipboard. Fails if the phone refuses. */
export async function writeClipboard(text: string): Promise<void> {
  // Pages without https have no clipboard interface. There, the text is copied from a hidden field.
  if (navigator.clipboard) return navigator.clipboard.writeText(text)
  const focused = document.activeElement
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position:fixed;opacity:0'
  // If a dialog is open, put the field into the dialog. Browsers can't copy from a field behind a dialog, but would
  // still report a success.
  const dialog = [...document.querySelectorAll('dialog[open]')].at(-1)
  ;(dialog ?? document.body).append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  if (!copied) throw new Error('clipboard refused')
}
