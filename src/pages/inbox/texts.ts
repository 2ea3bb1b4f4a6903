import { textsOf } from '@/i18n/translate'

export const inboxText = textsOf('mobile.', {
  // Search.
  cvSearch: ['搜索会话', '搜尋會話', 'Search chats'],
  cvSearchHint: ['可搜索客户名称或聊天内容', '可搜尋客戶名稱或聊天內容', 'Find customers or messages'],
  cvNames: ['客户名称', '客戶名稱', 'Customer names'],
  cvResults: ['共 {count} 条结果', '共 {count} 筆結果', '{count} results'],

  // Filters.
  cvFilter: ['筛选会话', '篩選會話', 'Filter chats'],
  cvOwners: ['负责客服', '負責客服', 'Assigned agents'],
  cvAccountHint: ['输入渠道或账号', '輸入渠道或帳號', 'Channel or account'],
  cvReply: ['回复状态', '回覆狀態', 'Reply status'],
  cvWaiting: ['待回复', '待回覆', 'Awaiting reply'],
  cvUnreplied: ['未回复', '未回覆', 'Unanswered'],
  cvPending: ['待处理', '待處理', 'Pending'],
  cvReception: ['接待状态', '接待狀態', 'Service status'],
  cvHandoff: ['转人工', '轉人工', 'Handoff'],
  human: ['人工接待', '人工接待', 'With agent'],
  ai: ['AI 托管', 'AI 託管', 'AI managed'],
  cvEnded: ['已结束', '已結束', 'Ended'],
  cvAdIds: ['广告来源 ID', '廣告來源 ID', 'Ad source IDs'],
  cvAdHint: ['多个 ID 用逗号分隔', '多個 ID 用逗號分隔', 'Separate IDs with commas'],

  // Rows.
  cvCompletedTab: ['已完成', '已完成', 'Done'],
  cvAITab: ['AI', 'AI', 'AI'],
  cvPinned: ['置顶', '置頂', 'Pinned'],
  cvPinnedMessages: ['置顶会话', '置頂會話', 'Pinned chats'],
  cvCollapsePinned: ['收起置顶会话', '收合置頂會話', 'Collapse pinned chats'],
  cvExpandPinned: ['展开置顶会话', '展開置頂會話', 'Expand pinned chats'],
  cvInboxCount: ['共', '共', 'Total'],
  cvSort: ['消息排序', '訊息排序', 'Sort messages'],
  cvGroup: ['会话分组', '會話分組', 'Group chats'],

  // Channels.
  cvSelectChannel: ['选择渠道', '選擇渠道', 'Choose channel'],
  cvAllChannels: ['全部渠道', '全部渠道', 'All channels'],
  cvMoreChannels: ['更多渠道', '更多渠道', 'More channels'],
  cvChannelUnread: ['{count} 条未读消息', '{count} 則未讀訊息', '{count} unread messages'],

  // Actions on one or several conversations.
  cvBatchComplete: ['完成', '完成', 'Complete'],
  cvPin: ['置顶', '置頂', 'Pin chat'],
  cvUnpin: ['取消置顶', '取消置頂', 'Unpin chat'],
  assign: ['分配', '指派', 'Assign'],
  cvAssign: ['分配会话', '指派會話', 'Assign chats'],
  assignTeam: ['分配给团队', '指派給團隊', 'Assign team'],
  assignMember: ['分配给成员', '指派給成員', 'Assign person'],
})
