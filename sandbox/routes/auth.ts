import { type Account, findAccount, password, tenant } from '../data/accounts.ts'
import { type Call, refuse, type Route } from '../router.ts'
import { filled, optional, text } from '../shapes.ts'
import { issueToken } from '../worlds.ts'

const week = 7 * 24 * 3600

const wrongPassword: [string, string, string] = [
  '账号或密码错误',
  '帳號或密碼錯誤',
  'Incorrect account or password.',
]

/** What a successful sign-in answers. */
function openSession({ world }: Call, account: Account) {
  const { id, name, email, phone, type } = account
  return {
    token: issueToken(world, account),
    expiresAt: Math.floor(Date.now() / 1000) + week,
    manager: { ID: id, name, email, phone, type, tenantId: tenant.id, tenantName: tenant.name },
  }
}

export const authRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: '/api/user/login',
    anyone: true,
    body: {
      phone: filled,
      password: filled,
      regionCode: optional(text),
      captcha: optional(text),
      captchaId: optional(text),
    },
    answer: (call) => {
      const body = call.body as { phone: string; password: string }
      const account = findAccount(body.phone)
      if (!account || body.password !== password) throw refuse(call, 200, wrongPassword, 7)
      return openSession(call, account)
    },
  },
]
