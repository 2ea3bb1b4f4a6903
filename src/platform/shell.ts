/**
 * The native shell around the web view, and the tasks that it does better than a browser.
 *
 * The shell sets `window.Capacitor` before the app starts, so `isNativeShell` and `shellPlatform` need no further code.
 * The code that talks to the shell is loaded only inside a shell.
 */

interface ShellAnnouncement {
  isNativePlatform?: () => boolean
  getPlatform?: () => string
}

const announcement = () => (globalThis as { Capacitor?: ShellAnnouncement }).Capacitor

export const isNativeShell = () => announcement()?.isNativePlatform?.() === true

export function shellPlatform(): 'android' | 'ios' | 'web' {
  const platform = isNativeShell() ? announcement()?.getPlatform?.() : 'web'
  return platform === 'android' || platform === 'ios' ? platform : 'web'
}

/** Shows an outside address in the browser, never inside the app. */
export async function openOutside(url: string): Promise<void> {
  if (isNativeShell()) {
    const { Browser } = await import('@capacitor/browser')
    await Browser.open({ url })
  } else {
    window.open(url, '_blank', 'noopener,noreferrer')
  }
}

interface SharedLink {
  title: string
  url: string
  /** Heading of the share sheet, where the phone shows one. */
  dialogTitle?: string
}

/** Whether the phone has a share sheet for links. */
export const canShare = () => isNativeShell() || typeof navigator.share === 'function'

/** Fails when the phone has no share sheet; a dismissed sheet is no failure. */
export const shareLink = ({ title, url, dialogTitle }: SharedLink): Promise<void> =>
  ignoreDismissal(async () => {
    if (isNativeShell()) {
      const { Share } = await import('@capacitor/share')
      await Share.share({ title, url, ...(dialogTitle ? { dialogTitle } : {}) })
    } else {
      await navigator.share({ title, url })
    }
  })

/** Ignores the error that phones report when the user closes the share sheet without a choice. */
export async function ignoreDismissal(share: () => Promise<unknown>): Promise<void> {
  try {
    await share()
  } catch (error) {
    const dismissed = error instanceof Error && (error.name === 'AbortError' || /cancel/i.test(error.message))
    if (!dismissed) throw error
  }
}
