import type { PaymentOptions } from './order'
import { purchaseText } from './texts'

interface PaymentMethodEntry {
  key: string
  label: string
}

const namedHere = ['union-pay', 'fps', 'credit-card', 'alipay', 'wechat-pay'] as const

/**
 * The server names only groups of payment methods ("families"). Each group contains a payment provider and the methods
 * that it accepts.
 */
const families = new Map<string, () => PaymentMethodEntry[]>([
  [
    'stripe',
    () => [
      { key: 'stripe', label: 'Stripe' },
      { key: 'visa', label: 'Visa' },
      { key: 'mastercard', label: 'Mastercard' },
      { key: 'american-express', label: 'American Express' },
      { key: 'discover', label: 'Discover' },
    ],
  ],
  [
    'kpay',
    () => [
      { key: 'kpay', label: 'KPay' },
      ...namedHere.map((key) => ({ key, label: purchaseText(`method_${key}`) })),
    ],
  ],
])

/** The payment methods of the given families. Unknown families are left out, and each family is listed once. */
export function expandPaymentMethods(names: readonly string[]): PaymentMethodEntry[] {
  const known = new Set(names.map((name) => name.trim().toLowerCase()))
  return [...known].flatMap((name) => families.get(name)?.() ?? [])
}

/** Whether the buyer can change the payment method of the order now. */
export function canSwitchPayment(options: PaymentOptions): boolean {
  const { canSwitch, availablePaymentMethods, switchMode, orderStatus } = options
  if (!canSwitch || !availablePaymentMethods.length) return false
  // Some answers have no mode. The method can then be changed only after a failed payment.
  const mode = switchMode.trim().toUpperCase() || 'FAILURE_FALLBACK'
  return mode === 'FAILURE_FALLBACK'
    ? ['FAILED', 'CANCELED'].includes(orderStatus)
    : mode === 'USER_INITIATED' && orderStatus === 'PENDING'
}
