import { registerTexts, textsOf, type TextTable } from '@/i18n/translate'

/** The texts that both the list of campaigns and the page of a campaign show. */
export const campaignText = textsOf('mobile.', {
  'camp.new': ['新建活动', '新增活動', 'New campaign'],
  'camp.startDate': ['开始日期', '開始日期', 'Start date'],
  'camp.endDate': ['结束日期（选填）', '結束日期（選填）', 'End date (optional)'],
  'camp.invalidDates': ['结束日期不能早于开始日期', '結束日期不能早於開始日期', 'End date must be on or after start date'],

  'camp.pending': ['待执行', '待執行', 'Pending'],
  'camp.running': ['进行中', '進行中', 'Running'],
  'camp.stopped': ['已停止', '已停止', 'Stopped'],
  'camp.failed': ['失败', '失敗', 'Failed'],
  'camp.dailyEnabled': ['排期已启用', '排程已啟用', 'Schedule enabled'],
  'paused': ['已暂停', '已暫停', 'Paused'],

  'resourceUi.progress': ['已触达', '已觸及', 'Reached'],
  'resourceUi.created': ['创建时间', '建立時間', 'Created'],
  'resourceUi.unrecorded': ['未记录', '未記錄', 'Not recorded'],
})

registerTexts(
  {
    normal: ['普通消息', '一般訊息', 'Standard'],
    daily_greeting: ['每日问候', '每日問候', 'Daily greetings'],
    holiday_greeting: ['节日问候', '節日問候', 'Holiday greetings'],
    dormant_reactivation: ['沉睡客户唤醒', '沉睡客戶喚醒', 'Customer reactivation'],
    proactive_follow_up: ['自动跟进', '自動跟進', 'Auto follow-up'],
    recurring_promotion: ['周期优惠', '週期優惠', 'Recurring offers'],
    birthday_care: ['生日问候', '生日問候', 'Birthday greetings'],
    wechat_moments_publish: ['发布朋友圈', '發佈朋友圈', 'Publish Moments'],
    wechat_moments_engagement: ['朋友圈互动', '朋友圈互動', 'Moments engagement'],
  } satisfies TextTable,
  'mobile.camp.pc.marketing.types.',
)
