import { registerErrorTexts } from '@/i18n/errors'
import { textsOf } from '@/i18n/translate'

/** The texts that the inbox and the chat share. */
export const conversationText = textsOf('mobile.', {
  cvMessages: ['聊天记录', '聊天紀錄', 'Messages'],
  cvAgentHuman: ['人工', '人工', 'Human'],
  cvAgentAI: ['AI', 'AI', 'AI'],
  cvChannelRemoved: ['渠道已移除', '渠道已移除', 'Channel removed'],
  cvReopen: ['重新打开', '重新開啟', 'Reopen'],

  // The last message, if it isn't a text.
  cvPreviewImage: ['[图片]', '[圖片]', '[Image]'],
  cvPreviewAudio: ['[语音]', '[語音]', '[Voice]'],
  cvPreviewVideo: ['[视频]', '[影片]', '[Video]'],
  cvPreviewFile: ['[文件]', '[檔案]', '[File]'],
})

registerErrorTexts('operations', {
  chat_not_connected: ['聊天未连接，请稍候…', '聊天未連線，請稍候…', 'Chat is not connected. Please wait.'],
  file_upload_failed_detail: ['文件 {name} 上传失败：{reason}', '檔案 {name} 上傳失敗：{reason}', 'Could not upload {name}: {reason}'],
})
