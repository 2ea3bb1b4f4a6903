/** Puts text on the clipboard; fails when the phone refuses. */
export async function writeClipboard(text: string): Promise<void> {
  // Pages without https have no clipboard interface, so the older way stays as the fallback.
  if (navigator.clipboard) return navigator.clipboard.writeText(text)
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('clipboard refused')
}
