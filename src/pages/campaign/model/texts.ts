import { registerTexts, textsOf, type TextTriple } from '@/i18n/translate'

export const campaignFormText = textsOf('mobile.', {
  'camp.name': ['活动名称', '活動名稱', 'Campaign name'],
  'camp.nameTooLong': ['名称最多 100 个字符', '名稱最多 100 個字元', 'Use at most 100 characters'],
  'camp.accountRequired': ['请选择发送账号', '請選擇傳送帳號', 'Choose a sending account'],
  'camp.audienceRequired': ['请重新选择受众', '請重新選擇受眾', 'Choose the audience again'],
  'camp.messageRequired': ['请输入消息内容', '請輸入訊息內容', 'Enter a message'],
  'camp.messageTooLong': ['每条消息最多 4,000 字', '每則訊息最多 4,000 字', 'Use at most 4,000 characters in each message'],
  'camp.invalidTime': ['请选择未来的发送时间', '請選擇未來的傳送時間', 'Choose a future send time'],
  'camp.invalidInterval': [
    '请填写 10–120 秒，且最大值不小于最小值',
    '請填寫 10–120 秒，且最大值不小於最小值',
    'Use 10–120 seconds; maximum must be at least minimum',
  ],
  'camp.templateRequired': [
    '请选择有效模板；固定主题只能选一个模板',
    '請選擇有效範本；固定主題只能選一個範本',
    'Choose a valid template; fixed mode uses one template',
  ],
  'camp.templateInvalid': [
    '请填写全部三段问候，并使用有效变量（每段最多 4,000 字）',
    '請填寫全部三段問候，並使用有效變數（每段最多 4,000 字）',
    'Fill all three greetings using valid variables (up to 4,000 characters each)',
  ],
  'dailyEditor.invalidImage': [
    '请检查图片类型、尺寸和布局',
    '請檢查圖片類型、尺寸和版面',
    'Check the image type, size and layout.',
  ],
  'camp.slotRequired': ['请至少启用一个问候时间', '請至少啟用一個問候時間', 'Enable at least one greeting time'],
  'camp.advanced': [
    '模板消息、群聊筛选和高级自动化请在电脑端编辑，这里可以查看和控制活动。',
    '範本訊息、群組篩選和進階自動化請在電腦版編輯，這裡可以查看和控制活動。',
    'Edit template messages, group filters and advanced automation on desktop. You can view and control the campaign here.',
  ],
})

/** The first line of a message, which addresses the customer by name. */
export const quotePrefix: TextTriple = ['尊敬的 {name} ，您好 ：', '尊敬的 {name} ，您好 ：', 'Dear {name}, Hello:']
registerTexts({ quote_prefix: quotePrefix }, 'mobile.camp.pc.marketing.config.message.')
