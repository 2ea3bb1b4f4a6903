import { textsOf } from '@/i18n/translate'

export const formText = textsOf('mobile.', {
  /** Screen readers read this instead of the star beside a required field. */
  fieldRequired: ['必填', '必填', 'Required'],
  regionCode: ['区号', '區號', 'Country code'],
  sendCode: ['获取验证码', '取得驗證碼', 'Get code'],
  textTooLong: ['最多 {limit} 个字符，请删减', '最多 {limit} 個字元，請刪減', 'Shorten it to {limit} characters'],
  textCut: ['最多 {limit} 个字符，其余已舍去', '最多 {limit} 個字元，其餘已捨去', 'Cut to {limit} characters'],
  resourceNoChoices: ['没有可选择的项目', '沒有可選擇的項目', 'No options available'],
})

/** The labels of the button that shows or hides a secret. */
export const secretText = textsOf('mobile.', {
  secretShow: ['显示', '顯示', 'Show'],
  secretHide: ['隐藏', '隱藏', 'Hide'],
  loginShowPassword: ['显示密码', '顯示密碼', 'Show password'],
  loginHidePassword: ['隐藏密码', '隱藏密碼', 'Hide password'],
  loginShowAccount: ['显示账号', '顯示帳號', 'Show account'],
  loginHideAccount: ['隐藏账号', '隱藏帳號', 'Hide account'],
})
