import '@/domain/account/texts'
import { translate } from '@/i18n/translate'

/** The kinds of accounts, with the keys of their texts. */
export const accountKinds: Readonly<Record<string, string>> = {
  master: 'mobile.accountOwner',
  manager: 'mobile.accountManager',
  user: 'mobile.accountMember',
}

/** The kind of the account in the user's language, such as "Owner". Empty if the kind is unknown. */
export const accountKindText = ({ type }: { type: string }): string => {
  const key = accountKinds[type]
  return key ? translate(key) : ''
}
