import { registerTexts, type TextTable, translate } from '@/i18n/translate'

/** Bills and points. Names in capitals are the server's codes. */
registerTexts(
  {
    PAY_SUCCESS: ['已支付', '已付款', 'Paid'],
    PAY_CANCELED: ['支付已取消', '付款已取消', 'Payment canceled'],
    PAY_FAILED: ['支付失败', '付款失敗', 'Payment failed'],
    PAY_PENDING: ['待支付', '待付款', 'Awaiting payment'],
    RENEW_SUCCESS: ['已续费', '已續費', 'Renewed'],
    REFUND_SUCCESS: ['已退款', '已退款', 'Refunded'],
    POINT_PACKAGE_PURCHASE: ['积分／套餐购买', '積分／方案購買', 'Points / plan purchase'],
    ORDER_PAY: ['订单支付', '訂單付款', 'Order Payment'],
    PLAN_REFUND: ['套餐退款', '方案退款', 'Plan Refund'],
    AI_INFERENCE: ['AI 消耗', 'AI 消耗', 'AI Consumption'],
    RESOURCE_ADJUST: ['资源调整', '資源調整', 'Resource Adjustment'],
    RESOURCE_ALLOCATE: ['资源分配', '資源分配', 'Resource Allocation'],
    SUBSCRIPTION_RENEW: ['订阅续费', '訂閱續費', 'Subscription Renewal'],
    MANUAL_GRANT: ['人工补发', '人工補發', 'Manual Grant'],
    WHATSAPP_TEMPLATE_MESSAGE: ['WhatsApp 模板', 'WhatsApp 範本', 'WhatsApp template'],
    CONVERSATION_SERVICE_SUMMARY: ['会话总结', '會話總結', 'Chat summary'],

    titleAI: ['AI 智能客服', 'AI 智慧客服', 'AI customer service'],
    titleWhatsapp: ['WhatsApp 模板消息', 'WhatsApp 範本訊息', 'WhatsApp template message'],
    titleSummary: ['会话服务总结', '會話服務總結', 'Conversation summary'],
    titlePurchase: ['积分购买 — {amount} 积分资源包', '積分購買 — {amount} 積分資源包', 'Points purchase — {amount} pts package'],
    titlePayment: ['订单支付 — {amount} 积分', '訂單付款 — {amount} 積分', 'Order payment — {amount} pts'],
    titleOldPointsCleared: ['套餐升级 — 旧套餐积分清零', '方案升級 — 舊方案積分清零', 'Plan upgrade — old plan points cleared'],
    titleTrialPointsCleared: ['套餐升级 — 试用积分清零', '方案升級 — 試用積分清零', 'Plan upgrade — trial points cleared'],
    titleUpgradeReturn: ['套餐升级折算 — 积分返还', '方案升級折算 — 積分返還', 'Plan upgrade conversion — points returned'],
    titleUnknown: ['未知业务', '未知業務', 'Unknown transaction'],

    paymentStripe: ['Stripe 信用卡', 'Stripe 信用卡', 'Stripe card'],
    paymentWechat: ['微信支付', '微信支付', 'WeChat Pay'],
    paymentAlipay: ['支付宝', '支付寶', 'Alipay'],
    paymentOnline: ['在线支付', '線上付款', 'Online payment'],
    paymentOffline: ['线下支付', '線下付款', 'Offline payment'],
    paymentUnbound: ['未绑定支付方式', '未綁定付款方式', 'No payment method'],
    paymentCardEnding: ['{brand} 尾号 {last4}', '{brand} 尾號 {last4}', '{brand} ending in {last4}'],
    paymentCard: ['银行卡', '銀行卡', 'Card'],

    systemOperator: ['系统自动执行', '系統自動執行', 'Automatic'],
    noExpiry: ['长期有效', '長期有效', 'No expiry'],

    resource_USER_COUNT: ['账号', '帳號', 'Accounts'],
    resource_WECHAT_ECO_MAINLAND_SEAT_COUNT: ['微信大陆版坐席', '微信大陸版坐席', 'Mainland WeChat seats'],
    resource_WECHAT_ECO_INTL_SEAT_COUNT: ['微信国际版坐席', '微信國際版坐席', 'International WeChat seats'],
    resource_XIAOHONGSHU_ACCOUNT_COUNT: ['小红书坐席', '小紅書坐席', 'Xiaohongshu seats'],
    resource_DOUYIN_ACCOUNT_COUNT: ['抖音坐席', '抖音坐席', 'Douyin seats'],
    resource_BALANCE: ['积分', '積分', 'Points'],
    resource_SKILL_CALL: ['技能调用次数', '技能呼叫次數', 'Skill calls'],
  } satisfies TextTable,
  'mobile.ledger.',
)

export const ledgerText = (name: string, parameters?: Record<string, unknown>): string =>
  translate(`mobile.ledger.${name}`, parameters)
