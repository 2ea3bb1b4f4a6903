const webAddress = /^https:\/\/[a-z\d.-]+(:\d{1,5})?([/?#]\S*)?$/i

/**
 * Whether the app may show the external page `address`. Strangers can send users a link to any address, so only plain
 * https addresses are allowed. Addresses on the app's own origin are refused, because a page from there could read the
 * app's stored data.
 */
export function isShowable(address: string, ownOrigin: string): boolean {
  if (!webAddress.test(address)) return false
  try {
    return new URL(address).origin !== ownOrigin
  } catch {
    return false
  }
}
