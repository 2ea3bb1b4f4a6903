import { isNativeShell, openOutside } from './shell'

export interface TapWindow {
  /** Shows a web address. Returns false if the browser refused the window or the user has closed it. */
  go: (address: string) => Promise<boolean>
  /** Closes the window, unless it shows an address already. */
  close: () => void
}

/**
 * Opens a window for an address that the app still has to request. Browsers allow new windows only during a tap, so
 * call this before the first `await`. Until `go` is called, the window shows the text `waiting`.
 *
 * In the native shell, no window opens: `go` shows the web page in the phone's browser or, with `inPlace`, in place of
 * the app. Use `inPlace` only for web pages that lead back to the app.
 */
export function openWindowInTap(waiting: string, { inPlace = false } = {}): TapWindow {
  if (isNativeShell()) {
    return {
      go: async (address) => {
        const url = readWebAddress(address)
        if (inPlace) location.assign(url)
        else await openOutside(url)
        return true
      },
      close: () => undefined,
    }
  }

  // Don't pass "noopener": `window.open` would then always return null.
  let opened = window.open('about:blank', '_blank')
  if (opened) {
    opened.opener = null
    fill(opened.document, waiting)
  }
  return {
    go: async (address) => {
      const url = readWebAddress(address)
      if (!opened || opened.closed) return false
      const link = opened.document.createElement('a')
      link.href = url
      link.rel = 'noreferrer'
      link.click()
      opened = null
      return true
    },
    close: () => {
      opened?.close()
      opened = null
    },
  }
}

/** Accepts only web addresses: a "javascript:" address would run with the app's rights. */
function readWebAddress(address: string): string {
  const url = new URL(address)
  if (!/^https?:$/.test(url.protocol)) throw new Error('mobile.requestFailed')
  return url.href
}

/** Shows the text in the app's colours, so that the window isn't white when the app is dark. */
function fill(page: Document, text: string) {
  const { backgroundColor, color, font } = getComputedStyle(
    document.querySelector('.app-shell') ?? document.body,
  )
  const viewport = page.createElement('meta')
  viewport.name = 'viewport'
  viewport.content = 'width=device-width'
  page.head.append(viewport)
  page.title = text
  page.body.textContent = text
  Object.assign(page.body.style, { backgroundColor, color, font, margin: '40vh 0 0', textAlign: 'center' })
}
