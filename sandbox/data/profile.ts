import { type Account, tenant } from './accounts.ts'

const maskPhone = (phone: string) => phone.replace(/^(\d{3})\d+(\d{2})$/, '$1****$2')

/** What the server tells members about themselves. */
export const profileOf = ({ id, name, email, phone, regionCode, type, avatar = '' }: Account) => ({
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
