import { textsOf, type TextTable } from '@/i18n/translate'

const supportTexts = {
  supportTitle: ['帮助中心', '說明中心', 'Help center'],
  supportIntro: ['使用文档', '說明文件', 'Documentation'],
  supportDirectory: ['浏览主题', '瀏覽主題', 'Browse topics'],
  supportContents: ['目录', '目錄', 'Contents'],
  supportSearch: ['搜索帮助', '搜尋說明', 'Search help'],
  supportResultCount: ['结果：{count}', '結果：{count}', 'Results: {count}'],
  supportArticleCount: ['文章：{count}', '文章：{count}', 'Articles: {count}'],
  supportVersionCount: ['版本：{count}', '版本：{count}', 'Versions: {count}'],
  supportPreviousPage: ['上一页', '上一頁', 'Previous'],
  supportNextPage: ['下一页', '下一頁', 'Next'],
  supportBodyMissing: ['暂无内容', '暫無內容', 'No content'],
  supportImage: ['查看图片', '查看圖片', 'View image'],
  releaseTitle: ['更新记录', '更新紀錄', 'Release history'],
  releaseDirectory: ['版本', '版本', 'Versions'],
  releaseSearch: ['搜索更新', '搜尋更新', 'Search releases'],
  releaseLatest: ['最新', '最新', 'Latest'],
  releaseOpen: ['查看更新', '查看更新', 'View update'],
  helpShareUnsupported: ['此设备不支持系统分享', '此裝置不支援系統分享', 'System sharing is unavailable on this device'],
  helpShareFailed: ['暂时无法分享，请稍后再试', '暫時無法分享，請稍後再試', 'Sharing is unavailable. Please try again later'],
} satisfies TextTable

const helpTexts = {
  'eyebrow': ['产品帮助与最佳实践', '產品說明與最佳實務', 'Product help and best practices'],
  'welcome': ['你好，需要什么帮助？', '你好，需要什麼協助？', 'Hello, how can we help?'],
  'search': ['搜索帮助，如：连接企业微信、创建 AI 机器人', '搜尋說明，如：連接企業微信、建立 AI 機器人', 'Search documentation'],
  'popular': ['热门：', '熱門：', 'Popular:'],
  'topics.quickstart': ['快速开始', '快速開始', 'Getting started'],
  'topics.channels': ['连接渠道', '連接渠道', 'Connect channels'],
  'topics.agent': ['创建 AI 机器人', '建立 AI 機器人', 'Create an AI Bot'],
  'topics.handoff': ['转人工', '轉人工', 'Human handoff'],
  'recommendations.quickstart.label': ['新手必读', '新手必讀', 'For new users'],
  'recommendations.quickstart.title': ['3 分钟上线', '3 分鐘上線', 'Go live in 3 minutes'],
  'recommendations.quickstart.description': ['准备好机器人、知识库和渠道，并完成第一次测试会话。', '準備好機器人、知識庫和渠道，並完成第一次測試會話。', 'Prepare your bot, knowledge base, channel and first test conversation.'],
  'recommendations.quickstart.action': ['快速开始', '快速開始', 'Getting started'],
  'recommendations.channels.label': ['连接渠道', '連接渠道', 'Connect channels'],
  'recommendations.channels.title': ['在客户常用的平台服务客户', '在客戶常用的平台服務客戶', 'Meet customers on their platforms'],
  'recommendations.channels.description': ['连接网站、微信、WhatsApp、LINE、邮件、短信和 API。', '連接網站、微信、WhatsApp、LINE、電郵、簡訊和 API。', 'Connect websites, WeChat, WhatsApp, LINE, email, SMS and APIs.'],
  'recommendations.channels.action': ['渠道指南', '渠道指南', 'Channel guide'],
  'allDocuments': ['全部帮助主题', '全部說明主題', 'All help topics'],
  'moduleCount': ['{count} 个模块', '{count} 個模組', '{count} modules'],
  'results': ['搜索结果', '搜尋結果', 'Search results'],
  'toc': ['本页内容', '本頁內容', 'On this page'],
  'share': ['分享', '分享', 'Share'],
  'categoryDescriptions.login': ['注册、登录，以及找回或重设密码。', '註冊、登入，以及找回或重設密碼。', 'Register, sign in, and recover or reset your password.'],
  'categoryDescriptions.quickstart': ['设置账号并检查账号安全。', '設定帳號並檢查帳號安全。', 'Set up your account and check its security.'],
  'categoryDescriptions.home': ['了解服务报表和平台助手。', '瞭解服務報表和平台助手。', 'Explore service reports and the platform assistant.'],
  'categoryDescriptions.channels': ['连接网站、社交平台、邮件和其他渠道。', '連接網站、社群平台、電郵和其他渠道。', 'Connect websites, social platforms, email and other channels.'],
  'categoryDescriptions.agent': ['配置机器人、知识库和技能。', '設定機器人、知識庫和技能。', 'Configure bots, knowledge and skills.'],
  'categoryDescriptions.conversation': ['管理会话和转人工。', '管理會話和轉人工。', 'Manage conversations and human handoffs.'],
  'categoryDescriptions.customers': ['管理客户资料和客户关系。', '管理客戶資料和客戶關係。', 'Manage customer profiles and relationships.'],
  'categoryDescriptions.marketing': ['创建和管理营销活动。', '建立和管理營銷活動。', 'Create and manage marketing campaigns.'],
  'categoryDescriptions.apps': ['了解应用和集成。', '瞭解應用程式和整合。', 'Explore applications and integrations.'],
  'categoryDescriptions.billing': ['管理订阅和续费。', '管理訂閱和續費。', 'Manage your subscription and renewal.'],
  'categoryDescriptions.settings': ['管理企业设置和个人偏好。', '管理企業設定和個人偏好。', 'Configure your workspace and preferences.'],
  'categoryDescriptions.faq': ['查找常见问题的答案和操作检查表。', '尋找常見問題的答案和操作檢查表。', 'Find answers and operational checklists.'],
  'categoryDescriptions.custom': ['查看此分类下的帮助文档和指南。', '查看此分類下的說明文件和指南。', 'Explore help documents and guides in this category.'],
} satisfies TextTable

export const supportText = textsOf('mobile.', supportTexts)
export const helpCenterText = textsOf('mobile.helpCenter.', helpTexts)

/** The description of a help category. Categories for which the app has no text get a general one. */
export function categoryDescription(id: string): string {
  const key = `categoryDescriptions.${id}`
  return helpCenterText(Object.hasOwn(helpTexts, key) ? (key as keyof typeof helpTexts) : 'categoryDescriptions.custom')
}
