import { textsOf } from '@/i18n/translate'

export const schemeText = textsOf('mobile.camp.', {
  schemeCreate: ['新建分层方案', '新增分層方案', 'New tier scheme'],
  schemeEdit: ['编辑分层方案', '編輯分層方案', 'Edit tier scheme'],
  schemeTime: ['每日重新计算时间', '每日重新計算時間', 'Recalculate daily at'],
  schemeInvalid: [
    '请填写方案及每个分层的名称，且每个分层的起始天数须大于上一个分层。',
    '請填寫方案及每個分層的名稱，且每個分層的起始天數須大於上一個分層。',
    'Name the scheme and each of its tiers. Each tier starts later than the one before.',
  ],
  tierDays: ['{start}–{end} 天未互动', '{start}–{end} 天未互動', 'Inactive {start}–{end} days'],
  tierFrom: ['起始天数', '起始天數', 'Start day'],
  tierName: ['分层名称', '分層名稱', 'Tier name'],
  addTier: ['添加分层', '新增分層', 'Add tier'],
  strayMessages: [
    '分层方案已更改，以下消息不会发送给任何人。请为每条消息选择分层。',
    '分層方案已變更，以下訊息不會傳送給任何人。請為每則訊息選擇分層。',
    'The tiers have changed, and nobody gets these messages any more. Choose a tier for each.',
  ],
  chooseTier: ['选择分层', '選擇分層', 'Choose a tier'],
})

export const dormantText = textsOf('mobile.camp.pc.marketing.config.dormant.', {
  'scheme.title': ['沉睡分层', '沉睡分層', 'Inactivity tiers'],
  'scheme.description': ['选择本活动如何划分沉睡客户。', '選擇本活動如何劃分沉睡客戶。', 'Choose how this plan groups inactive customers.'],
  'scheme.system': ['默认分层', '預設分層', 'Default tiers'],
  'scheme.custom': ['自定义分层', '自訂分層', 'Custom tiers'],
  'scheme.placeholder': ['选择分层方案', '選擇分層方案', 'Select tier scheme'],
  'audience.title': ['受众', '受眾', 'Audience'],
  'audience.view_details': ['查看客户', '查看客戶', 'View customers'],
  'audience.guidance.0': ['唤醒可能性较高', '喚醒可能性較高', 'Higher reactivation potential'],
  'audience.guidance.1': ['需要明确的利益点', '需要明確的利益點', 'Needs a clear benefit'],
  'audience.guidance.2': ['适合发送有用的内容', '適合傳送有用的內容', 'Best suited to useful content'],
  'audience.guidance.3': ['偶尔询问是否仍有兴趣', '偶爾詢問是否仍有興趣', 'Confirm interest at low frequency'],
  'message.title': ['消息', '訊息', 'Message'],
  'message.add': ['添加消息', '新增訊息', 'Add message'],
  'message.description': [
    '为每个分层编写消息，客户会收到其当前分层的消息。',
    '為每個分層編寫訊息，客戶會收到其目前分層的訊息。',
    'Write a message for each tier. Customers receive the message for their current tier.',
  ],
  'customer_details.title': ['分层客户', '分層客戶', 'Customers by tier'],
  'customer_details.search_placeholder': ['搜索客户', '搜尋客戶', 'Search customers'],
  'customer_details.days_value': ['{count} 天', '{count} 天', '{count} days'],
  'customer_details.show_excluded': ['显示已排除', '顯示已排除', 'Show excluded'],
  'customer_details.restore_removed': ['恢复已排除（{count}）', '恢復已排除（{count}）', 'Restore excluded ({count})'],
})

export const tierText = textsOf('mobile.camp.pc.marketing.tools.', {
  'standard_scheme': ['标准沉睡分层', '標準沉睡分層', 'Standard inactivity tiers'],
  'tiers.light': ['轻度沉睡', '輕度沉睡', 'Lightly Dormant'],
  'tiers.medium': ['中度沉睡', '中度沉睡', 'Moderately Dormant'],
  'tiers.deep': ['深度沉睡', '深度沉睡', 'Deeply Dormant'],
  'tiers.churn_risk': ['长期流失风险', '長期流失風險', 'Long-term Churn Risk'],
})
