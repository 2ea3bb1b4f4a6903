import '@/domain/account/texts'
import { translate } from '@/i18n/translate'

/** The keys of the names of all kinds of accounts. */
export const accountKinds: Readonly<Record<string, string>> = {
  master: 'mobile.accountOwner',
  manager: 'mobile.accountManager',
  user: 'mobile.accountMember',
}

/** Owner, admin or member; empty for an unknown kind of account. */
export const accountKindText = ({ type }: { type: string }): string => {
  const key = accountKinds[type]
  return key ? translate(key) : ''
}
