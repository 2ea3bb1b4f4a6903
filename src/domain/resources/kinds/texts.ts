import { textsOf } from '@/i18n/translate'

/** Texts for the lists and forms of several kinds of records. */
export const recordText = textsOf('mobile.', {
  resourceDocuments: ['文档', '文件', 'Documents'],

  resourceAlias: ['别名', '別名', 'Alias'],
  resourceCode: ['编码', '編碼', 'Code'],
  resourceCurrency: ['币种', '幣別', 'Currency'],
  resourcePrice: ['价格', '價格', 'Price'],
  resourcePayments: ['支付方式', '付款方式', 'Payment methods'],
  resourceAlipay: ['支付宝', '支付寶', 'Alipay'],
  resourcePhysical: ['实物商品', '實體商品', 'Physical product'],
  resourceSubscription: ['订阅服务', '訂閱服務', 'Subscription'],
  resourceManualService: ['人工服务', '人工服務', 'Human service'],
  resourceSingleService: ['单次服务', '單次服務', 'One-time service'],
  resourceListed: ['已上架', '已上架', 'Listed'],
  resourceUnlisted: ['已下架', '已下架', 'Unlisted'],
  resourceOrderNo: ['订单号', '訂單號碼', 'Order number'],
  resourceOrderStatus: ['订单状态', '訂單狀態', 'Order status'],
  resourcePaid: ['实付金额', '實付金額', 'Amount paid'],

  resourceRequiredField: ['请填写{name}', '請填寫{name}', 'Required: {name}'],
  resourceTooLong: ['{name}最多 {count} 个字符', '{name}最多 {count} 個字元', '{name}: up to {count} characters'],
  resourceNumberInvalid: ['请输入有效的非负数', '請輸入有效的非負數', 'Enter a valid non-negative number'],
  resourceOpenPc: ['复制电脑端链接', '複製電腦版連結', 'Copy desktop link'],
})
