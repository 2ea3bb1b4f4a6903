import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({
  'resourceUnavailable': ['该记录已不可用', '此記錄已無法使用', 'This record is no longer available'],
  'camp.duplicateName': ['该活动名称已被使用', '該活動名稱已被使用', 'This campaign name is already in use'],
  'camp.immediateConfirm': [
    '保存后将立即向所选受众发送消息，是否继续？',
    '儲存後將立即向所選受眾發送訊息，是否繼續？',
    'Saving will send these messages to the selected audience immediately. Continue?',
  ],
} satisfies TextTable)
