import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({
  'camp.changedMeanwhile': [
    '其他人刚刚也修改了此活动。双方都修改过的内容将以你的为准。请核对后再次确认。',
    '其他人剛剛也修改了此活動。雙方都修改過的內容將以你的為準。請核對後再次確認。',
    'Somebody else has just changed this campaign, too. Where you both changed the same thing, your version replaces theirs. Check it and confirm again.',
  ],
  'camp.duplicateName': ['该活动名称已被使用', '該活動名稱已被使用', 'This campaign name is already in use'],
  'camp.immediateConfirm': [
    '保存后将立即向所选受众发送消息，是否继续？',
    '儲存後將立即向所選受眾傳送訊息，是否繼續？',
    'Saving will send these messages to the selected audience immediately. Continue?',
  ],
  'camp.everybodyConfirm': [
    '保存后将立即向“{name}”可触达的全部客户发送消息，是否继续？',
    '儲存後將立即向「{name}」可觸及的全部客戶傳送訊息，是否繼續？',
    'Saving will send these messages to all reachable customers of “{name}” immediately. Continue?',
  ],
  'camp.restartConfirm': [
    '此活动已停止发送。保存后可能会重新开始发送，是否继续？',
    '此活動已停止傳送。儲存後可能會重新開始傳送，是否繼續？',
    'This campaign isn’t sending now. Saving it may start it again. Continue?',
  ],
  'camp.statusChanged': [
    '活动现在是“{status}”。请核对后再次确认。',
    '活動現在是「{status}」。請核對後再次確認。',
    'This campaign is now “{status}”. Check it and confirm again.',
  ],
  'camp.notEditable': [
    '活动现在是“{status}”，无法编辑。',
    '活動現在是「{status}」，無法編輯。',
    'This campaign is now “{status}” and can’t be edited.',
  ],
} satisfies TextTable)
