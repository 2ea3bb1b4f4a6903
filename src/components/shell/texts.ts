import { textsOf } from '@/i18n/translate'

export const shellText = textsOf('mobile.', {
  commonFunctions: ['常用功能', '常用功能', 'Quick access'],
  miniMenu: ['小程序菜单', '小程式選單', 'App menu'],
  appearanceLanguage: ['外观与语言', '外觀與語言', 'Theme & language'],
  returnHome: ['返回首页', '返回首頁', 'Home'],
  helpFeedback: ['帮助与反馈', '說明與意見回饋', 'Help & feedback'],
  pullRefresh: ['下拉刷新', '下拉重新整理', 'Pull to refresh'],
  releaseRefresh: ['释放刷新', '放開以重新整理', 'Release to refresh'],
  backToTop: ['回到顶部', '回到頂部', 'Back to top'],
  tabUnread: ['{count} 条未读', '{count} 則未讀', '{count} unread'],
})
