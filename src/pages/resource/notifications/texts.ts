import { registerTexts, type TextParameters, type TextTable, translate } from '@/i18n/translate'

const notificationTexts = {
  'siteNotifications.filter': ['通知类型', '通知類型', 'Notification type'],
  'siteNotifications.tabs.all': ['全部', '全部', 'All'],
  'siteNotifications.tabs.system_update': ['系统更新', '系統更新', 'System update'],
  'siteNotifications.tabs.channel_offline': ['渠道离线', '渠道離線', 'Offline channels'],
  'siteNotifications.tabs.plan_expiry': ['套餐到期', '方案到期', 'Plan expiry'],
  'siteNotifications.tabs.points_low': ['积分不足', '積分不足', 'Low points'],
  'siteNotifications.unreadOnly': ['只看未读', '只看未讀', 'Unread only'],
  'siteNotifications.readAll': ['全部标为已读', '全部標為已讀', 'Mark all as read'],
  'siteNotifications.read': ['标为已读', '標為已讀', 'Mark as read'],
  'siteNotifications.unread': ['未读', '未讀', 'Unread'],
  'siteNotifications.viewChannel': ['查看渠道', '查看渠道', 'View channel'],
  'siteNotifications.offline.ipad_wechat': ['微信渠道已离线', '微信渠道已離線', 'WeChat channel offline'],
  'siteNotifications.offline.easy_wechat_work': ['企业微信渠道已离线', '企業微信渠道已離線', 'WeCom channel offline'],
  'siteNotifications.impact': ['{name} 已断开连接，无法收发消息，AI 也不会回复。请重新登录。', '{name} 已中斷連線，無法收發訊息，AI 也不會回覆。請重新登入。', '{name} is disconnected. Messaging and AI replies are unavailable. Please sign in again.'],
  'siteNotifications.deleted': ['该渠道账号已删除。', '該渠道帳號已刪除。', 'Channel account deleted.'],
  'siteNotifications.noPermission': ['你没有该渠道的权限，请联系管理员。', '你沒有該渠道的權限，請聯絡管理員。', 'You do not have access to this channel. Contact your administrator.'],
  'siteNotifications.billing.plan_expiry.title': ['套餐到期提醒', '方案到期提醒', 'Plan expiry reminder'],
  'siteNotifications.billing.plan_expiry.action': ['查看套餐', '查看方案', 'View plan'],
  'siteNotifications.billing.plan_expiry.body': ['你的套餐即将到期，请查看订阅详情。', '你的方案即將到期，請查看訂閱詳情。', 'Your plan expires soon. View subscription details.'],
  'siteNotifications.billing.points_low.title': ['积分不足提醒', '積分不足提醒', 'Low points reminder'],
  'siteNotifications.billing.points_low.action': ['查看积分', '查看積分', 'View points'],
  'siteNotifications.billing.points_low.body': ['积分余额不足，请查看积分。', '積分餘額不足，請查看積分。', 'Low points balance. View Points.'],
  'subscriptionReminder.pointsBody': ['共享积分余额为 {available}，低于提醒值 {threshold}。', '共用積分餘額為 {available}，低於提醒值 {threshold}。', 'Your shared points balance is {available}, below the reminder threshold of {threshold}.'],
  'subscriptionReminder.expiryBody': ['你的套餐将于 {expiresAt}（{timeZone}）到期。', '你的方案將於 {expiresAt}（{timeZone}）到期。', 'Your plan expires at {expiresAt} ({timeZone}).'],
  'subscriptionReminder.lessThanDay': ['剩余不足 1 天。', '剩餘不足 1 天。', 'Less than 1 day remaining.'],
  'releases.system': ['系统更新', '系統更新', 'System update'],
  'releases.expand': ['展开更新', '展開更新', 'Expand update'],
  'releases.collapse': ['收起更新', '收合更新', 'Collapse update'],
  'releases.read': ['已读', '已讀', 'Read'],
  'releases.partialFailure': ['部分通知加载失败，请稍后重试。', '部分通知載入失敗，請稍後再試。', 'Some notifications failed to load. Retry later.'],
  'extra.releaseEmpty': ['暂无完整的更新内容', '暫無完整的更新內容', 'Full update unavailable'],
  'extra.releaseDescription': ['这里只有更新摘要，完整内容请在电脑端查看。', '這裡只有更新摘要，完整內容請在電腦端查看。', 'Only the release summary is available here. See the PC platform for the full update.'],
} satisfies TextTable

registerTexts(notificationTexts, 'mobile.notificationWorkspace.')

export const notificationText = (key: keyof typeof notificationTexts, parameters?: TextParameters): string =>
  translate(`mobile.notificationWorkspace.${key}`, parameters)
