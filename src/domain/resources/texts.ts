import { textsOf } from '@/i18n/translate'

/** The texts about channels and the hours of their bots, and words that the pages of bots, channels and tags share. */
export const resourceText = textsOf('mobile.', {
  resourceEnable: ['启用', '啟用', 'Enable'],
  resourceDisable: ['停用', '停用', 'Disable'],
  resourceReadOnly: ['由系统管理', '由系統管理', 'System managed'],
  'resourceUi.noDescription': ['暂无描述', '暫無描述', 'No description'],
  'resourceUi.configure': ['配置', '設定', 'Configure'],
  'resourceUi.move': ['移动分组', '移動分組', 'Move group'],

  // Channels.
  'resourceUi.noBot': ['未分配机器人', '未指派機器人', 'No bot assigned'],
  resourceChannelContinue: ['继续配置', '繼續設定', 'Continue setup'],
  resourceChannelPendingHint: ['尚未完成接入，请继续配置', '尚未完成接入，請繼續設定', 'Setup is incomplete. Continue configuring this channel.'],
  resourceChannelReconnect: ['重新授权', '重新授權', 'Reauthorize'],
  resourceChannelOfflineHint: ['连接已断开，重新连接以恢复消息同步', '連線已中斷，重新連線以恢復訊息同步', 'Connection lost. Reconnect to restore message sync.'],
  'resourceUi.connected': ['已连接', '已連線', 'Connected'],
  'resourceUi.needsAttention': ['需处理', '需處理', 'Needs attention'],
  'resourceUi.noAccount': ['暂无账号', '暫無帳號', 'No account'],
  'resourceUi.tapUpload': ['选择图片', '選擇圖片', 'Choose image'],
  'resourceUi.openUrl': ['打开网站', '開啟網站', 'Open website'],

  // Bot hours.
  resourceWorkTime: ['托管时段', '託管時段', 'Bot hours'],
  'resourceUi.on': ['已开启', '已開啟', 'On'],
  'resourceUi.off': ['已关闭', '已關閉', 'Off'],
  'resourceUi.enableHours': ['启用托管时段', '啟用託管時段', 'Enable schedule'],
  'resourceUi.hoursHint': ['按每周时段自动开始和结束 AI 托管', '依每週時段自動開始和結束 AI 託管', 'When the bot handles chats'],
  'resourceUi.addTime': ['添加时段', '新增時段', 'Add hours'],
  'resourceUi.hoursInvalid': ['请选择至少一个工作日，并填写有效且不重叠的时段', '請選擇至少一個工作日，並填寫有效且不重疊的時段', 'Choose a day and valid hours that do not overlap'],
  'resourceUi.week0': ['周日', '週日', 'Sunday'],
  'resourceUi.week1': ['周一', '週一', 'Monday'],
  'resourceUi.week2': ['周二', '週二', 'Tuesday'],
  'resourceUi.week3': ['周三', '週三', 'Wednesday'],
  'resourceUi.week4': ['周四', '週四', 'Thursday'],
  'resourceUi.week5': ['周五', '週五', 'Friday'],
  'resourceUi.week6': ['周六', '週六', 'Saturday'],
})
