import { type TextTable, textsOf } from '@/i18n/translate'

/** These texts explain why a reply through WeChat's own customer service wasn't sent, or perhaps wasn't sent. */
const texts = {
  textLimit: [
    '内容过长，最多 2048 字节（约 680 个汉字）。',
    '內容過長，最多 2048 位元組（約 680 個中文字）。',
    'Maximum: 2048 UTF-8 bytes.',
  ],
  unknown: [
    '这条回复的发送结果未知，请先确认是否送达，再发送其他回复。',
    '這則回覆的傳送結果未知，請先確認是否送達，再傳送其他回覆。',
    'Send result unknown. Check the original operation before sending another reply.',
  ],
  failed: [
    '未发送，请检查连接、回复窗口和次数。',
    '未傳送，請檢查連線、回覆時段和次數。',
    'Not sent. Check connection, reply window and quota.',
  ],
  checkPersistedResult: [
    '此处无法确认上次回复是否送达，请刷新会话查看结果后再发送。',
    '此處無法確認上次回覆是否送達，請重新整理會話查看結果後再傳送。',
    'Original operation unavailable here. Refresh the conversation and check the stored result before sending again.',
  ],
  'errors.NATIVE_KF_QUOTA_EXHAUSTED': [
    '回复次数已用完，请等待客户的新消息。',
    '回覆次數已用完，請等待客戶的新訊息。',
    'Reply quota used up. Wait for a new customer message.',
  ],
  'errors.NATIVE_KF_WINDOW_EXPIRED': [
    '48 小时回复窗口已关闭，请等待客户的新消息。',
    '48 小時回覆時段已關閉，請等待客戶的新訊息。',
    'The 48-hour window has closed. Wait for a new customer message.',
  ],
  'errors.NATIVE_KF_NOT_ELIGIBLE': [
    '无法发送，请检查连接、账号和会话接待状态。',
    '無法傳送，請檢查連線、帳號和會話接待狀態。',
    'Cannot send. Check connection, account and conversation reception state.',
  ],
  'errors.NATIVE_KF_OPERATION_CONFLICT': [
    '回复操作冲突，已阻止重复发送。',
    '回覆操作衝突，已阻止重複傳送。',
    'Reply operation conflict. Duplicate sending was blocked.',
  ],
  'errors.NATIVE_KF_NOT_SENT': [
    '已确认未发送，请先解决连接或接待问题再发送。',
    '已確認未傳送，請先解決連線或接待問題再傳送。',
    'Confirmed not sent. Resolve connection or reception issues before sending again.',
  ],
} satisfies TextTable

export type NativeSendText = keyof typeof texts

export const nativeSendText = textsOf('mobile.nativeKf.messaging.', texts)

export const isNativeSendText = (key: string): key is NativeSendText => Object.hasOwn(texts, key)
