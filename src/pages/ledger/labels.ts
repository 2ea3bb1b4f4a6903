/**
 * The server describes transactions partly by codes and partly by Chinese phrases. These functions translate both into
 * the user's language. Unknown texts are returned unchanged, and an empty text becomes an em dash.
 */
import { firstText, isRecord, recordOf } from '@/core/records'
import { readJson } from '@/platform/json'
import { type LedgerText, ledgerText } from './texts'

export const ledgerPaymentStatuses = ['PAY_SUCCESS', 'PAY_CANCELED', 'PAY_FAILED', 'PAY_PENDING'] as const

export const ledgerTransactionTypes = [
  'POINT_PACKAGE_PURCHASE',
  'ORDER_PAY',
  'PLAN_REFUND',
  'AI_INFERENCE',
  'RESOURCE_ADJUST',
  'RESOURCE_ALLOCATE',
  'SUBSCRIPTION_RENEW',
  'MANUAL_GRANT',
  'WHATSAPP_TEMPLATE_MESSAGE',
  'CONVERSATION_SERVICE_SUMMARY',
] as const

const codes = [
  ...ledgerPaymentStatuses,
  'RENEW_SUCCESS',
  'REFUND_SUCCESS',
  ...ledgerTransactionTypes,
] as const

const orDash = (text: string) => text || '—'

export function ledgerCodeLabel(code: string): string {
  const known = codes.find((one) => one === code)
  return known ? ledgerText(known) : orDash(code)
}

/** For each Chinese phrase of the server, the name of the app's text. */
const titles = new Map<string, LedgerText>([
  ['AI 智能聊天客服', 'titleAI'],
  ['WhatsApp 模板消息', 'titleWhatsapp'],
  ['会话服务总结', 'titleSummary'],
  ['套餐升级-旧套餐积分清零', 'titleOldPointsCleared'],
  ['套餐升级-试用套餐积分清零', 'titleTrialPointsCleared'],
  ['套餐升级折算 - 积分余额返还', 'titleUpgradeReturn'],
  ['订单支付', 'ORDER_PAY'],
  ['套餐购买', 'POINT_PACKAGE_PURCHASE'],
  ['套餐退款', 'PLAN_REFUND'],
  ['资源调整', 'RESOURCE_ADJUST'],
  ['资源分配', 'RESOURCE_ALLOCATE'],
  ['人工补发', 'MANUAL_GRANT'],
  ['订阅续费', 'SUBSCRIPTION_RENEW'],
  ['AI 推理', 'AI_INFERENCE'],
  ['未知业务', 'titleUnknown'],
])
const channelTitle = /^(.+) - AI 智能聊天客服$/
const purchaseTitle = /^积分购买 - ([\d,]+(?:\.\d{1,2})?) pts 资源包$/
const paymentTitle = /^订单支付 - ([\d,]+(?:\.\d{1,2})?) pts$/

/** Translates the reason for a transaction of points. */
export function ledgerTitleLabel(text: string): string {
  const name = titles.get(text) ?? ledgerTransactionTypes.find((type) => type === text)
  if (name) return ledgerText(name)
  const channel = channelTitle.exec(text)?.[1]
  if (channel) return `${channel} - ${ledgerText('titleAI')}`
  const bought = purchaseTitle.exec(text)?.[1]
  if (bought) return ledgerText('titlePurchase', { amount: bought })
  const paid = paymentTitle.exec(text)?.[1]
  return paid ? ledgerText('titlePayment', { amount: paid }) : orDash(text)
}

/**
 * Returns `text`, which says who caused a transaction. If `text` is the server's phrase for "automatic", and
 * `extPayload` names no person, the phrase is translated.
 */
export function ledgerOperatorLabel(text: string, extPayload?: unknown): string {
  const isAutomatic = ['系统自动执行', '系統自動執行'].includes(text.trim())
  return isAutomatic && !namesSomebody(extPayload) ? ledgerText('systemOperator') : orDash(text)
}

const isFilled = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''

function namesSomebody(extPayload: unknown): boolean {
  const payload = typeof extPayload === 'string' ? readJson(extPayload) : extPayload
  // Plain text is the name of a person. But text that begins like JSON and can't be parsed isn't a name.
  if (isFilled(payload)) return payload !== extPayload || !/^\s*[{["]/.test(payload)
  if (!isRecord(payload)) return false
  const operator = recordOf(payload.operator)
  const info = recordOf(payload.operatorInfo)
  const { display, name, username, label, type } = operator
  return (
    [payload.operatorDisplay, payload.operator_display, display, name, username, label, info.display].some(
      isFilled,
    ) && firstText(type).trim().toLowerCase() !== 'system'
  )
}

const methods = new Map<string, LedgerText>([
  ['Stripe 信用卡', 'paymentStripe'],
  ['微信支付', 'paymentWechat'],
  ['支付宝', 'paymentAlipay'],
  ['支付寶', 'paymentAlipay'],
  ['在线支付', 'paymentOnline'],
  ['線上支付', 'paymentOnline'],
  ['线下支付', 'paymentOffline'],
  ['線下支付', 'paymentOffline'],
  ['offline', 'paymentOffline'],
  ['未绑定', 'paymentUnbound'],
  ['未綁定', 'paymentUnbound'],
  ['暂未绑定支付方式', 'paymentUnbound'],
  ['尚未綁定支付方式', 'paymentUnbound'],
])

export function paymentMethodLabel(text: string): string {
  const name = methods.get(text)
  if (name) return ledgerText(name)
  const [, brand, last4] = /^(.+) 尾[号號] (\d{4})$/.exec(text) ?? []
  if (!brand) return orDash(text)
  const isCard = ['银行卡', '銀行卡'].includes(brand)
  return ledgerText('paymentCardEnding', { brand: isCard ? ledgerText('paymentCard') : brand, last4 })
}

/** Translates the service period of a bill. */
export const ledgerExpiryLabel = (text: string): string =>
  ['长期有效', '長期有效'].includes(text) ? ledgerText('noExpiry') : orDash(text)
