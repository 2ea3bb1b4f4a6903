import { registerErrorTexts } from '@/i18n/errors'
import { registerTexts, textsOf } from '@/i18n/translate'

/** The kinds of accounts, and the texts for signing out. */
export const accountText = textsOf('mobile.', {
  accountOwner: ['企业所有者', '企業擁有者', 'Owner'],
  accountManager: ['管理员', '管理員', 'Admin'],
  accountMember: ['成员', '成員', 'Member'],

  logout: ['退出登录', '登出', 'Log out'],
  signOutConfirm: ['确定退出当前账号？', '確定登出目前帳號？', 'Log out of this account?'],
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
