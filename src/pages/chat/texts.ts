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
})
