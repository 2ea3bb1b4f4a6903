import { textsOf } from '@/i18n/translate'

export const settingsText = textsOf('mobile.', {
  darkMode: ['深色外观', '深色外觀', 'Dark mode'],
  preferenceDarkHint: ['适合夜间或暗光环境', '適合夜間或暗光環境', 'For low light'],

  // Alerts.
  preferenceNotify: ['新消息提醒', '新訊息提醒', 'Message alerts'],
  preferenceNotifyHint: ['消息到达时提示', '訊息到達時提示', 'Notify on new messages'],
  preferenceSound: ['消息提示音', '訊息提示音', 'Message sound'],
  preferenceSoundHint: ['跟随设备静音与授权设置', '跟隨裝置靜音與授權設定', 'Follows device sound and permissions'],

  // Documents.
  preferencePrivacy: ['隐私与服务协议', '隱私與服務協議', 'Privacy & terms'],
  preferenceView: ['查看说明', '查看說明', 'View'],

  // The server.
  serverHelp: ['使用与 PC 相同的服务地址；地址中不包含 /api。', '使用與 PC 相同的服務位址；位址不包含 /api。', 'Use the PC server origin, without /api.'],
  serverExample: ['例如 https://api.qorvik.example', '例如 https://api.qorvik.example', 'e.g. https://api.qorvik.example'],
  apiBase: ['服务地址', '服務位址', 'API server'],
  wsBase: ['实时服务地址', '即時服務位址', 'Realtime server'],
  knowledgeBase: ['知识库服务地址', '知識庫服務位址', 'Knowledge API'],
})
