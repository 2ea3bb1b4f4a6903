import { type TextTable, textsOf } from '@/i18n/translate'

const purchaseTexts = {
  title: ['购买资源', '購買資源', 'Buy resources'],
  choosePack: ['选择资源包', '選擇資源包', 'Choose a resource pack'],
  resource_USER_COUNT: ['账号', '帳號', 'Accounts'],
  resource_WECHAT_ECO_MAINLAND_SEAT_COUNT: ['微信 · 大陆版', '微信 · 大陸版', 'WeChat · Mainland'],
  resource_WECHAT_ECO_INTL_SEAT_COUNT: ['微信 · 国际版', '微信 · 國際版', 'WeChat · International'],
  resource_XIAOHONGSHU_ACCOUNT_COUNT: ['小红书坐席', '小紅書坐席', 'Xiaohongshu seats'],
  resource_DOUYIN_ACCOUNT_COUNT: ['抖音坐席', '抖音坐席', 'Douyin seats'],
  quantity: ['增加 {value} {unit}', '增加 {value} {unit}', 'Adds {value} {unit}'],
  accountUnit: ['个账号', '個帳號', 'account'],
  accountsUnit: ['个账号', '個帳號', 'accounts'],
  seatUnit: ['个坐席', '個坐席', 'seat'],
  seatsUnit: ['个坐席', '個坐席', 'seats'],
  noResources: ['暂无可购买的资源包', '暫無可購買的資源包', 'No resource packs available'],
  noResourcesHint: ['此资源目前没有在售的资源包，请稍后再来看看。', '此資源目前沒有在售的資源包，請稍後再來看看。', 'No packs are on sale for this resource. Check again later.'],

  paymentMethods: ['支付方式', '付款方式', 'Payment methods'],
  paymentMethod: ['支付方式', '付款方式', 'Payment method'],
  'method_union-pay': ['银联', '銀聯', 'UnionPay'],
  method_fps: ['转数快', '轉數快', 'FPS'],
  'method_credit-card': ['信用卡', '信用卡', 'Credit card'],
  method_alipay: ['支付宝', '支付寶', 'Alipay'],
  'method_wechat-pay': ['微信支付', '微信支付', 'WeChat Pay'],
  serverPaymentMethods: ['可用的支付方式将在收银台显示。', '可用的付款方式將在結帳頁顯示。', 'Available methods appear at checkout.'],
  confirmPay: ['确认并支付', '確認並付款', 'Confirm & pay'],
  chooseFirst: ['请选择资源包', '請選擇資源包', 'Select a pack'],
  orderTotal: ['合计', '合計', 'Total'],

  orderNo: ['订单号', '訂單號碼', 'Order number'],
  status_CREATED: ['订单已创建', '訂單已建立', 'Order created'],
  status_PENDING: ['等待支付', '等待付款', 'Payment pending'],
  status_SUCCEEDED: ['支付成功', '付款成功', 'Payment successful'],
  status_FAILED: ['支付失败', '付款失敗', 'Payment failed'],
  status_CANCELED: ['支付已取消', '付款已取消', 'Payment cancelled'],
  status_UNKNOWN: ['等待确认', '等待確認', 'Awaiting confirmation'],
  pendingHint: ['订单已保存。支付后请返回此处确认状态。', '訂單已儲存。付款後請返回此處確認狀態。', 'Your order is saved. Return after checkout to confirm its status.'],
  successHint: ['资源已到账，可以继续工作了。', '資源已到帳，可以繼續工作了。', 'Your resources are available. You can continue working.'],
  provisioningHint: ['支付已确认，正在检查资源是否到账。', '付款已確認，正在檢查資源是否到帳。', 'Payment is confirmed. Checking resource availability.'],
  failedHint: ['请查看此订单，或更换支付方式。订单会保留。', '請查看此訂單，或更換付款方式。訂單會保留。', 'Review this order or change its payment method. Your order is kept.'],
  specification: ['资源规格', '資源規格', 'Pack size'],
  resourceArrival: ['资源到账', '資源到帳', 'Resource availability'],
  arrivalPending: ['检查中', '檢查中', 'Checking'],
  arrivalDone: ['已到账', '已到帳', 'Available'],
  arrivalFailed: ['资源信息尚未同步，请刷新或查看账单。', '資源資訊尚未同步，請重新整理或查看帳單。', 'Resource details have not synced yet. Refresh or view your bills.'],

  refresh: ['刷新订单', '重新整理訂單', 'Refresh order'],
  viewBills: ['查看账单', '查看帳單', 'View bills'],
  returnMore: ['返回“更多”', '返回「更多」', 'Back to More'],
  switchPayment: ['更换支付方式', '更換付款方式', 'Change payment method'],
  continuePayment: ['继续支付', '繼續付款', 'Continue checkout'],
  buyAgain: ['再次购买', '再次購買', 'Buy again'],
} satisfies TextTable

/** Why a purchase isn't possible or has failed. */
const troubleTexts = {
  invalidResource: ['此资源无法在这里购买。', '此資源無法在這裡購買。', 'This resource cannot be purchased here.'],
  invalidResponse: ['无法获取购买信息，请重试。', '無法取得購買資訊，請重試。', 'Purchase details are unavailable. Retry.'],
  catalogChanged: ['此资源包已更新，请重新选择。', '此資源包已更新，請重新選擇。', 'This pack has changed. Please select it again.'],
  missingOrder: ['未收到有效的订单号，请查看账单。', '未收到有效的訂單號碼，請查看帳單。', 'No valid order number was returned. Check your bills.'],
  paymentUnavailable: ['无法打开收银台，请刷新订单后重试。', '無法開啟結帳頁，請重新整理訂單後重試。', 'Could not open checkout. Refresh the order and retry.'],
  invalidPaymentUrl: ['支付链接无效，请刷新订单后重试。', '付款連結無效，請重新整理訂單後重試。', 'Invalid checkout link. Refresh the order and retry.'],
  popupBlocked: ['收银台未打开。请允许弹出窗口，然后继续支付。', '結帳頁未開啟。請允許彈出視窗，然後繼續付款。', 'Checkout did not open. Allow pop-ups, then continue checkout.'],
  launchFailed: ['收银台未打开。订单已保存，可继续支付或查看账单。', '結帳頁未開啟。訂單已儲存，可繼續付款或查看帳單。', 'Checkout did not open. Your order is saved; continue checkout or view your bills.'],
  createUnknown: ['尚未确认订单是否已创建。再次下单前，请先查看账单。', '尚未確認訂單是否已建立。再次下單前，請先查看帳單。', 'Order creation is unconfirmed. Check your bills before placing another order.'],
  savedOrderFailed: ['无法恢复已保存的订单，请查看账单。', '無法恢復已儲存的訂單，請查看帳單。', 'Your saved order could not be restored. Check your bills.'],
  saveOrderFailed: ['订单已创建，但无法保存在此设备上，请查看账单。', '訂單已建立，但無法儲存在此裝置上，請查看帳單。', 'Your order was created, but could not be saved on this device. Check your bills.'],
  orderNotKept: ['尚未下单：此设备无法保存订单。请检查存储空间后重试。', '尚未下單：此裝置無法儲存訂單。請檢查儲存空間後重試。', 'Nothing was ordered: this device cannot save the order. Check its storage and retry.'],
  identityChanged: ['账号或企业已变更，请返回并重新打开此页面。', '帳號或企業已變更，請返回並重新開啟此頁面。', 'Your account or workspace changed. Go back and reopen this page.'],
} satisfies TextTable

const prefix = 'mobile.purchase.'
export const purchaseText = textsOf(prefix, { ...purchaseTexts, ...troubleTexts })

export type Trouble = keyof typeof troubleTexts

export class PurchaseError extends Error {
  constructor(name: Trouble, options?: ErrorOptions) {
    super(prefix + name, options)
  }
}

/** Replaces the error of a request by one that tells the buyer what the failure means for the order. */
export const sayInstead = (failure: unknown, name: Trouble): PurchaseError =>
  failure instanceof PurchaseError ? failure : new PurchaseError(name, { cause: failure })
