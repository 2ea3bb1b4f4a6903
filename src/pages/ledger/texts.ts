import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts(
  {
    bills: ['账单', '帳單', 'Bills'],
    points: ['积分', '積分', 'Points'],

    orderPlaceholder: ['输入订单号', '輸入訂單號碼', 'Enter order no.'],
    startDate: ['开始日期', '開始日期', 'Start date'],
    endDate: ['结束日期', '結束日期', 'End date'],
    invalidDate: ['结束日期不能早于开始日期', '結束日期不能早於開始日期', 'End date must be on or after start date'],
    previousPage: ['上一页', '上一頁', 'Previous'],
    nextPage: ['下一页', '下一頁', 'Next'],

    order: ['订单号', '訂單號碼', 'Order no.'],
    item: ['项目', '項目', 'Item'],
    actualPaid: ['实付', '實付', 'Paid'],
    paymentDate: ['支付时间', '付款時間', 'Payment date'],
    paymentMethod: ['支付方式', '付款方式', 'Payment method'],
    servicePeriod: ['服务周期', '服務週期', 'Service period'],
    subscription: ['订阅 ID', '訂閱 ID', 'Subscription ID'],
    plan: ['套餐名称', '方案名稱', 'Plan name'],

    transaction: ['流水号', '交易編號', 'Transaction ID'],
    type: ['业务类型', '業務類型', 'Transaction type'],
    direction: ['收支', '收支', 'Direction'],
    income: ['收入', '收入', 'Income'],
    expense: ['支出', '支出', 'Expense'],
    operator: ['操作人', '操作人', 'Operator'],
    change: ['积分变动', '積分變動', 'Points change'],
    actual: ['实际变动', '實際變動', 'Actual'],
    balance: ['余额', '餘額', 'Balance'],

    receipt: ['查看收据', '查看收據', 'View receipt'],
    receiptTitle: ['收据', '收據', 'Receipt'],
    receiptEmpty: ['暂无收据', '暫無收據', 'No receipt available'],
    receiptContact: ['如有疑问，请联系 {email}', '如有疑問，請聯絡 {email}', 'Questions? {email}'],
    downloadReceipt: ['下载 PDF', '下載 PDF', 'Download PDF'],
    snapshot: ['权益快照', '權益快照', 'Entitlement snapshot'],
    noSnapshot: ['暂无权益快照', '暫無權益快照', 'No entitlement snapshot'],
    snapshotReconciliation: ['此订单正在核对，以下为已保存的权益。', '此訂單正在核對，以下為已儲存的權益。', 'This order is being reconciled. Saved benefits are shown below.'],
  } satisfies TextTable,
  'mobile.ledger.',
)

export { ledgerText } from '@/domain/billing/texts'
