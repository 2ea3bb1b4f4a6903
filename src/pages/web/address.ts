const webAddress = /^https:\/\/[a-z\d.-]+(:\d{1,5})?([/?#]\S*)?$/i

/**
 * Whether the app may show an external page. Anyone can send a link to this page, so only plain https addresses are
 * allowed. The app's own origin is refused, because its pages could read the app's stored data.
 */
export function isShowable(address: string, ownOrigin: string): boolean {
  if (!webAddress.test(address)) return false
  try {
    return new URL(address).origin !== ownOrigin
  } catch {
    return false
  }
}
