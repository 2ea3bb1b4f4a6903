import { openLayer } from '@/platform/pages'

export interface Stage {
  /** Selectors for the widget. */
  element: string
  button: string
  /** The widget is about to appear above the app. Until then the app stays in reach, also on a slow connection. */
  raise: () => void
  clear: () => void
}

/** Puts up the place where the widget appears. Back asks to dismiss it, like any sheet. */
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
 * The widget draws itself into the body, where an open modal dialog would keep it out of reach. So the dialogs stop
 * being modal for the time, and the whole app is out of reach instead. Gives the way back.
 */
function coverApp(): () => void {
  const app = document.getElementById('app')
  const dialogs = [...document.querySelectorAll<HTMLDialogElement>('dialog[open]')]
  for (const dialog of dialogs) reopen(dialog, false)
  if (app) app.inert = true
  return () => {
    if (app) app.inert = false
    for (const dialog of dialogs) if (dialog.open && dialog.isConnected) reopen(dialog, true)
    // A dialog that opens focuses its first button. Whoever asked for the captcha knows a better place.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  }
}

function reopen(dialog: HTMLDialogElement, modal: boolean) {
  // It stays in sight, so that it doesn't slide in again.
  dialog.style.display = 'block'
  dialog.close()
  if (modal) dialog.showModal()
  else dialog.show()
  dialog.style.display = ''
}
