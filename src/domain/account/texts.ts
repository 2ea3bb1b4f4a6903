import { registerErrorTexts } from '@/i18n/errors'
import { registerTexts, textsOf } from '@/i18n/translate'

/** The texts about the user's account, and about the workspace's usage and quotas. */
export const accountText = textsOf('mobile.', {
  accountOwner: ['企业所有者', '企業擁有者', 'Owner'],
  accountManager: ['管理员', '管理員', 'Admin'],
  accountMember: ['成员', '成員', 'Member'],

  logout: ['退出登录', '登出', 'Log out'],
  signOutConfirm: ['确定退出当前账号？', '確定登出目前帳號？', 'Log out of this account?'],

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
  accountSignature: ['让智能服务，融入每一天', '讓智慧服務，融入每一天', 'Smarter service, every day'],
})

// These texts have the same keys as in the web console: messages from the server may contain such a key.
registerTexts(
  {
    'menu.remaining_days': ['剩{0}天', '剩 {0} 天', '{0} days left'],
    'menu.expiry_date': ['{0} 到期', '{0} 到期', 'Expires {0}'],
  },
  '',
)

registerErrorTexts('operations', {
  quota_load_failed: ['无法加载额度概览，请重试', '無法載入額度概覽，請重試', 'Could not load your quota. Try again.'],
})
