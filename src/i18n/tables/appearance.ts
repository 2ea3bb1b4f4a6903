import type { TextTable } from '../translate'

/** Settings that the user can change before signing in: theme, language and server. */
export const appearanceTexts = {
  theme: ['外观', '外觀', 'Appearance'],
  system: ['跟随系统', '跟隨系統', 'System'],
  light: ['浅色', '淺色', 'Light'],
  dark: ['深色', '深色', 'Dark'],
  language: ['语言', '語言', 'Language'],
  languageSystem: ['跟随终端语言', '跟隨裝置語言', 'Device language'],

  // The server.
  serverSetup: ['连接服务', '連接服務', 'Server'],
  invalidServer: ['请使用 HTTPS 服务地址', '請使用 HTTPS 服務位址', 'Enter an HTTPS URL'],
  serverRequired: ['请配置有效的 HTTPS 服务地址', '請設定有效的 HTTPS 服務位址', 'Enter an HTTPS API URL'],
} satisfies TextTable
