import { readStored, removeStored, writeStored } from '@/platform/storage'

const record = 'qorvik.mobile.remembered-account'

/** The account of the most recent sign-in; empty if the user chose not to keep it. */
export function readRememberedAccount(): string {
  const account = readStored(record)
  return typeof account === 'string' ? account : ''
}

export function rememberAccount(account: string, wanted: boolean): void {
  if (wanted) writeStored(record, account)
  else removeStored(record)
}
