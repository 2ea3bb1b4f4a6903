import { textsOf } from '@/i18n/translate'

export const loginText = textsOf('mobile.', {
  // Signing in.
  login: ['登录', '登入', 'Log in'],
  accountLogin: ['密码登录', '密碼登入', 'Password'],
  loginPhone: ['手机登录', '手機登入', 'Phone login'],
  loginEnterPassword: ['请输入密码', '請輸入密碼', 'Password'],
  loginEnterPhone: ['请输入手机号', '請輸入手機號碼', 'Phone number'],
  loginEnterCode: ['请输入验证码', '請輸入驗證碼', 'Code'],
  remember: ['记住账号', '記住帳號', 'Remember me'],
  loginForgot: ['忘记密码？', '忘記密碼？', 'Forgot password?'],

  // Verification codes.
  captcha: ['验证码', '驗證碼', 'Code'],
  refreshCaptcha: ['换一张验证码', '換一張驗證碼', 'New code'],

  // Consent to the terms and the privacy policy.
  consent: ['登录即表示同意用户协议与隐私政策', '登入即表示同意使用者協議與隱私政策', 'By signing in, you accept the terms and privacy policy'],
  loginAgreement: ['我已阅读并同意', '我已閱讀並同意', 'I have read and agree to the'],
  loginAgreementRequired: ['请先阅读并同意用户协议与隐私政策', '請先閱讀並同意使用者協議與隱私政策', 'Accept the terms and privacy policy first'],

  // Resetting the password.
  accessReset: ['重置登录密码', '重設登入密碼', 'Reset password'],
  accessResetPhone: ['手机号', '手機號碼', 'Phone'],
  accessResetEmail: ['邮箱', '電郵', 'Email'],
  accessBoundPhone: ['已绑定手机号', '已綁定手機號碼', 'Registered phone'],
  accessBoundEmail: ['已绑定邮箱', '已綁定電郵', 'Registered email'],
  accessSmsCode: ['短信验证码', '簡訊驗證碼', 'SMS code'],
  accessEmailCode: ['邮箱验证码', '電郵驗證碼', 'Email code'],
  accessCodePlaceholder: ['6 位验证码', '6 位驗證碼', '6-digit code'],
  accessNewPassword: ['新密码', '新密碼', 'New password'],
  accessConfirmPassword: ['确认新密码', '確認新密碼', 'Confirm password'],
  accessPasswordHint: ['8–64 位，包含字母和数字', '8–64 位，包含字母和數字', '8–64 characters, with letters and numbers'],
  accessConfirmReset: ['确认修改', '確認修改', 'Reset password'],
  accessPasswordMismatch: ['两次密码不一致', '兩次密碼不一致', 'Passwords do not match'],
  accessPasswordInvalid: ['密码须为8–64位，包含字母和数字', '密碼須為8–64位，包含字母和數字', 'Use 8–64 characters, with letters and numbers'],
  accessEmailInvalid: ['请输入有效邮箱', '請輸入有效電郵', 'Enter a valid email'],
  accessResetDone: ['密码已修改，请重新登录', '密碼已修改，請重新登入', 'Password reset. Log in again.'],

  // Registering.
  accessRegister: ['注册账号', '註冊帳號', 'Create account'],
  accessRegisterAgreement: ['我同意用户协议与隐私政策', '我同意使用者協議與隱私政策', 'I agree to the terms and privacy policy'],
  accessRegisterSubmit: ['注册', '註冊', 'Register'],
  accessRegistered: ['注册成功，请登录', '註冊成功，請登入', 'Account created. Log in to continue.'],
  registrationEmail: ['邮箱注册', '電郵註冊', 'Email'],
  registrationEmailPlaceholder: ['请输入邮箱', '請輸入電郵', 'Email'],
  registrationPhone: ['手机注册', '手機註冊', 'Phone'],
  registrationConfirm: ['再次输入密码', '再次輸入密碼', 'Confirm password'],
  registrationHaveAccount: ['已有账号？', '已有帳號？', 'Have an account?'],
  registrationLogin: ['立即登录', '立即登入', 'Log in'],
  registrationAgreement: ['我已阅读并同意', '我已閱讀並同意', 'I agree to'],
  registrationPhoneInvalid: ['请输入有效手机号和区号', '請輸入有效手機號碼與區號', 'Enter a valid phone and country code'],
  registrationCodeExpired: ['验证码已过期，请重新获取', '驗證碼已過期，請重新取得', 'Code expired. Get a new code.'],
  registrationUnconfirmed: ['注册结果未确认，请尝试登录或重新获取验证码', '註冊結果未確認，請嘗試登入或重新取得驗證碼', 'Registration unconfirmed. Try signing in or get a new code.'],
})
