import { isSafeAddress } from '@/core/addresses'
import { installation } from '@/core/installation'
import { sessionStore } from '@/core/session'
import { hostOrigin } from '@/platform/system'
import { isWord } from './reply'
import { PurchaseError } from './texts'

const longest = 16_384

/** The address to send a buyer to: https only, nothing hidden in it. A path belongs to the origin of `base`. */
export function resolveCheckoutUrl(address: string, base = checkoutBase()): string {
  const isPlain = isWord(address) && address.length <= longest && !/^\/\/|\\/.test(address)
  const isWhole = /^[a-z][a-z\d+.-]*:/i.test(address)
  try {
    if (isPlain && (isWhole || address.startsWith('/'))) {
      const url = isWhole ? address : new URL(base).origin + address
      if (isSafeAddress(url)) return new URL(url).href
    }
  } catch {
    // A base that is no address leads nowhere either.
  }
  throw new PurchaseError('invalidPaymentUrl')
}

/** The installation's own server may keep its checkout somewhere else. */
function checkoutBase(): string {
  const { apiBase } = sessionStore
  const isOwn = installation.checkoutBase && apiBase === installation.apiBase
  return isOwn ? installation.checkoutBase : new URL(apiBase, hostOrigin()).href
}
