/** What the phone tells about itself. */

export interface SystemInformation {
  /** BCP 47 tag of the system language, empty when the system tells none. */
  language: string
  theme: 'light' | 'dark'
}

export function systemInformation(): SystemInformation {
  return {
    language: typeof navigator === 'undefined' ? '' : (navigator.language ?? ''),
    theme: mediaMatches('(prefers-color-scheme: dark)') ? 'dark' : 'light',
  }
}

/** Whether the media query matches; undefined where media queries are not available. */
export function mediaMatches(query: string): boolean | undefined {
  return typeof matchMedia === 'function' ? matchMedia(query).matches : undefined
}

/** Calls back on every change of the media query's answer until the returned function is called. */
export function watchMedia(query: string, onChange: () => void): () => void {
  if (typeof matchMedia !== 'function') return () => {}
  const list = matchMedia(query)
  if (typeof list.addEventListener === 'function') {
    list.addEventListener('change', onChange)
    return () => list.removeEventListener('change', onChange)
  }
  // Web views before 2020 know only the older pair.
  const older = list as unknown as Record<'addListener' | 'removeListener', (listener: () => void) => void>
  older.addListener(onChange)
  return () => older.removeListener(onChange)
}

export const prefersReducedMotion = () => mediaMatches('(prefers-reduced-motion: reduce)') === true

/** The origin of the page that hosts the app; empty outside a browser. */
export const hostOrigin = () =>
  typeof location === 'undefined' || location.origin === 'null' ? '' : location.origin

export function onNetworkChange(onChange: (connected: boolean) => void): () => void {
  if (typeof window === 'undefined') return () => {}
  const online = () => onChange(true)
  const offline = () => onChange(false)
  window.addEventListener('online', online)
  window.addEventListener('offline', offline)
  return () => {
    window.removeEventListener('online', online)
    window.removeEventListener('offline', offline)
  }
}
