import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({
  'camp.duplicateName': ['该活动名称已被使用', '該活動名稱已被使用', 'This campaign name is already in use'],
  'camp.immediateConfirm': [
    '保存后将立即向所选受众发送消息，是否继续？',
    '儲存後將立即向所選受眾傳送訊息，是否繼續？',
    'Saving will send these messages to the selected audience immediately. Continue?',
  ],
  'camp.statusChanged': [
    '活动现在是“{status}”。再次确认将保存活动，并可能重新开始发送。',
    '活動現在是「{status}」。再次確認將儲存活動，並可能重新開始傳送。',
    'This campaign is “{status}” by now. If you confirm again, it is saved and may start anew.',
  ],
  'camp.notEditable': [
    '活动现在是“{status}”，无法编辑。',
    '活動現在是「{status}」，無法編輯。',
    'This campaign is “{status}” by now and can’t be edited.',
  ],
} satisfies TextTable)
