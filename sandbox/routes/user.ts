import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { digits, filled, listOf, matching, optional, text, whole } from '../shapes.ts'
import { type Account, password as firstPassword, tenant } from '../story/accounts.ts'
import { type Company, createCompany, industries } from '../story/company.ts'
import { createStaff } from '../story/members.ts'
import { accountOf, emailShape, phoneShape, spendCode, type Target } from '../verificationCodes.ts'

const profile = '/api/user/profile'
const code = { code: filled, codeId: filled }
type Proof = { code: string; codeId: string }

const maskPhone = (phone: string) => phone.replace(/^(\d{3})\d+(\d{2})$/, '$1****$2')

/** The signed-in user's own profile, as the server sends it. */
const profileOf = ({ id, name, email, phone, regionCode, type, avatar }: Account) => ({
  manager: {
    ID: id,
    tenantId: tenant.id,
    name,
    email,
    phone,
    regionCode,
    avatar,
    type,
    passwordVerifyChannel: phone ? 'phone' : 'email',
    passwordVerifyTargetMasked: phone ? maskPhone(phone) : email.replace(/^(.).*(?=@)/, '$1***'),
  },
  tenantName: tenant.name,
})

/** Changes the account, and its entry in the list of the staff. */
function changeAccount({ world, account }: Call, change: Partial<Account>) {
  Object.assign(account, change)
  const { name, email } = account
  const member = world.data(createStaff).members.find(({ id }) => id === account.id)
  if (member) Object.assign(member, { name, email })
}

function changeTarget(call: Call, target: Target, type: string) {
  const owner = accountOf(call, target)
  if (owner && owner !== call.account)
    throw refuse(call, 200, ['该账号已被使用', '此帳號已被使用', 'Another account uses this already.'], 7)
  spendCode(call, call.body as Proof, target, type)
  changeAccount(call, target)
}

interface PasswordChange extends Proof {
  oldPassword: string
  newPassword: string
  confirmPassword: string
}

function changePassword(call: Call) {
  const { account } = call
  const { oldPassword, newPassword, confirmPassword, ...proof } = call.body as PasswordChange
  if (oldPassword !== (account.password ?? firstPassword))
    throw refuse(call, 200, ['当前密码错误', '目前密碼錯誤', 'The current password is incorrect.'], 7)
  if (newPassword !== confirmPassword) throw new Refusal(400, 'the passwords differ')
  const { email, phone, regionCode } = account
  const byEmail = profileOf(account).manager.passwordVerifyChannel === 'email'
  spendCode(call, proof, byEmail ? { email } : { phone, regionCode }, 'reset_pwd2')
  account.password = newPassword
}

/**
 * Doesn't store the photo: the returned address is on a server that doesn't exist. A test that shows the photo has to
 * answer the request for it.
 */
function storePhoto({ body }: Call) {
  const file = body instanceof FormData ? body.get('file') : undefined
  if (!(file instanceof File) || !file.size) throw new Refusal(400, 'the form should hold a file')
  return { url: `https://files.kestwyn.example/${Date.now()}-${file.name}` }
}

export const userRoutes: readonly Route[] = [
  { method: 'GET', path: profile, answer: ({ account }) => profileOf(account) },
  {
    method: 'GET',
    path: '/api/user/info',
    query: { ID: digits },
    answer: ({ account }) => ({ manager: { ID: account.id, tenantId: tenant.id } }),
  },
  {
    method: 'PUT',
    path: `${profile}/basic`,
    body: { name: optional(filled), avatar: optional(matching(/^https:\/\//)) },
    answer: (call) => changeAccount(call, call.body as Partial<Account>),
  },
  {
    method: 'PUT',
    path: `${profile}/email`,
    body: { ...emailShape, ...code },
    answer: (call) => changeTarget(call, { email: (call.body as Account).email }, 'update_email'),
  },
  {
    method: 'PUT',
    path: `${profile}/phone`,
    body: { ...phoneShape, ...code },
    answer: (call) => {
      const { phone, regionCode } = call.body as Account
      changeTarget(call, { phone, regionCode }, 'update_phone')
    },
  },
  { method: 'POST', path: `${profile}/avatar`, answer: storePhoto },
  {
    method: 'POST',
    path: '/api/user/changePassword',
    body: {
      ...code,
      oldPassword: filled,
      newPassword: matching(/^(?=.*[a-z])(?=.*\d).{8,64}$/i),
      confirmPassword: filled,
    },
    answer: changePassword,
  },
  {
    method: 'GET',
    path: '/api/user/tenantCorporateInfo',
    answer: ({ world }) => ({ corporateInfo: world.data(createCompany), industry_dict: industries }),
  },
  {
    method: 'POST',
    path: '/api/user/tenantCorporateInfo',
    body: {
      company_name: filled,
      contact_name: filled,
      phone_code: text,
      phone_number: matching(/^\d*$/),
      industry: whole,
      channels: listOf(whole),
      service_desc: text,
      support_desc: text,
      channel_other_text: text,
    },
    answer: ({ world, body }) => void Object.assign(world.data(createCompany), body as Company),
  },
]
