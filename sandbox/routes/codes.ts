import { type Call, refuse, type Route } from '../router.ts'
import { filled, oneOf, optional } from '../shapes.ts'
import { regionCodes } from '../story/regions.ts'
import { accountOf, emailShape, phoneShape, sendCode, type Target, targetName } from '../verificationCodes.ts'

type CodeRequest = Target & { type: string; captchaTicket?: string }

/** Codes for signing in, registering and resetting a password need a captcha ticket. All other codes need a session. */
function answerCodeRequest(call: Call) {
  const { type, captchaTicket = '', ...target } = call.body as CodeRequest
  const name = targetName(target)
  if (['login', 'register', 'reset_pwd'].includes(type)) {
    const ticket = call.world.tickets.get(captchaTicket)
    call.world.tickets.delete(captchaTicket)
    if (ticket?.target !== name || ticket.type !== type)
      throw refuse(call, 200, ['安全验证已失效', '安全驗證已失效', 'The security check has expired.'], 7)
    checkAccount(call, target, type)
  } else if (!call.account) throw refuse(call, 401, ['未登录', '未登入', 'unauthorized'])
  return { codeId: sendCode(call, name, type) }
}

function checkAccount(call: Call, target: Target, type: string) {
  const known = accountOf(call, target) !== undefined
  if (type === 'register' && known)
    throw refuse(call, 200, ['该账号已注册', '此帳號已註冊', 'This account already exists.'], 7)
  if (type !== 'register' && !known)
    throw refuse(call, 200, ['该账号未注册', '此帳號未註冊', 'There is no such account.'], 7)
}

const purpose = {
  type: oneOf('login', 'register', 'reset_pwd', 'update_phone', 'update_email', 'reset_pwd2'),
  captchaTicket: optional(filled),
}

export const codeRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: '/api/sms/send',
    anyone: true,
    body: { ...purpose, ...phoneShape },
    answer: answerCodeRequest,
  },
  {
    method: 'POST',
    path: '/api/email/send',
    anyone: true,
    body: { ...purpose, ...emailShape },
    answer: answerCodeRequest,
  },
  { method: 'GET', path: '/api/sms/regionCode', anyone: true, answer: () => ({ code: regionCodes }) },
]
