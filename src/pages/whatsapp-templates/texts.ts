import { textsOf, type TextTable } from '@/i18n/translate'

export const templatePageText = textsOf('mobile.', { whatsappTemplates: ['WhatsApp Business 模板', 'WhatsApp Business 範本', 'WhatsApp Business templates'] })

const texts = {
  create: ['新建模板', '新增範本', 'New template'],
  edit: ['编辑模板', '編輯範本', 'Edit template'],
  preview: ['预览', '預覽', 'Preview'],
  account: ['账号', '帳號', 'Account'],
  allAccounts: ['全部账号', '全部帳號', 'All accounts'],
  chooseAccount: ['选择账号', '選擇帳號', 'Choose account'],
  search: ['搜索模板', '搜尋範本', 'Search templates'],
  name: ['模板名称', '範本名稱', 'Template name'],
  nameHint: ['小写字母、数字和下划线 · 最多 60 个字符', '小寫字母、數字和底線 · 最多 60 個字元', 'Lowercase letters, numbers and underscores · max 60'],
  code: ['模板 ID', '範本 ID', 'Template ID'],
  language: ['语言', '語言', 'Language'],
  'language.zh_CN': ['中文 · 简体', '中文 · 簡體', 'Chinese · Simplified'],
  'language.zh_HK': ['中文 · 香港', '中文 · 香港', 'Chinese · Hong Kong'],
  'language.zh_TW': ['中文 · 台湾', '中文 · 台灣', 'Chinese · Taiwan'],
  'language.en': ['英语', '英語', 'English'],
  'language.en_GB': ['英语 · 英国', '英語 · 英國', 'English · UK'],
  'language.en_US': ['英语 · 美国', '英語 · 美國', 'English · US'],
  category: ['类别：服务通知', '類別：服務通知', 'Category: Utility'],
  body: ['消息内容', '訊息內容', 'Message'],
  header: ['页眉', '頁首', 'Header'],
  footer: ['页脚', '頁尾', 'Footer'],
  link: ['链接按钮', '連結按鈕', 'Link button'],
  phone: ['电话按钮', '電話按鈕', 'Phone button'],
  buttonText: ['按钮文字', '按鈕文字', 'Button text'],
  phoneNumber: ['电话号码', '電話號碼', 'Phone number'],
  optional: ['可选内容', '選填內容', 'Optional content'],
  variable: ['插入变量', '插入變數', 'Insert variable'],
  variableHint: ['输入 $(名称) 或选择全局变量，名称不能只有数字。', '輸入 $(名稱) 或選擇全域變數，名稱不能只有數字。', 'Type $(name) or choose a global variable. Names cannot be numbers only.'],
  variablesFailed: ['无法加载变量，请重试后再提交', '無法載入變數，請重試後再提交', 'Could not load variables. Retry before submitting'],
  variableLimit: ['消息中最多使用 10 个变量', '訊息中最多使用 10 個變數', 'Use up to 10 variables in the message'],
  bold: ['粗体', '粗體', 'Bold'],
  italic: ['斜体', '斜體', 'Italic'],
  strike: ['删除线', '刪除線', 'Strikethrough'],
  formatHint: ['使用 *粗体*、_斜体_ 或 ~删除线~', '使用 *粗體*、_斜體_ 或 ~刪除線~', 'Use *bold*, _italic_ or ~strikethrough~'],
  submit: ['提交审核', '提交審核', 'Submit for review'],
  save: ['保存并提交', '儲存並提交', 'Save & submit'],
  submitted: ['模板已提交审核', '範本已提交審核', 'Template submitted for review'],
  synced: ['状态已更新', '狀態已更新', 'Status updated'],
  sync: ['同步状态', '同步狀態', 'Sync status'],
  total: ['{count} 个模板', '{count} 個範本', '{count} templates'],
  empty: ['暂无模板', '暫無範本', 'No templates yet'],
  emptyHint: ['新建模板并提交审核。', '新增範本並提交審核。', 'Create a template and submit it for review.'],
  noAccount: ['暂无 WhatsApp Business 账号', '暫無 WhatsApp Business 帳號', 'No WhatsApp Business accounts'],
  noAccountHint: ['请先在电脑端连接 WhatsApp Business 账号。', '請先在電腦版連接 WhatsApp Business 帳號。', 'Connect a WhatsApp Business account on desktop first.'],
  deleted: ['模板已删除', '範本已刪除', 'Template deleted'],
  deleteTitle: ['删除模板？', '刪除範本？', 'Delete template?'],
  deleteHint: ['删除“{name}”？此操作无法撤销。', '刪除「{name}」？此操作無法復原。', 'Delete {name}? This cannot be undone.'],
  readonly: ['受状态或内容限制，该模板仅供查看。', '受狀態或內容限制，此範本僅供查看。', 'This template is read-only due to its status or content.'],
  accountsFailed: ['无法加载账号', '無法載入帳號', 'Could not load accounts'],
  dataInvalid: ['模板数据无效，请重试', '範本資料無效，請重試', 'Invalid template data. Try again'],
  accountRequired: ['请选择可用账号', '請選擇可用帳號', 'Choose an available account'],
  nameInvalid: ['名称：1–60 个小写字母、数字或下划线', '名稱：1–60 個小寫字母、數字或底線', 'Name: 1–60 lowercase letters, numbers or underscores'],
  languageRequired: ['请选择支持的语言', '請選擇支援的語言', 'Choose a supported language'],
  bodyInvalid: ['请填写消息内容 · 最多 1024 个字符', '請填寫訊息內容 · 最多 1024 個字元', 'Message is required · max 1024 characters'],
  shortTextInvalid: ['页眉和页脚：最多 60 个字符', '頁首和頁尾：最多 60 個字元', 'Header and footer: max 60 characters'],
  variableInvalid: ['变量名称不能是纯数字或系统保留名称', '變數名稱不能是純數字或系統保留名稱', 'Use named variables, without reserved field names'],
  linkInvalid: ['请填写按钮文字和有效的 http/https 链接', '請填寫按鈕文字和有效的 http/https 連結', 'Enter button text and a valid http/https URL'],
  phoneButtonTextRequired: ['请填写电话按钮文字', '請填寫電話按鈕文字', 'Enter the phone button text'],
  phoneInvalid: [
    '请检查电话号码与所选国家或地区代码是否一致，座机如有区号，请一并填写。',
    '請檢查電話號碼與所選國家或地區代碼是否一致，市話如有區碼，請一併填寫。',
    'Check that the phone number matches the selected country or region code. Include the area code for landlines where required.',
  ],
  phoneRejected: [
    'WhatsApp 拒绝了电话按钮的号码，请检查国家或地区代码并填写有效的完整号码。',
    'WhatsApp 拒絕了電話按鈕的號碼，請檢查國家或地區代碼並填寫有效的完整號碼。',
    'WhatsApp rejected the call button number. Check the country or region code and enter a valid full number.',
  ],
  reason: ['审核详情', '審核詳情', 'Review details'],
  'status.all': ['全部状态', '全部狀態', 'All statuses'],
  'status.pass': ['已通过', '已通過', 'Approved'],
  'status.auditing': ['审核中', '審核中', 'In review'],
  'status.unaudit': ['未审核', '未審核', 'Not reviewed'],
  'status.fail': ['未通过', '未通過', 'Rejected'],
  'status.sendFail': ['提交失败', '提交失敗', 'Submit failed'],
  'status.disabled': ['已停用', '已停用', 'Disabled'],
  'status.paused': ['已暂停', '已暫停', 'Paused'],
} satisfies TextTable

export const templateText = textsOf('mobile.waTemplates.', texts)

/** The text for a status or language. If the app doesn't know it, the server's code is shown. */
export const nameOf = (kind: 'status' | 'language', value = ''): string => {
  const key = `${kind}.${value}`
  return Object.hasOwn(texts, key) ? templateText(key as keyof typeof texts) : value || '—'
}

/** For a wrong phone number, WhatsApp returns a technical message. Replace it by a text for users. */
export const phoneRejectedText = (message: string): string =>
  /\bphone_number\b.*not a valid phone number/is.test(message) ? templateText('phoneRejected') : message
