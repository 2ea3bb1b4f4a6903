import { textsOf } from '@/i18n/translate'

export const chatText = textsOf('mobile.', {
  chatAiTranslation: ['AI 翻译', 'AI 翻譯', 'AI translation'],
  chatContactRetry: ['资料暂不可用 · 重试', '資料暫不可用 · 重試', 'Profile unavailable · Retry'],
  chatOpenLink: ['打开链接', '開啟連結', 'Open link'],
  chatImageUnavailable: ['图片无法显示', '圖片無法顯示', 'Image unavailable'],
  chatSendTemplate: ['发送模板', '傳送範本', 'Send template'],
  chatNewMessages: ['新消息', '新訊息', 'New messages'],
  chatPlay: ['播放', '播放', 'Play'],
  chatPause: ['暂停', '暫停', 'Pause'],

  // The senders of messages.
  chatAiBot: ['AI 机器人', 'AI 機器人', 'AI Bot'],
  chatAiBadge: ['AI', 'AI', 'AI BOT'],
  chatSenderAccount: ['账号', '帳號', 'Account'],
  chatBusiness: ['我方账号', '我方帳號', 'Our account'],

  // Quotes.
  chatQuoteTextOnly: [
    '引用回复仅支持文字，请移除引用后再发送附件。',
    '引用回覆僅支援文字，請移除引用後再傳送附件。',
    'Quoted replies support text only. Remove the quote to send an attachment.',
  ],
  chatQuotePending: [
    '发送结果待确认，回复已保留。可以重试，不会重复发送。',
    '傳送結果待確認，回覆已保留。可以重試，不會重複傳送。',
    'Send unconfirmed. Your reply is saved; retry checks the same request.',
  ],
  chatQuoteRevoked: ['消息已撤回', '訊息已收回', 'Message recalled'],
  chatQuoteMissing: ['消息不可用', '訊息無法使用', 'Message unavailable'],

  // Why the user can't send a message.
  chatAIReplyLocked: ['AI 托管中，关闭后可回复。', 'AI 託管中，關閉後可回覆。', 'AI hosting on. Turn off to reply.'],
  chatCompleted: [
    '会话已完成，重新打开后可回复。',
    '會話已完成，重新開啟後可回覆。',
    'This chat is completed. Reopen it to reply.',
  ],
  chatChannelDeleted: [
    '该会话关联的渠道已删除，无法再发送消息。',
    '此會話關聯的渠道已刪除，無法再傳送訊息。',
    'The channel linked to this conversation has been deleted. You can no longer send messages.',
  ],
  chatWindowClosed: [
    '24 小时回复窗口已关闭，无法发送消息。',
    '24 小時回覆時段已關閉，無法傳送訊息。',
    'The 24-hour reply window has closed. You cannot send messages.',
  ],
  chatWindowTemplate: [
    '24 小时回复窗口已关闭，可发送已通过审核的模板。',
    '24 小時回覆時段已關閉，可傳送已通過審核的範本。',
    'The 24-hour reply window has closed. You can send an approved template.',
  ],
  chatHistoryReadonly: [
    '该会话仅供查看，无法发送消息。',
    '此會話僅供查看，無法傳送訊息。',
    'This conversation is read-only. You cannot send messages.',
  ],
  chatReplyNoPermission: [
    '当前账号无权回复该会话。',
    '目前帳號無權回覆此會話。',
    'Your account cannot reply to this conversation.',
  ],
  chatBlockedContact: [
    '该联系人已被屏蔽，无法发送消息。',
    '此聯絡人已被封鎖，無法傳送訊息。',
    'This contact is blocked. You cannot send messages.',
  ],
  chatBlockedGroup: [
    '该群聊已被屏蔽，无法发送消息。',
    '此群組已被封鎖，無法傳送訊息。',
    'This group is blocked. You cannot send messages.',
  ],
  chatGroupDisbanded: [
    '该群聊已解散，无法发送消息。',
    '此群組已解散，無法傳送訊息。',
    'This group has been disbanded. You cannot send messages.',
  ],
  chatReplyUnavailable: [
    '当前无法向该会话发送消息。',
    '目前無法向此會話傳送訊息。',
    'You cannot send messages to this conversation.',
  ],
  chatMetadataUnavailable: [
    '渠道状态暂不可用，请重试后再发送。',
    '渠道狀態暫不可用，請重試後再傳送。',
    'Channel status is unavailable. Retry before sending.',
  ],
  chatEmailUnavailable: [
    '没有可回复的邮件。',
    '沒有可回覆的電郵。',
    'No source email is available to reply to.',
  ],
  chatServiceWindow: [
    '服务号回复窗口已关闭。',
    '服務號回覆時段已關閉。',
    'The service account reply window has closed.',
  ],
  chatServiceQuota: [
    '服务号回复次数已用完。',
    '服務號回覆次數已用完。',
    'The service account reply quota has been used up.',
  ],
  chatServiceUnfollowed: [
    '客户已取消关注该服务号。',
    '客戶已取消關注此服務號。',
    'The customer has unfollowed this service account.',
  ],
  chatServiceDisabled: ['该服务号已停用。', '此服務號已停用。', 'This service account is disabled.'],

  // Translations under messages.
  chatTranslating: ['翻译中…', '翻譯中…', 'Translating…'],
  chatTranslationFailed: ['翻译失败', '翻譯失敗', 'Translation failed'],

  // The header, and the days between messages.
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
