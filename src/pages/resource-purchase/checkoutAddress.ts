import { isSafeAddress } from '@/core/addresses'
import { installation } from '@/core/installation'
import { sessionStore } from '@/core/session'
import { hostOrigin } from '@/platform/system'
import { isWord } from './reply'
import { PurchaseError } from './texts'

const longest = 16_384

/**
 * The full address of a checkout. If `address` is only a path, `base` gives the origin. Fails unless the result is a
 * plain https address.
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
    // `base` may be invalid, too. Fail in the same way.
  }
  throw new PurchaseError('invalidPaymentUrl')
}

/** The checkout of the installation's own server may have another address than its API. */
function checkoutBase(): string {
  const { apiBase } = sessionStore
  const isOwn = installation.checkoutBase && apiBase === installation.apiBase
  return isOwn ? installation.checkoutBase : new URL(apiBase, hostOrigin()).href
}
