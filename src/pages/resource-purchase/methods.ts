import type { PaymentOptions } from './order'
import { purchaseText } from './texts'

export interface PaymentMethodEntry {
  key: string
  label: string
}

/** What stands behind the names that the server uses: the gateway first, then what it takes. */
const families = new Map([
  [
    'stripe',
    {
      stripe: 'Stripe',
      visa: 'Visa',
      mastercard: 'Mastercard',
      'american-express': 'American Express',
      discover: 'Discover',
    },
  ],
  ['kpay', { kpay: 'KPay', 'union-pay': '', fps: '', 'credit-card': '', alipay: '', 'wechat-pay': '' }],
] as [string, Record<string, string>][])

/** The methods of the families that the app knows, each family once. */
export function expandPaymentMethods(names: readonly string[]): PaymentMethodEntry[] {
  const known = new Set(names.map((name) => name.trim().toLowerCase()))
  return [...known].flatMap((name) =>
    Object.entries(families.get(name) ?? {}).map(([key, label]) => ({
      key,
      label: label || purchaseText(`method_${key}` as 'method_fps'),
    })),
  )
}

function effectiveSwitchMode({ switchMode, canSwitch, orderStatus }: PaymentOptions): string {
  const mode = switchMode.trim().toUpperCase()
  if (mode) return mode
  return canSwitch && ['FAILED', 'CANCELED'].includes(orderStatus) ? 'FAILURE_FALLBACK' : 'NONE'
}

/** Whether the order may be paid in another way now. */
export function canSwitchPayment(options: PaymentOptions): boolean {
  const { canSwitch, availablePaymentMethods, orderStatus } = options
  if (!canSwitch || !availablePaymentMethods.length) return false
  const mode = effectiveSwitchMode(options)
  return mode === 'FAILURE_FALLBACK'
    ? ['FAILED', 'CANCELED'].includes(orderStatus)
    : mode === 'USER_INITIATED' && orderStatus === 'PENDING'
}
