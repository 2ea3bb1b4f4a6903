import { textsOf } from '@/i18n/translate'

export const senderText = textsOf('mobile.', {
  'resourceUi.chooseAccount': ['选择账号', '選擇帳號', 'Choose account'],
  'resourceUi.configurePlan': ['配置活动', '設定活動', 'Set up campaign'],
  'resourceUi.channelSearch': ['搜索渠道或账号', '搜尋渠道或帳號', 'Channel or account'],
  'resourceUi.availableChannels': ['可用渠道', '可用渠道', 'Available'],
  'resourceUi.allChannels': ['全部渠道', '全部渠道', 'All channels'],
  'resourceUi.accounts': ['{count} 个账号 · {online} 个在线', '{count} 個帳號 · {online} 個在線', '{count} accounts · {online} online'],
  'camp.noAccount': ['尚未连接此渠道的账号', '尚未連接此渠道的帳號', 'No account of this channel is connected yet'],
  'camp.noneOnline': [
    '活动通过在线账号发送，请先在“渠道”中连接账号。',
    '活動透過在線帳號傳送，請先在「渠道」中連接帳號。',
    'Campaigns go out through an account that is online. Connect one in Channels first.',
  ],
  'camp.accountGone': [
    '找不到发送账号，活动不会发送。请用其他账号新建活动。',
    '找不到傳送帳號，活動不會傳送。請用其他帳號新增活動。',
    'The sending account can’t be found, so nothing is sent. Create a new campaign with another account.',
  ],
})
