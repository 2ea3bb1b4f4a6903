import type { NativeKfConnection } from '@/domain/channels/native'
import { type NativeState, resolveNativeState } from '@/domain/channels/nativeState'

export const longestName = 64
export const longestDescription = 4096

/** The contents of the form's fields. */
export interface SetupForm {
  name: string
  description: string
  /** The company's ID. It is removed from the form as soon as the server has stored it. */
  corpId: string
  secret: string
}

/** The first unfinished step, where the user continues. */
export const nextStep = ({ maskedCorpId, secretConfigured }: NativeKfConnection): 0 | 1 | 2 =>
  maskedCorpId ? (secretConfigured ? 2 : 1) : 0

/**
 * Whether `corpId` can be the company's ID, of which the server may show the beginning and the end. Each server hides
 * the rest with its own signs. If there are none, the two IDs can't be compared.
 */
export function isSameCompany(masked: string, corpId: string): boolean {
  const [start = '', ...others] = masked.split(/[^\w-]+/)
  const end = others.at(-1)
  return end === undefined || (corpId.startsWith(start) && corpId.endsWith(end))
}

export const stateOf = (connection: NativeKfConnection | undefined): NativeState =>
  connection ? resolveNativeState({ ...connection }) : 'DRAFT'

export const isFailed = (state: NativeState): boolean =>
  ['CREDENTIAL_INVALID', 'CALLBACK_ERROR', 'ACCOUNT_ERROR', 'TEMPORARY_FAILURE'].includes(state)

export const isVerifying = (state: NativeState): boolean => state === 'VERIFYING' || state === 'WAITING_TEST'

export function canSaveCompany(connection: NativeKfConnection | undefined, form: SetupForm): boolean {
  const name = form.name.trim()
  return (
    name !== '' &&
    [...name].length <= longestName &&
    form.description.length <= longestDescription &&
    Boolean(connection?.maskedCorpId || form.corpId.trim())
  )
}

export function canLoadAccounts(connection: NativeKfConnection, { secret }: SetupForm): boolean {
  const isKept = secret === '' && connection.secretConfigured && stateOf(connection) !== 'ACTIVE'
  return connection.maskedCorpId !== '' && (secret.trim() !== '' || isKept)
}

/**
 * Whether the chosen account can be saved. The account that is already linked can't be saved again while it is
 * connected or being verified.
 */
export function canSaveAccount(
  connection: NativeKfConnection,
  { secret }: SetupForm,
  openKfid: string,
): boolean {
  const state = stateOf(connection)
  const isLinked = openKfid === connection.account?.openKfid && (state === 'ACTIVE' || isVerifying(state))
  return (
    connection.maskedCorpId !== '' &&
    connection.secretConfigured &&
    secret === '' &&
    openKfid !== '' &&
    !isLinked
  )
}
