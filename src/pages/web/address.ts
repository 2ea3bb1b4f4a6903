const webAddress = /^https:\/\/[a-z\d.-]+(:\d{1,5})?([/?#]\S*)?$/i

/**
 * Whether an outside page may be shown inside the app. Anyone can write a link that leads here: only plain https
 * passes, and never a page of the app's own origin, which could read what the app has stored.
 */
export function isShowable(address: string, ownOrigin: string): boolean {
  if (!webAddress.test(address)) return false
  try {
    return new URL(address).origin !== ownOrigin
  } catch {
    return false
  }
}
