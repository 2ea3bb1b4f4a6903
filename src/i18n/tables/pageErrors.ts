import type { TextTable } from '../translate'

/** Texts for a page that can't be opened. The app doesn't show them yet, but a general error. */
export const pageErrors = {
  not_found_title: ['找不到页面', '找不到頁面', 'Page not found'],
  not_found_description: ['页面可能已移除，或地址有误。', '頁面可能已移除，或網址有誤。', 'This page was removed or the address is incorrect.'],
  server_title: ['页面暂时无法打开', '頁面暫時無法開啟', 'Could not open this page'],
  server_description: ['请重试，或返回首页继续操作。', '請重試，或返回首頁繼續操作。', 'Try again or return home.'],
  retry: ['重试', '重試', 'Try again'],
  home: ['返回首页', '返回首頁', 'Go home'],
} satisfies TextTable
