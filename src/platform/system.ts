/** These functions read the phone's settings and connection. */

/** The languages that the user has chosen for the phone, the preferred one first. They are tags such as "en-GB". */
export const systemLanguages = (): readonly string[] =>
  typeof navigator === 'undefined' ? [] : navigator.languages

export const mediaMatches = (query: string): boolean =>
  typeof matchMedia === 'function' && matchMedia(query).matches

/** Calls back whenever the media query starts or stops matching, until the returned function is called. */
export function watchMedia(query: string, onChange: () => void): () => void {
  if (typeof matchMedia !== 'function') return () => {}
  const list = matchMedia(query)
  list.addEventListener('change', onChange)
  return () => list.removeEventListener('change', onChange)
}

export const prefersReducedMotion = () => mediaMatches('(prefers-reduced-motion: reduce)')

/** The origin of the app's address, such as "https://app.example.com"; empty if there is none. */
export const hostOrigin = () =>
  typeof location === 'undefined' || location.origin === 'null' ? '' : location.origin

/** True if there is certainly no connection. False doesn't mean that there is one. */
export const isOffline = (): boolean => typeof navigator !== 'undefined' && navigator.onLine === false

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
