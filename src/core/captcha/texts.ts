import { textsOf } from '@/i18n/translate'

export const captchaText = textsOf('mobile.', {
  captchaUnavailable: [
    '短信登录暂不可用，请使用账号密码',
    '簡訊登入暫不可用，請使用帳號密碼',
    'SMS login is unavailable. Use your account and password.',
  ],
  captchaFailed: ['验证未完成，请重试', '驗證未完成，請重試', 'Verification did not complete. Try again.'],
  captchaInstruction: ['请完成安全验证', '請完成安全驗證', 'Complete the security check'],
  accountVerificationUnavailable: [
    '账号安全验证暂不可用，请稍后重试',
    '帳號安全驗證暫不可用，請稍後再試',
    'Account verification is unavailable. Try again later.',
  ],
})
