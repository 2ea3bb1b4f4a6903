import type { TextTable } from '../translate'

/** One conversation. */
export const chatTexts = {
  cvToday: ['今天', '今天', 'Today'],
  olderMessages: ['查看更早消息', '查看更早訊息', 'Earlier'],
  cvWorkHours: ['工作时间', '工作時間', 'Work hours'],
  cvNoSchedule: ['未设置', '未設定', 'Not set'],
  cvCustomerDetails: ['查看详情', '查看詳情', 'View details'],
  cvViewCustomer: ['查看客户', '查看客戶', 'View customer'],

  // Who replies.
  cvAIHosting: ['AI 托管', 'AI 託管', 'AI hosting'],
  takeover: ['人工接管', '人工接管', 'Take over'],
  cvTakeover: ['人工接管', '人工接管', 'Take over'],
  release: ['交还 AI', '交還 AI', 'Return to AI'],
  cvReturnAI: ['交还 AI', '交還 AI', 'Return to AI'],
  cvTransfer: ['转接', '轉接', 'Transfer'],
  cvConversationActions: ['会话操作', '會話操作', 'Chat actions'],

  // Delivery.
  cvSending: ['发送中…', '傳送中…', 'Sending…'],
  cvSent: ['已发送', '已傳送', 'Sent'],
  cvDelivered: ['已送达', '已送達', 'Delivered'],
  cvRead: ['已读', '已讀', 'Read'],
  sendFailed: ['发送失败，内容已保留', '傳送失敗，內容已保留', 'Not sent. Draft saved.'],
  cvChannelUnavailable: ['渠道暂不可用', '渠道暫時無法使用', 'Channel unavailable'],
  emailSourceMissing: ['收到客户邮件后才能回复', '收到客戶電郵後才能回覆', 'Wait for an incoming email'],
  unsupportedMessage: ['暂不支持预览', '暫不支援預覽', 'Preview unavailable'],

  // Writing.
  messagePlaceholder: ['输入消息', '輸入訊息', 'Message'],
  cvEmoji: ['表情', '表情符號', 'Emoji'],
  cvMore: ['更多', '更多', 'More'],
  cvAlbum: ['相册', '相簿', 'Photos'],
  cvCamera: ['拍照', '拍照', 'Camera'],
  photo: ['图片', '圖片', 'Photo'],
  attachment: ['附件', '附件', 'Attachment'],
  cvAppearance: ['外观', '外觀', 'Appearance'],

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
  cvSummaryFrequency: ['总结频率', '總結頻率', 'Frequency'],
  cvSummaryRounds: ['每 {count} 轮', '每 {count} 輪', 'Every {count} rounds'],
  cvSummaryRound: ['当前轮次', '目前輪次', 'Current rounds'],
  cvSummaryHistory: ['历史总结', '歷史總結', 'Summary history'],
  cvSummaryNeeds: ['客户需求', '客戶需求', 'Customer needs'],
  cvSummaryProgress: ['当前进展', '目前進展', 'Progress'],
  cvSummaryDecisions: ['关键决定', '關鍵決定', 'Key decisions'],
  cvSummarySuggestions: ['服务建议', '服務建議', 'Suggestions'],
  cvSummaryEmpty: ['暂无总结', '暫無總結', 'No summary yet'],
  cvSummaryStart: ['请先开启会话总结', '請先開啟會話總結', 'Enable chat summaries first'],
  cvSummaryStartHint: ['开启后可查看过往轮次；关闭后，已有总结仍会保留。', '開啟後可查看過往輪次；關閉後，現有總結仍會保留。', 'Enable to view past rounds. Existing summaries are kept when disabled.'],
} satisfies TextTable
