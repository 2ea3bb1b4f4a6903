import { type Account, tenant } from './accounts.ts'

const maskPhone = (phone: string) => phone.replace(/^(\d{3})\d+(\d{2})$/, '$1****$2')

/** The signed-in user's own profile, as the server sends it. */
export const profileOf = ({ id, name, email, phone, regionCode, type, avatar }: Account) => ({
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
