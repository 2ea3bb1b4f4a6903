import { textsOf, type TextTable } from '@/i18n/translate'

/**
 * The texts of the chat with the assistant. The assistant's name is in `launcher.texts.ts`, since every page needs it.
 */
export const assistantTexts = {
  assistantUnavailable: ['助手暂不可用，请稍后重试', '助手暫時無法使用，請稍後再試', 'Assistant is unavailable. Try again later.'],
  assistantApproval: ['确认执行此操作', '確認執行此操作', 'Confirm this action'],
  assistantSalutation: ['你好，我是Tavrin', '你好，我是Tavrin', 'Hi, I’m Tavrin'],
  assistantIntroduction: ['你好！查数据、找客户、了解平台操作，都可以问我。', '你好！查資料、找客戶、瞭解平台操作，都可以問我。', 'Hi! Ask me about reports, customers or using the platform.'],
  assistantPromptTitle: ['猜你想问', '猜你想問', 'Try asking'],
  assistantPlaceholder: ['有问题，问问Tavrin…', '有問題，問問Tavrin…', 'Ask Tavrin…'],
  assistantService: ['看看当前服务数据', '看看目前服務資料', 'Show service reports'],
  assistantPriority: ['哪些客户需要优先联系？', '哪些客戶需要優先聯繫？', 'Which customers need attention?'],
  assistantConnect: ['如何连接新的渠道？', '如何連接新的渠道？', 'How do I connect a channel?'],
  assistantThinking: ['正在思考…', '正在思考…', 'Thinking…'],
  assistantUsingTools: ['正在查询相关信息…', '正在查詢相關資訊…', 'Looking up information…'],
  assistantFinished: ['本次处理已结束', '本次處理已結束', 'Finished'],
  assistantFailed: ['暂时无法回答，请手动重试。', '暫時無法回答，請手動重試。', 'Could not answer. Please retry.'],
  assistantRateLimited: ['请求过于频繁，请稍后重试。', '請求過於頻繁，請稍後重試。', 'Too many requests. Try again later.'],
  assistantConflict: ['上一请求仍在处理中，请稍后重试。', '上一請求仍在處理中，請稍後重試。', 'A request is still running. Try again shortly.'],
  assistantAccessDenied: ['当前账号无权使用助手，请检查登录状态或权限。', '目前帳號無權使用助手，請檢查登入狀態或權限。', 'Check your sign-in and assistant access.'],
  assistantNoPoints: ['可用积分不足，请补充积分后重试。', '可用積分不足，請補充積分後重試。', 'Not enough credits. Add credits, then retry.'],
  assistantModelChanged: ['助手模型已更新，请重新发送。', '助手模型已更新，請重新傳送。', 'The assistant model changed. Please resend.'],
  assistantUpstreamFailed: ['助手服务暂时异常，请稍后重试。', '助手服務暫時異常，請稍後重試。', 'Assistant service is unavailable. Try again later.'],
  assistantInterrupted: ['回答已中断，可手动重试。', '回答已中斷，可手動重試。', 'Answer interrupted. You can retry.'],
  assistantInvalidResponse: ['未收到有效回答，请手动重试。', '未收到有效回答，請手動重試。', 'No valid answer received. Please retry.'],
  assistantHistory: ['历史会话', '歷史會話', 'Chat history'],
  assistantNewChat: ['新建会话', '新建會話', 'New chat'],
  assistantUntitled: ['未命名会话', '未命名會話', 'Untitled chat'],
  assistantNoHistory: ['暂无历史会话', '暫無歷史會話', 'No chat history yet'],
  assistantHistoryFailed: ['历史会话加载失败，请重试', '歷史會話載入失敗，請重試', 'Could not load history. Retry.'],
  assistantMessagesFailed: ['会话消息加载失败，请重试', '會話訊息載入失敗，請重試', 'Could not load messages. Retry.'],
  assistantLoadingMessages: ['正在读取会话…', '正在讀取會話…', 'Loading chat…'],
  assistantEarlier: ['查看更早消息', '查看更早訊息', 'Earlier messages'],
  assistantApprovalGone: ['此操作已处理或已失效。', '此操作已處理或已失效。', 'This action was already handled or has expired.'],
} satisfies TextTable
export const assistantText = textsOf('mobile.', assistantTexts)
