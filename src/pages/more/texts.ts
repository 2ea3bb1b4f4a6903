import { textsOf } from '@/i18n/translate'

export const moreText = textsOf('mobile.', {
  // Usage.
  accountUsage: ['资源用量', '資源用量', 'Usage'],
  accountUsageLegend: ['已用 / 额度', '已用 / 額度', 'Used / quota'],
  accountWechat: ['微信生态坐席', '微信生態坐席', 'WeChat seats'],
  accountAccounts: ['账号数', '帳號數', 'Accounts'],
  accountXiaohongshu: ['小红书坐席数', '小紅書坐席數', 'Xiaohongshu seats'],
  accountDouyin: ['抖音坐席数', '抖音坐席數', 'Douyin seats'],
  accountMainland: ['大陆版', '大陸版', 'Mainland'],
  accountInternational: ['国际版', '國際版', 'International'],
  accountSeats: ['席', '席', 'seats'],
  accountUsersUnit: ['个', '個', 'accounts'],
  accountOverQuota: ['超出额度', '超出額度', 'Quota exceeded'],
  accountResourceBuy: ['购买', '購買', 'Buy'],

  // Links to other pages, and the hints below them.
  accountBills: ['账单', '帳單', 'Billing'],
  accountPoints: ['积分', '積分', 'Points'],
  accountRolesHint: ['数据与权限', '資料與權限', 'Data & access'],
  accountUsersHint: ['企业用户', '企業使用者', 'Workspace users'],
  accountTeamsHint: ['团队与成员', '團隊與成員', 'Teams & members'],
  accountTags: ['标签', '標籤', 'Tags'],
  accountTagsHint: ['标签与分组', '標籤與分組', 'Tags and groups'],
  accountSettingsHint: ['外观与提醒', '外觀與提醒', 'Theme & alerts'],
  accountVersion: ['关于', '關於', 'About'],
  accountProfileHint: ['资料与登录', '資料與登入', 'Profile & login'],
  accountWhatsappTemplates: [
    'WhatsApp Business 模板',
    'WhatsApp Business 範本',
    'WhatsApp Business templates',
  ],
  accountWhatsappTemplatesHint: [
    '管理与新增消息模板',
    '管理與新增訊息範本',
    'Manage and create message templates',
  ],

  accountSignature: ['让智能服务，融入每一天', '讓智慧服務，融入每一天', 'Smarter service, every day'],
})
