import { textsOf } from '@/i18n/translate'

/** The texts about the hours in which a channel's bot replies. */
export const workHoursText = textsOf('mobile.', {
  resourceWorkTime: ['托管时段', '託管時段', 'Bot hours'],
  'resourceUi.on': ['已开启', '已開啟', 'On'],
  'resourceUi.off': ['已关闭', '已關閉', 'Off'],
  'resourceUi.enableHours': ['启用托管时段', '啟用託管時段', 'Enable schedule'],
  'resourceUi.hoursHint': [
    '按每周时段自动开始和结束 AI 托管',
    '依每週時段自動開始和結束 AI 託管',
    'When the bot handles chats',
  ],
  'resourceUi.addTime': ['添加时段', '新增時段', 'Add hours'],
  'resourceUi.hoursInvalid': [
    '请选择至少一个工作日，并填写有效且不重叠的时段',
    '請選擇至少一個工作日，並填寫有效且不重疊的時段',
    'Choose a day and valid hours that do not overlap',
  ],
  'resourceUi.week0': ['周日', '週日', 'Sunday'],
  'resourceUi.week1': ['周一', '週一', 'Monday'],
  'resourceUi.week2': ['周二', '週二', 'Tuesday'],
  'resourceUi.week3': ['周三', '週三', 'Wednesday'],
  'resourceUi.week4': ['周四', '週四', 'Thursday'],
  'resourceUi.week5': ['周五', '週五', 'Friday'],
  'resourceUi.week6': ['周六', '週六', 'Saturday'],
})
