import type { TextTable } from '../translate'

/** The figures of the home page. */
export const homeTexts = {
  overview: ['数据概览', '數據概覽', 'Overview'],
  period: ['统计周期', '統計期間', 'Period'],
  days: ['{count} 天', '{count} 天', '{count} days'],
  newCustomers: ['新增客户', '新增客戶', 'New customers'],
  conversations: ['会话数', '會話數', 'Chats'],
  unreplied: ['未回复', '未回覆', 'Unanswered'],
  conversion: ['转化率', '轉換率', 'Conversion'],
  revenue: ['成交金额', '成交金額', 'Revenue'],
  quickActions: ['快捷操作', '快速操作', 'Quick actions'],
} satisfies TextTable
