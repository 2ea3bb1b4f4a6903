import { registerErrorTexts } from '@/i18n/errors'
import { textsOf } from '@/i18n/translate'

/** The texts of the inbox and the chat. */
export const conversationText = textsOf('mobile.', {
  // The inbox: search.
  cvSearch: ['搜索会话', '搜尋會話', 'Search chats'],
  cvSearchHint: ['可搜索客户名称或聊天内容', '可搜尋客戶名稱或聊天內容', 'Find customers or messages'],
  cvNames: ['客户名称', '客戶名稱', 'Customer names'],
  cvMessages: ['聊天记录', '聊天紀錄', 'Messages'],
  cvResults: ['共 {count} 条结果', '共 {count} 筆結果', '{count} results'],

  // The inbox: filters.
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

  // The inbox: rows.
  cvCompletedTab: ['已完成', '已完成', 'Done'],
  cvAITab: ['AI', 'AI', 'AI'],
  cvPinned: ['置顶', '置頂', 'Pinned'],
  cvPinnedMessages: ['置顶会话', '置頂會話', 'Pinned chats'],
  cvCollapsePinned: ['收起置顶会话', '收合置頂會話', 'Collapse pinned chats'],
  cvExpandPinned: ['展开置顶会话', '展開置頂會話', 'Expand pinned chats'],
  cvInboxCount: ['共', '共', 'Total'],
  cvSort: ['消息排序', '訊息排序', 'Sort messages'],
  cvGroup: ['会话分组', '會話分組', 'Group chats'],
  cvAgentHuman: ['人工', '人工', 'Human'],
  cvAgentAI: ['AI', 'AI', 'AI'],
  cvPreviewImage: ['[图片]', '[圖片]', '[Image]'],
  cvPreviewAudio: ['[语音]', '[語音]', '[Voice]'],
  cvPreviewVideo: ['[视频]', '[影片]', '[Video]'],
  cvPreviewFile: ['[文件]', '[檔案]', '[File]'],

  // The inbox: channels.
  cvSelectChannel: ['选择渠道', '選擇渠道', 'Choose channel'],
  cvAllChannels: ['全部渠道', '全部渠道', 'All channels'],
  cvMoreChannels: ['更多渠道', '更多渠道', 'More channels'],
  cvChannelUnread: ['{count} 条未读消息', '{count} 則未讀訊息', '{count} unread messages'],
  cvChannelRemoved: ['渠道已移除', '渠道已移除', 'Channel removed'],

  // Actions on one or several conversations.
  cvBatchComplete: ['完成', '完成', 'Complete'],
  cvPin: ['置顶', '置頂', 'Pin chat'],
  cvUnpin: ['取消置顶', '取消置頂', 'Unpin chat'],
  cvReopen: ['重新打开', '重新開啟', 'Reopen'],
  assign: ['分配', '指派', 'Assign'],
  cvAssign: ['分配会话', '指派會話', 'Assign chats'],
  assignTeam: ['分配给团队', '指派給團隊', 'Assign team'],
  assignMember: ['分配给成员', '指派給成員', 'Assign person'],

  // The chat.
  cvToday: ['今天', '今天', 'Today'],
  olderMessages: ['查看更早消息', '查看更早訊息', 'Earlier'],
  cvWorkHours: ['托管时段', '託管時段', 'Work hours'],
  cvNoSchedule: ['未设置', '未設定', 'Not set'],

  // Who replies.
  cvAIHosting: ['AI 托管', 'AI 託管', 'AI hosting'],

  // Delivery.
  cvSending: ['发送中…', '傳送中…', 'Sending…'],
  cvSent: ['已发送', '已傳送', 'Sent'],
  cvRead: ['已读', '已讀', 'Read'],
  sendFailed: ['发送失败，内容已保留', '傳送失敗，內容已保留', 'Not sent. Draft saved.'],
  chatDeliveryFailed: ['发送失败', '傳送失敗', 'Failed'],
  chatDeliveryChannelNotFound: ['发送前未找到渠道，消息未发送。', '傳送前找不到渠道，訊息未傳送。', 'The channel was not found before sending. The message was not sent.'],
  chatDeliveryFailureReasonUnavailable: ['发送失败，暂无具体原因。', '傳送失敗，暫無具體原因。', 'Sending failed. No specific reason is available.'],
  chatDeliveryUnconfirmed: ['送达待确认', '送達待確認', 'Delivery unconfirmed'],
  chatDeliveryUnconfirmedHint: ['尚未收到送达回执，请勿重复发送同一消息。', '尚未收到送達回執，請勿重複傳送同一訊息。', 'No delivery receipt has arrived. Avoid sending the same message again.'],
  emailSourceMissing: ['收到客户邮件后才能回复', '收到客戶電郵後才能回覆', 'Wait for an incoming email'],
  unsupportedMessage: ['暂不支持预览', '暫不支援預覽', 'Preview unavailable'],

  // Writing.
  messagePlaceholder: ['输入消息', '輸入訊息', 'Message'],
  cvEmoji: ['表情', '表情符號', 'Emoji'],
  cvAlbum: ['相册', '相簿', 'Photos'],
  cvCamera: ['拍照', '拍照', 'Camera'],
  attachment: ['附件', '附件', 'Attachment'],

  // Quick replies.
  cvReplies: ['快捷回复', '快速回覆', 'Quick replies'],
  cvWelcome: ['欢迎语', '歡迎訊息', 'Welcome'],
  cvWelcomeText: ['您好，很高兴为您服务，请问有什么可以帮您？', '您好，很高興為您服務，請問有什麼可以幫您？', 'Hello! How can I help you?'],
  cvPhrase: ['存为快捷回复', '存為快速回覆', 'Save reply'],
  cvReplyName: ['回复名称', '回覆名稱', 'Reply name'],
  cvSaveReply: ['保存快捷回复', '儲存快速回覆', 'Save quick reply'],

  // A selected message.
  cvSelectedMessage: ['所选消息', '所選訊息', 'Selected message'],
  cvCopy: ['复制', '複製', 'Copy'],
  cvQuote: ['引用', '引用', 'Quote'],
  cvTranslate: ['翻译', '翻譯', 'Translate'],
  cvTargetLanguage: ['目标语言', '目標語言', 'Target language'],
  cvEnglish: ['英语', '英語', 'English'],
  cvSimplified: ['简体中文', '簡體中文', 'Simplified Chinese'],
  cvTraditional: ['繁体中文', '繁體中文', 'Traditional Chinese'],
  cvTranslateResult: ['译文', '譯文', 'Translation'],
  cvUseText: ['使用译文', '使用譯文', 'Use text'],

  // Voice.
  cvVoice: ['语音输入', '語音輸入', 'Voice input'],
  cvKeyboard: ['键盘', '鍵盤', 'Keyboard'],
  cvVoiceHold: ['按住 说话', '按住 說話', 'Hold to talk'],
  cvVoiceRelease: ['松开 结束', '放開 結束', 'Release to send'],
  cvVoiceSlide: ['松开发送，上滑取消', '放開傳送，上滑取消', 'Release to send. Slide up to cancel'],
  cvVoiceCancel: ['松开手指，取消发送', '放開手指，取消傳送', 'Release to cancel'],
  cvVoiceShort: ['说话时间太短', '說話時間太短', 'Recording is too short'],
  cvVoicePermission: ['请允许麦克风访问后重试', '請允許麥克風存取後重試', 'Allow microphone access and try again'],
  cvVoiceUnavailable: ['当前终端暂不支持录音', '目前終端暫不支援錄音', 'Recording is unavailable on this device'],

  // Summaries.
  cvSummary: ['会话总结', '會話總結', 'Chat summary'],
  cvSummaryEnable: ['自动总结', '自動總結', 'Auto summary'],
  cvSummaryDescription: ['每 {count} 轮有效客户文字生成一条总结', '每 {count} 輪有效客戶文字產生一則總結', 'Summarize every {count} customer text rounds'],
  cvSummaryRound: ['当前轮次', '目前輪次', 'Current rounds'],
  cvSummaryHistory: ['历史总结', '歷史總結', 'Summary history'],
  cvSummaryNeeds: ['客户需求', '客戶需求', 'Customer needs'],
  cvSummaryProgress: ['当前进展', '目前進展', 'Progress'],
  cvSummaryDecisions: ['关键决定', '關鍵決定', 'Key decisions'],
  cvSummarySuggestions: ['服务建议', '服務建議', 'Suggestions'],
  cvSummaryEmpty: ['暂无总结', '暫無總結', 'No summary yet'],
  cvSummaryStart: ['请先开启会话总结', '請先開啟會話總結', 'Enable chat summaries first'],
  cvSummaryStartHint: ['开启后可查看过往轮次；关闭后，已有总结仍会保留。', '開啟後可查看過往輪次；關閉後，現有總結仍會保留。', 'Enable to view past rounds. Existing summaries are kept when disabled.'],
})

registerErrorTexts('operations', {
  chat_not_connected: ['聊天未连接，请稍候…', '聊天未連線，請稍候…', 'Chat is not connected. Please wait.'],
  file_upload_failed_detail: ['文件 {name} 上传失败：{reason}', '檔案 {name} 上傳失敗：{reason}', 'Could not upload {name}: {reason}'],
})
