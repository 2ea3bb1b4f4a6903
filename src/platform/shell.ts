/**
 * The app runs in a browser, or in a web view inside a native phone app: the native shell. These functions tell which
 * of the two it is, and use the shell for tasks that it does better than a browser.
 *
 * The shell sets `window.Capacitor` before the app starts. The libraries for the shell's tasks are loaded only inside
 * the shell.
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

/** Opens a web address in the browser, never inside the app. */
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
  /** The heading of the share sheet. Not all phones show it. */
  dialogTitle?: string
}

/** Whether the phone has a share sheet for links. */
export const canShare = () => isNativeShell() || typeof navigator.share === 'function'

/** Fails if the phone has no share sheet, but not if the user closes the sheet without sharing. */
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
