import { textsOf } from '@/i18n/translate'

export const approvedTemplateText = textsOf('mobile.', {
  campaignApprovedEmpty: ['此账号暂无已通过的模板', '此帳號暫無已通過的範本', 'No approved templates for this account'],
  campaignApprovedHint: ['新建模板并等待审核通过，然后刷新此列表。', '新增範本並等待審核通過，然後重新整理此清單。', 'Create a template and wait for approval, then refresh this list.'],
  campaignApprovedManage: ['管理模板', '管理範本', 'Manage templates'],
  campaignApprovedAccount: ['账号', '帳號', 'Account'],
  campaignApprovedSearch: ['搜索名称或语言', '搜尋名稱或語言', 'Search name or language'],
  campaignApprovedUnavailable: ['所选模板已不可用，请重新选择。', '所選範本已無法使用，請重新選擇。', 'The selected template is no longer available. Choose another.'],
  campaignApprovedNoMatch: ['没有匹配的模板', '沒有相符的範本', 'No matching templates'],
})

export const whatsappText = textsOf('mobile.camp.pc.marketing.whatsapp_template.', {
  'select': ['选择已通过的模板', '選擇已通過的範本', 'Choose approved template'],
  'empty_allowed': [
    '向每位客户发送一个模板。客户没有对应资料时，变量留空；最终费用以发送时的检查和送达回执为准。',
    '向每位客戶傳送一個範本。客戶沒有對應資料時，變數留空；最終費用以傳送時的檢查和送達回執為準。',
    'Send one template per customer. Missing customer variables are sent as empty values. Final charges depend on execution checks and delivery callbacks.',
  ],
  'reload': ['重新加载', '重新載入', 'Reload'],
  'load_failed': ['无法加载此账号已通过的模板。', '無法載入此帳號已通過的範本。', 'Could not load approved templates for this account.'],
  'fixed_placeholder': ['固定文字（可留空）', '固定文字（可留空）', 'Fixed text (may be empty)'],
  'sources.fixed': ['固定文字', '固定文字', 'Fixed text'],
  'sources.customerName': ['客户名称', '客戶名稱', 'Customer name'],
  'sources.customerPhone': ['客户电话', '客戶電話', 'Customer phone'],
  'sources.customerEmail': ['客户邮箱', '客戶電郵', 'Customer email'],
  'sources.customerId': ['客户 ID', '客戶 ID', 'Customer ID'],
  'estimate': ['预估费用', '預估費用', 'Estimate cost'],
  'estimate_failed': [
    '无法预估，请检查受众和价格配置后重试。',
    '無法預估，請檢查受眾和價格設定後重試。',
    'Estimate unavailable. Check the audience and pricing configuration, then retry.',
  ],
  'balance': ['积分：{points}', '積分：{points}', 'Points: {points}'],
  'total': ['预估费用：{points} 积分', '預估費用：{points} 積分', 'Est. cost: {points} points'],
  'missing': [
    '以下客户没有匹配的价格，本轮活动将无法发送：{customers}',
    '以下客戶沒有相符的價格，本輪活動將無法傳送：{customers}',
    'No matching price for these customers; this round will be blocked: {customers}',
  ],
  'estimate_note': [
    '按客户当前电话和费率估算。周期活动每次单独计费；发送时会按实际 WhatsApp 号码和费率再次检查。',
    '依客戶目前電話和費率估算。週期活動每次單獨計費；傳送時會依實際 WhatsApp 號碼和費率再次檢查。',
    'Based on current customer phone numbers and rates. Each recurrence is billed separately. Execution checks use the actual WhatsApp recipient number and rates at send time.',
  ],
  'points_unit': ['积分', '積分', 'pts'],
})
