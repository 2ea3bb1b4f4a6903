import { type TextTable, textsOf } from '@/i18n/translate'

const texts = {
  'title': ['定时执行记录', '定時執行紀錄', 'Scheduled executions'],
  'description': ['查看每次定时执行的发送结果', '查看每次定時執行的傳送結果', 'View send results for each scheduled execution'],
  'planEnabled': ['活动已启用', '活動已啟用', 'Plan enabled'],
  'planDisabled': ['活动已停用', '活動已停用', 'Plan disabled'],
  'nextDue': ['下次执行', '下次執行', 'Next execution'],
  'noNextDue': ['暂无下次执行时间', '暫無下次執行時間', 'No next execution time available'],
  'timezone': ['所有时间均为 UTC+8', '所有時間均為 UTC+8', 'All times are UTC+8'],
  'createdAt': ['创建', '建立', 'Created'],
  'updatedAt': ['更新', '更新', 'Updated'],
  'deliveredAt': ['送达', '送達', 'Delivered'],
  'showRecords': ['查看发送明细', '查看傳送明細', 'View send records'],
  'hideRecords': ['收起发送明细', '收起傳送明細', 'Hide send records'],
  'noExecutions': ['暂无定时执行记录', '暫無定時執行紀錄', 'No scheduled executions recorded'],
  'noRecords': ['本次执行暂无发送明细', '本次執行暫無傳送明細', 'No send records for this execution'],
  'loadFailed': ['执行记录加载失败，请重试。', '執行紀錄載入失敗，請重試。', 'Could not load executions. Please retry.'],
  'recordsFailed': ['发送明细加载失败，请重试。', '傳送明細載入失敗，請重試。', 'Could not load send records. Please retry.'],
  'customer': ['客户 #{id}', '客戶 #{id}', 'Customer #{id}'],
  'unknownCustomer': ['未记录客户名称', '未記錄客戶名稱', 'Customer name not recorded'],
  'reason': ['原因', '原因', 'Reason'],
  'total': ['总记录', '總紀錄', 'Total records'],
  'statusUnknown': ['状态未知', '狀態未知', 'Status unavailable'],
  'status.pending': ['待执行', '待執行', 'Pending execution'],
  'status.ready': ['已就绪', '已就緒', 'Ready'],
  'status.completed': ['已完成', '已完成', 'Completed'],
  'status.partial': ['部分完成', '部分完成', 'Partially completed'],
  'status.waiting': ['等待发送', '等待傳送', 'Waiting to send'],
  'status.sending': ['发送中', '傳送中', 'Sending'],
  'status.success': ['已发送', '已傳送', 'Sent'],
  'status.failed': ['失败', '失敗', 'Failed'],
  'status.excluded': ['已排除', '已排除', 'Excluded'],
  'status.skipped': ['已跳过', '已略過', 'Skipped'],
  'status.delivered': ['已送达', '已送達', 'Delivered'],
  'slot.morning': ['早上', '早上', 'Morning'],
  'slot.noon': ['中午', '中午', 'Noon'],
  'slot.evening': ['晚上', '晚上', 'Evening'],
  'slotUnknown': ['其他时段', '其他時段', 'Other time slot'],
  'reasonUnknown': [
    '暂时无法获取原因，请刷新或联系管理员。',
    '暫時無法取得原因，請重新整理或聯絡管理員。',
    'The reason is unavailable. Refresh or contact an administrator.',
  ],
  'reason.missed_window': ['本次执行错过了发送时段', '本次執行錯過了傳送時段', 'This execution missed its sending window'],
  'reason.no_audience': ['本次执行没有符合条件的客户', '本次執行沒有符合條件的客戶', 'No eligible recipients for this execution'],
  'reason.weather_unavailable': ['暂时无法获取天气', '暫時無法取得天氣', 'Weather information is temporarily unavailable'],
  'reason.content_unavailable': ['无法生成问候内容', '無法產生問候內容', 'Greeting content could not be prepared'],
  'reason.audience_unavailable': ['无法加载受众', '無法載入受眾', 'Recipients could not be loaded'],
  'reason.manual_service_active': [
    '发送时检测到人工接待，已跳过本次自动问候。',
    '傳送時偵測到人工接待，已略過本次自動問候。',
    'Human handling was detected at send time; this automated greeting was skipped.',
  ],
  'reason.unsubscribed': ['客户已退订', '客戶已退訂', 'The customer has unsubscribed'],
  'reason.customer_not_found': ['未找到客户资料', '找不到客戶資料', 'Customer details were not found'],
  'reason.frequency_limited': ['已达到发送频率上限', '已達到傳送頻率上限', 'The sending frequency limit was reached'],
  'reason.channel_blocked': ['该渠道限制发送', '該渠道限制傳送', 'Sending is restricted for this channel'],
  'reason.channel_group_blocked': [
    '该渠道限制向此客户分组发送',
    '該渠道限制向此客戶分組傳送',
    'This channel restricts sending to this customer group',
  ],
  'reason.customer_service_unavailable': [
    '无法确认客服状态',
    '無法確認客服狀態',
    'Customer service status could not be checked',
  ],
  'reason.customer_fact_query_failed': ['无法加载客户资料', '無法載入客戶資料', 'Customer details could not be loaded'],
  'reason.channel_exclusion_unavailable': [
    '无法检查渠道排除规则',
    '無法檢查渠道排除規則',
    'Channel exclusion rules could not be checked',
  ],
  'reason.channel_exclusion_query_failed': [
    '无法加载渠道排除规则',
    '無法載入渠道排除規則',
    'Channel exclusion rules could not be loaded',
  ],
} satisfies TextTable

export const logText = textsOf('mobile.dailyExecutions.', texts)

/** The text for a code that the server sends. Codes that this version of the app doesn't know get a general text. */
function wordFor(family: 'status' | 'slot' | 'reason', word: string): string {
  const key = `${family}.${word}`
  return logText(Object.hasOwn(texts, key) ? (key as keyof typeof texts) : `${family}Unknown`)
}

export const statusText = (status: string): string => wordFor('status', status)
export const slotText = (slot: string): string => wordFor('slot', slot)

/** The colours of the statuses, as CSS classes. All others are grey. */
export const statusTones: Readonly<Record<string, string>> = {
  success: 'is-success',
  delivered: 'is-success',
  failed: 'is-danger',
}

const otherNames: Readonly<Record<string, string>> = {
  global_frequency_limited: 'frequency_limited',
  daily_greeting_window_closed: 'missed_window',
}
/** An unknown reason gets a general text, because the server's own messages are written for developers. */
export const reasonText = (code: string): string => wordFor('reason', otherNames[code.trim()] ?? code.trim())
