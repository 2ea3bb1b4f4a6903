import { isSafeAddress } from '@/core/addresses'
import { installation } from '@/core/installation'
import { sessionStore } from '@/core/session'
import { hostOrigin } from '@/platform/system'
import { isWord } from './reply'
import { PurchaseError } from './texts'

const longest = 16_384

/**
 * Returns the full address of a checkout page. If `address` is only a path, the origin of `base` is added. Throws an
 * error unless the result is a plain https address.
 */
export function resolveCheckoutUrl(address: string, base = checkoutBase()): string {
  const isPlain = isWord(address) && address.length <= longest && !/^\/\/|\\/.test(address)
  const isWhole = /^[a-z][a-z\d+.-]*:/i.test(address)
  try {
    if (isPlain && (isWhole || address.startsWith('/'))) {
      const url = isWhole ? address : new URL(base).origin + address
      if (isSafeAddress(url)) return new URL(url).href
    }
  } catch {
    // `base` may be invalid, too: continue with the error below.
  }
  throw new PurchaseError('invalidPaymentUrl')
}

/**
 * `installation.checkoutBase` is valid only for the server for which this app was built. For any other server, the
 * checkout has the same origin as the API.
 */
function checkoutBase(): string {
  const { apiBase } = sessionStore
  const isOwn = installation.checkoutBase && apiBase === installation.apiBase
  return isOwn ? installation.checkoutBase : new URL(apiBase, hostOrigin()).href
}
