import { isNativeShell, openOutside } from './shell'

export interface TapWindow {
  /** Shows a web address. False when the browser refused the window, or the user has closed it. */
  go: (address: string) => Promise<boolean>
  /** Does nothing once the window shows an address. */
  close: () => void
}

/**
 * Opens a window whose address is known only after a request. Browsers allow that within a tap alone, so this is called
 * before the first `await`. Until `go` the window says `waiting`; it knows nothing of the app, nor where it came from.
 *
 * The native shell opens the address in the phone's browser, or `inPlace` of the app, for pages that lead back to it.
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

  // With "noopener" the browser would give no window.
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

/** Anything else, as "javascript:", would run with the app's rights. */
function readWebAddress(address: string): string {
  const url = new URL(address)
  if (!/^https?:$/.test(url.protocol)) throw new Error('mobile.requestFailed')
  return url.href
}

/** In the app's colours: nobody likes a white flash at night. */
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
