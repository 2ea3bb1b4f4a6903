import { type TextTable, textsOf } from '@/i18n/translate'

const table = {
  title: ['添加微信客服', '新增微信客服', 'Add WeChat Customer Service'],
  configure: ['微信客服配置', '微信客服設定', 'WeChat Customer Service setup'],
  guide: ['配置指南', '設定指南', 'Setup guide'],
  step1: ['企业', '企業', 'Company'],
  step2: ['回调', '回呼', 'Callback'],
  step3: ['账号', '帳號', 'Account'],
  failed: ['操作未完成，请检查配置，或重新加载后重试。', '操作未完成，請檢查設定，或重新載入後重試。', 'Could not complete this action. Check your setup or reload and retry.'],
  reload: ['重新加载配置', '重新載入設定', 'Reload setup'],
  previous: ['上一步', '上一步', 'Back'],
  next: ['下一步', '下一步', 'Next'],
  done: ['完成', '完成', 'Done'],

  // The company.
  corpId: ['企业 ID（CorpID）', '企業 ID（CorpID）', 'Company ID (CorpID)'],
  corpPlaceholder: ['请输入完整的企业 ID', '請輸入完整的企業 ID', 'Enter the full company ID'],
  name: ['渠道名称', '渠道名稱', 'Channel name'],
  description: ['描述', '描述', 'Description'],
  how: ['如何查找', '如何尋找', 'How to find it'],
  saveNext: ['保存并继续', '儲存並繼續', 'Save & next'],

  // The callback.
  callbackHint: ['请将以下内容原样保存到微信客服官方后台，然后继续。', '請將以下內容原樣儲存到微信客服官方後台，然後繼續。', 'Save these exact values in the official WeChat Customer Service console, then continue.'],
  howFill: ['填写位置', '填寫位置', 'Where to enter it'],
  showCallback: ['加载回调配置', '載入回呼設定', 'Load callback settings'],
  url: ['回调 URL', '回呼 URL', 'Callback URL'],
  token: ['Token', 'Token', 'Token'],
  encodingAESKey: ['EncodingAESKey（43 位）', 'EncodingAESKey（43 位）', 'EncodingAESKey (43 characters)'],
  showParameters: ['显示回调密钥', '顯示回呼金鑰', 'Reveal callback secrets'],
  hideParameters: ['隐藏回调密钥', '隱藏回呼金鑰', 'Hide callback secrets'],

  // The account.
  connectionFailed: ['连接失败，请检查企业 ID、当前 Secret、官方回调和账号权限。', '連線失敗，請檢查企業 ID、目前的 Secret、官方回呼和帳號權限。', 'Connection failed. Check the company ID, current Secret, official callback and account permissions.'],
  secret: ['微信客服 Secret', '微信客服 Secret', 'WeChat Customer Service Secret'],
  keepSecret: ['留空则保留已保存的 Secret', '留空則保留已儲存的 Secret', 'Leave blank to keep the saved Secret'],
  secretPlaceholder: ['请输入官方后台中的 Secret', '請輸入官方後台中的 Secret', 'Enter the Secret from the official console'],
  loadAccounts: ['加载账号', '載入帳號', 'Load accounts'],
  account: ['客服账号', '客服帳號', 'Service account'],
  chooseAccount: ['请加载并选择客服账号', '請載入並選擇客服帳號', 'Load and choose a service account'],
  unavailable: ['已关联其他渠道', '已關聯其他渠道', 'Already linked to another channel'],
  noAccounts: ['未找到账号，请检查官方账号设置和凭证权限。', '找不到帳號，請檢查官方帳號設定和憑證權限。', 'No accounts found. Check the official account settings and credential permissions.'],
  saveAccount: ['保存账号', '儲存帳號', 'Save account'],
  refreshStatus: ['刷新连接状态', '重新整理連線狀態', 'Refresh connection'],

  // The guide.
  prerequisite: ['请以管理员身份登录微信客服官方后台。', '請以管理員身分登入微信客服官方後台。', 'Sign in to the official WeChat Customer Service console as an administrator.'],
  corpTitle: ['1. 企业信息', '1. 企業資訊', '1. Company details'],
  corpHelp: ['在官方后台的“企业信息”中复制企业 ID，再填写渠道名称和描述（选填）并保存。此时不需要 Secret；已保存的企业 ID 不可修改。', '在官方後台的「企業資訊」中複製企業 ID，再填寫渠道名稱和描述（選填）並儲存。此時不需要 Secret；已儲存的企業 ID 不可修改。', 'Copy the company ID from Company information in the official console, then save it with a channel name and optional description. No Secret is needed yet; a saved company ID is read-only.'],
  callbackTitle: ['2. 官方回调', '2. 官方回呼', '2. Official callback'],
  callbackHelp: ['在官方后台打开“开始接入 → 企业内部接入”，原样填写本页的回调 URL、Token 和 EncodingAESKey，保存后返回此处。', '在官方後台開啟「開始接入 → 企業內部接入」，原樣填寫本頁的回呼 URL、Token 和 EncodingAESKey，儲存後返回此處。', 'Open Start access → Internal enterprise access in the official console. Enter this page’s callback URL, Token and EncodingAESKey exactly, save them, then return here.'],
  secretTitle: ['3. 关联客服账号', '3. 關聯客服帳號', '3. Link a service account'],
  secretHelp: ['保存官方回调后，在“开发配置 → 企业内部接入 → 开发信息”中复制 Secret。在此加载账号，选择一个并保存，服务器会自动验证并连接。', '儲存官方回呼後，在「開發設定 → 企業內部接入 → 開發資訊」中複製 Secret。在此載入帳號，選擇一個並儲存，伺服器會自動驗證並連線。', 'After the official callback is saved, copy the Secret from Development configuration → Internal enterprise access → Development information. Load accounts here, choose one and save it. The server verifies and connects it automatically.'],
  guideEnd: ['每个渠道关联一个客服账号，连接状态以服务器为准。', '每個渠道關聯一個客服帳號，連線狀態以伺服器為準。', 'Each channel links one service account. The server’s connection status is authoritative.'],
} satisfies TextTable

export type NativeSetupText = keyof typeof table

export const nativeSetupText = textsOf('mobile.wechatKfSetup.', table)
