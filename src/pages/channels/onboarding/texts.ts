import { type TextTable, textsOf } from '@/i18n/translate'

const prefix = 'mobile.channelSetup.'

/** The texts for connecting a channel. */
const texts = {
  // For all kinds of channels.
  intro: ['选择要添加账号的渠道', '選擇要新增帳號的渠道', 'Choose a channel to add an account'],
  add: ['添加渠道', '新增渠道', 'Add channel'],
  account: ['添加渠道账号', '新增渠道帳號', 'Add channel account'],
  next: ['下一步', '下一步', 'Next'],
  confirm: ['确认', '確認', 'Confirm'],
  done: ['完成', '完成', 'Done'],

  // Titles, steps and buttons for single kinds of channels.
  web: ['添加网站', '新增網站', 'Add Website'],
  email: ['添加邮箱', '新增電郵帳號', 'Add mailbox'],
  whatsapp: ['添加 WhatsApp 账号', '新增 WhatsApp 帳號', 'Add WhatsApp Account'],
  wechat_official_account: ['添加微信公众号', '新增微信公眾號', 'Add WeChat Public Account'],
  wechat_service_account: ['添加微信服务号', '新增微信服務號', 'Add WeChat Service Account'],
  wechat_shop: ['添加微信小店', '新增微信小店', 'Add WeChat Shop'],
  line: ['添加 LINE 账号', '新增 LINE 帳號', 'Add LINE account'],
  telegram: ['添加 Telegram 渠道', '新增 Telegram 渠道', 'Add Telegram Channel'],
  api: ['添加 API 渠道', '新增 API 渠道', 'Add API channel'],
  accountInfo: ['填写信息', '填寫資料', 'Details'],
  basics: ['基本信息', '基本資料', 'Basic Information'],
  mailbox: ['邮箱连接', '電郵連線', 'Mailbox connection'],
  developer: ['开发者凭证', '開發者憑證', 'Developer credentials'],
  credentials: ['填写凭证', '填寫憑證', 'Enter credentials'],
  lineCredentials: ['LINE 凭证', 'LINE 憑證', 'LINE credentials'],
  botConfiguration: ['机器人配置', '機器人設定', 'Bot Configuration'],
  channelDetails: ['渠道信息', '渠道資訊', 'Channel details'],
  result: ['接入结果', '接入結果', 'Connection result'],
  callbacks: ['配置回调', '設定回呼', 'Set up callbacks'],
  saveCredentials: ['保存凭证', '儲存憑證', 'Save credentials'],
  saveAndVerify: ['保存并验证', '儲存並驗證', 'Save and Verify'],
  validate: ['验证并接入', '驗證並接入', 'Validate and Connect'],
  createApi: ['创建并获取凭证', '建立並取得憑證', 'Create & get credentials'],

  // Fields.
  websiteName: ['网站名称', '網站名稱', 'Website name'],
  channelName: ['渠道名称', '渠道名稱', 'Channel name'],
  provider: ['邮箱服务商', '電郵服務商', 'Email provider'],
  aliyun: ['阿里企业邮箱', '阿里企業電郵', 'Alibaba Enterprise Mail'],
  tencent: ['腾讯企业邮箱', '騰訊企業電郵', 'Tencent Enterprise Mail'],
  netease: ['网易企业邮箱', '網易企業電郵', 'NetEase Enterprise Mail'],
  protocol: ['收信协议', '收信協定', 'Receive protocol'],
  imap: ['IMAP（推荐）', 'IMAP（推薦）', 'IMAP (recommended)'],
  protocolHelp: ['推荐使用 IMAP，系统不会自动改用 POP3。', '建議使用 IMAP，系統不會自動改用 POP3。', 'IMAP is recommended. The system will not automatically fall back to POP3.'],
  smtpHost: ['SMTP 服务器', 'SMTP 伺服器', 'SMTP server'],
  smtpPort: ['SMTP 端口', 'SMTP 連接埠', 'SMTP port'],
  imapHost: ['IMAP 服务器', 'IMAP 伺服器', 'IMAP server'],
  imapPort: ['IMAP 端口', 'IMAP 連接埠', 'IMAP port'],
  pop3Host: ['POP3 服务器', 'POP3 伺服器', 'POP3 server'],
  pop3Port: ['POP3 端口', 'POP3 連接埠', 'POP3 port'],
  emailAddress: ['邮箱地址', '電郵地址', 'Email address'],
  authCode: ['授权码 / 应用专用密码', '授權碼 / 應用程式密碼', 'Auth code / app password'],
  shopAppId: ['小店 AppID', '小店 AppID', 'Shop AppID'],
  shopAppSecret: ['小店 AppSecret', '小店 AppSecret', 'Shop AppSecret'],
  webhookHelp: ['接收 AI 机器人或人工客服的回复，请使用公网 HTTPS 地址。', '接收 AI 機器人或人工客服的回覆，請使用公開的 HTTPS 網址。', 'Receives replies from AI Bots or human agents. Use a public HTTPS URL.'],

  // What an empty field asks for, or an example.
  enterWebsiteName: ['请输入网站名称', '請輸入網站名稱', 'Enter website name'],
  enterChannelName: ['请输入渠道名称', '請輸入渠道名稱', 'Enter channel name'],
  enterDescription: ['请输入渠道描述', '請輸入渠道描述', 'Enter a channel description'],
  shopNameExample: ['为渠道命名，例如：上海门店', '為渠道命名，例如：上海門市', 'Name this channel, for example: Shanghai Store'],
  shopAboutExample: ['描述小店用途，例如直播售前、售后或测试。', '描述小店用途，例如直播售前、售後或測試。', 'Describe the shop usage, such as livestream pre-sales, after-sales, or testing.'],
  shopIdExample: ['微信小店后台中的 AppID', '微信小店後台中的 AppID', 'Enter the AppID from WeChat Shop admin'],
  shopSecretExample: ['微信小店后台中的 AppSecret', '微信小店後台中的 AppSecret', 'Enter the AppSecret from WeChat Shop admin'],
  telegramNameExample: ['例如：Telegram 全球客服', '例如：Telegram 全球客服', 'For example: Global Telegram Support'],
  apiNameExample: ['例如：订单系统 API', '例如：訂單系統 API', 'For example: Order system API'],
  apiAboutExample: ['描述此渠道处理的业务', '描述此渠道處理的業務', 'Describe the business handled by this channel'],

  // What a step says below its fields.
  serviceHelp: ['请在微信公众平台填写服务器地址、Token 和 EncodingAESKey，并选择安全模式。AppSecret 仅用于本次提交，保存后不再显示。', '請在微信公眾平台填寫伺服器網址、Token 和 EncodingAESKey，並選擇安全模式。AppSecret 僅用於本次提交，儲存後不再顯示。', 'Enter the server URL, Token, and EncodingAESKey in WeChat Official Accounts Platform and select Secure Mode. AppSecret is used only for this submission and will not be displayed again after saving.'],
  lineHelp: ['Channel Secret 会在服务器加密保存，保存后不再返回。', 'Channel Secret 會在伺服器加密儲存，儲存後不再傳回。', 'The Channel Secret is encrypted on the server and is never returned after saving.'],
  telegramHelp: ['机器人会接收客户的私聊消息。', '機器人會接收客戶的私訊。', 'The bot receives private messages from customers.'],
  apiHelp: ['请填写公网 HTTPS Webhook。系统会生成 API Key 和单独的签名密钥，无需 AppID。', '請填寫公開的 HTTPS Webhook。系統會產生 API Key 和獨立的簽章金鑰，無需 AppID。', 'Enter a public HTTPS Webhook. The system generates an API Key and a separate signing secret; no AppID is required.'],

  secretKept: ['已保存。留空则沿用。', '已儲存。留空則沿用。', 'Saved. Leave it empty to keep it.'],

  // What is wrong with a field.
  invalidPort: ['端口必须是 1 到 65535 的整数', '連接埠必須是 1 到 65535 的整數', 'Port must be a whole number from 1 to 65535'],
  publicHttps: ['请填写有效的公网 HTTPS Webhook 地址', '請填寫有效的公開 HTTPS Webhook 網址', 'Use a valid public HTTPS webhook URL'],
  invalidToken: ['请输入有效的 Telegram 机器人 Token', '請輸入有效的 Telegram 機器人 Token', 'Enter a valid Telegram bot token'],
  shortName: ['名称至少 2 个字符', '名稱至少 2 個字元', 'Use at least 2 characters'],

  unconfirmed: ['未收到确认，可能已保存。请重试，不会重复创建。', '未收到確認，可能已儲存。請重試，不會重複建立。', 'No confirmation arrived. It may have been saved. Retry: nothing is created twice.'],

  // After a channel was made.
  created: ['渠道已创建', '渠道已建立', 'Channel created'],
  verify: ['验证连接', '驗證連線', 'Verify connection'],
  verifyFailed: ['验证未通过，请检查配置后重试', '驗證未通過，請檢查設定後再試', 'Verification failed. Check configuration and retry'],
  configureWeb: ['配置网站', '設定網站', 'Configure website'],
  secretWarning: ['API Key 和 Webhook Secret 仅显示一次，关闭前请妥善保存', 'API Key 和 Webhook Secret 僅顯示一次，關閉前請妥善儲存', 'API Key and Webhook Secret are shown only once. Save them before closing'],
  keysLost: ['渠道已创建，但未收到密钥。请返回重新创建，并在列表中删除此渠道。', '渠道已建立，但未收到金鑰。請返回重新建立，並在清單中刪除此渠道。', 'The channel was created, but its keys never arrived. Go back and create it again, then delete this one from the list.'],
  conversationApiUrl: ['会话 API 地址', '會話 API 網址', 'Conversation API URL'],
  callbackUrl: ['服务器地址', '伺服器網址', 'Server URL'],
  configureCallback: ['请在服务商平台填写服务器地址、Token 和 EncodingAESKey，并启用安全模式', '請在服務商平台填寫伺服器網址、Token 和 EncodingAESKey，並啟用安全模式', 'Enter the server URL, Token and EncodingAESKey on the provider platform and enable Secure Mode'],

  // A code to scan.
  waitQr: ['请扫描二维码，激活结果由平台确认', '請掃描二維碼，啟用結果由平台確認', 'Scan the QR code. Activation is confirmed by the platform'],
  scan1: ['在手机上打开 WhatsApp', '在手機上開啟 WhatsApp', 'Open WhatsApp on your phone'],
  scan2: ['打开“设置”，进入“已关联的设备”', '開啟「設定」，進入「已連結裝置」', 'Open Settings, then Linked devices'],
  scan3: ['点击“关联设备”', '點擊「連結裝置」', 'Tap Link a device'],
  scan4: ['用手机扫描此二维码', '用手機掃描此二維碼', 'Point your phone at this QR code'],

  // Accounts whose owner has to allow the connection on a page of the provider.
  authorize: ['开始授权', '開始授權', 'Start authorization'],
  providerIntro: ['完成授权后返回此处，账号状态会刷新', '完成授權後返回此處，帳號狀態會重新整理', 'Complete authorization, then return here to refresh the account status'],
  openLink: ['浏览器未能打开新窗口，请点击此链接：', '瀏覽器未能開啟新視窗，請點擊此連結：', 'The browser could not open a new window. Tap this link:'],
} satisfies TextTable

export type SetupText = keyof typeof texts

/** For code that needs the key of a text, not the text itself. */
export const setupKey = (key: SetupText): string => prefix + key

export const setupText = textsOf(prefix, texts)
