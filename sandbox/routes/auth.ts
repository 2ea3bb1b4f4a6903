import { checkCaptcha, countRefusal, forgetRefusals } from '../captchaPictures.ts'
import { type Call, refuse, type Route } from '../router.ts'
import { filled, matching, optional, text } from '../shapes.ts'
import { type Account, password as firstPassword } from '../story/accounts.ts'
import { accountOf, emailShape, phoneShape, spendCode, type Target } from '../verificationCodes.ts'
import { issueToken } from '../worlds.ts'

const week = 7 * 24 * 3600

/** Returns the response to a successful sign-in. */
function openSession(call: Call, account: Account) {
  forgetRefusals(call)
  const { id, name, type } = account
  return {
    token: issueToken(call.world, account),
    expiresAt: Math.floor(Date.now() / 1000) + week,
    manager: { ID: id, name, type },
  }
}

function signIn(call: Call) {
  const body = call.body as { phone: string; password: string; captcha?: string; captchaId?: string }
  checkCaptcha(call, body)
  const name = body.phone.trim().toLowerCase()
  const account = call.world.accounts.find(({ email, phone }) => [email, phone].includes(name))
  if (body.password !== (account?.password ?? firstPassword) || !account) {
    countRefusal(call)
    throw refuse(call, 200, ['账号或密码错误', '帳號或密碼錯誤', 'Incorrect account or password.'], 7)
  }
  return openSession(call, account)
}

type CodeProof = Target & { code: string; codeId: string; password: string }

/** Checks the verification code in the request. Returns the account to which the code was sent. */
function provenAccount(call: Call, purpose: 'login' | 'reset_pwd'): Account {
  const body = call.body as CodeProof
  spendCode(call, body, body, purpose)
  const account = accountOf(call, body)
  if (!account) throw refuse(call, 200, ['该账号未注册', '此帳號未註冊', 'There is no such account.'], 7)
  return account
}

function register(call: Call) {
  const body = call.body as CodeProof
  spendCode(call, body, body, 'register')
  const { accounts } = call.world
  const { email, phone, regionCode } = { email: '', phone: '', regionCode: '', ...body }
  const account: Account = {
    id: Math.max(...accounts.map(({ id }) => id)) + 1,
    name: email.split('@')[0] || phone,
    email: email.trim().toLowerCase(),
    phone,
    regionCode: regionCode && `+${regionCode.replace('+', '')}`,
    type: 'master',
    permissionMode: 'legacy',
    menuKeys: [],
    dataScope: 'platform',
    about: 'registered here',
    password: body.password,
  }
  accounts.push(account)
  return openSession(call, account)
}

function resetPassword(call: Call) {
  provenAccount(call, 'reset_pwd').password = (call.body as CodeProof).password
}

const code = { code: filled, codeId: filled }
const newPassword = { password: matching(/^(?=.*[a-z])(?=.*\d).{8,64}$/i) }

const open = (path: string, body: Route['body'], answer: Route['answer']): Route => ({
  method: 'POST',
  path: `/api/user/${path}`,
  anyone: true,
  body,
  answer,
})

export const authRoutes: readonly Route[] = [
  open(
    'login',
    {
      phone: filled,
      password: filled,
      regionCode: optional(text),
      captcha: optional(filled),
      captchaId: optional(filled),
    },
    signIn,
  ),
  open('loginWithSms', { ...phoneShape, ...code }, (call) => openSession(call, provenAccount(call, 'login'))),
  open('signinWithEmail', { ...emailShape, ...newPassword, ...code }, register),
  open('signinWithSms', { ...phoneShape, ...newPassword, ...code }, register),
  open('forgetWithEmail', { ...emailShape, ...newPassword, ...code }, resetPassword),
  open('forgetWithSms', { ...phoneShape, ...newPassword, ...code }, resetPassword),
]
