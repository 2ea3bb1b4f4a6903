import { openLayer } from '@/platform/pages'

export interface Stage {
  /** CSS selectors that are passed to the captcha widget. */
  element: string
  button: string
  /**
   * Blocks the app behind the widget. Call this only when the widget appears: while it is loading, the user can still
   * use the app.
   */
  raise: () => void
  clear: () => void
}

/** Creates the elements for the widget. When the user goes back, `dismiss` is called, as for any sheet. */
export function setStage(dismiss: () => void): Stage {
  const id = `vizozedar-captcha-${Date.now()}`
  const container = document.createElement('div')
  const element = document.createElement('div')
  element.id = `${id}-element`
  const button = document.createElement('button')
  button.id = `${id}-button`
  button.hidden = true
  container.append(element, button)
  document.body.append(container)
  const release = openLayer(dismiss)
  let uncoverApp = () => {}

  return {
    element: `#${element.id}`,
    button: `#${button.id}`,
    raise: () => {
      uncoverApp = coverApp()
    },
    clear: () => {
      container.remove()
      uncoverApp()
      release()
    },
  }
}

/**
 * The widget adds itself to the body, where the user couldn't reach it behind an open modal dialog. So make open
 * dialogs non-modal for now, and block the whole app instead. Returns the function that undoes this.
 */
function coverApp(): () => void {
  const app = document.getElementById('app')
  const dialogs = [...document.querySelectorAll<HTMLDialogElement>('dialog[open]')]
  for (const dialog of dialogs) reopen(dialog, false)
  if (app) app.inert = true
  return () => {
    if (app) app.inert = false
    for (const dialog of dialogs) if (dialog.open && dialog.isConnected) reopen(dialog, true)
    // A reopened dialog focuses its first button. Remove that focus: the form will focus the field for the code.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  }
}

function reopen(dialog: HTMLDialogElement, modal: boolean) {
  // Keep the dialog visible, so that it doesn't slide in again.
  dialog.style.display = 'block'
  dialog.close()
  if (modal) dialog.showModal()
  else dialog.show()
  dialog.style.display = ''
}
