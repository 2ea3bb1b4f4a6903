import { actionTexts } from './tables/actions'
import { navigationTexts } from './tables/navigation'
import { noticeTexts } from './tables/notices'
import { settingsTexts } from './tables/settings'
import { signInTexts } from './tables/signIn'
import { registerTexts } from './translate'

// What the page frame, the pages before sign-in and failed requests show: it loads with the first screen.
for (const table of [actionTexts, navigationTexts, noticeTexts, settingsTexts, signInTexts])
  registerTexts(table)
// The login page borrows it from the web console.
registerTexts({ 'signin.enter_account': ['请输入您的账号', '請輸入你的帳號', 'Enter account'] }, '')
