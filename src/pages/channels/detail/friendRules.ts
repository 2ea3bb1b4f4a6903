import { firstText, isRecord, recordOf, recordsOf } from '@/core/records'

/** The rules by which the business's accounts send friend requests to customers. */
export interface AutoFriendRules {
  enabled: boolean
  allocationStrategy: 'RANDOM' | 'BALANCED'
  /** The maximum number of friend requests per day, from 1 to 100. */
  dailyLimit: number
  /** The shortest and the longest time between two friend requests. */
  intervalMinSeconds: number
  intervalMaxSeconds: number
  verificationGroups: readonly VerificationGroup[]
}

interface VerificationGroup {
  channelIds: readonly number[]
  sourceChannelTypes: readonly string[]
  /** The greeting in a friend request. */
  verifyText: string
}

const isWhole = (value: unknown, least: number): value is number =>
  Number.isInteger(value) && Number(value) >= least

const isGroup = (group: unknown): group is VerificationGroup =>
  isRecord(group) &&
  Array.isArray(group.channelIds) &&
  group.channelIds.every((id) => isWhole(id, 1)) &&
  Array.isArray(group.sourceChannelTypes) &&
  group.sourceChannelTypes.every((type) => typeof type === 'string' && type !== '') &&
  typeof group.verifyText === 'string'

/** The part of the rules that the form shows. */
interface ShownRules {
  enabled: boolean
  dailyLimit: number | string
  verificationGroups: readonly Pick<VerificationGroup, 'verifyText'>[]
}

/** Reads what the form shows. The user can also see rules that `readFriendRules` doesn't accept. */
export function readShownRules(stored: unknown): ShownRules {
  const { enabled, dailyLimit, verificationGroups } = recordOf(stored)
  if (typeof enabled !== 'boolean' || !Array.isArray(verificationGroups ?? []))
    throw new Error('mobile.emptyResponse')
  return {
    enabled,
    dailyLimit: firstText(dailyLimit),
    verificationGroups: recordsOf(verificationGroups).map((group) => ({
      verifyText: firstText(group.verifyText),
    })),
  }
}

/**
 * Reads the stored rules before they are saved. Fails if they are malformed, because saving would overwrite them. Only
 * a wrong `dailyLimit` is accepted: the user can correct it in the form.
 */
export function readFriendRules(stored: unknown): AutoFriendRules {
  const rules = recordOf(stored)
  const { enabled, allocationStrategy, dailyLimit, intervalMinSeconds, intervalMaxSeconds } = rules
  const verificationGroups = rules.verificationGroups ?? []
  if (
    typeof enabled !== 'boolean' ||
    (allocationStrategy !== 'RANDOM' && allocationStrategy !== 'BALANCED') ||
    !isWhole(intervalMinSeconds, 0) ||
    !isWhole(intervalMaxSeconds, intervalMinSeconds) ||
    !Array.isArray(verificationGroups) ||
    !verificationGroups.every(isGroup)
  )
    throw new Error('mobile.emptyResponse')
  return {
    enabled,
    allocationStrategy,
    dailyLimit: Number(dailyLimit),
    intervalMinSeconds,
    intervalMaxSeconds,
    verificationGroups,
  }
}

/** The greeting that all groups have. Undefined if there is no group, or if their greetings differ. */
export function sharedGreeting({ verificationGroups }: ShownRules): string | undefined {
  const greetings = new Set(verificationGroups.map(({ verifyText }) => verifyText))
  return greetings.size === 1 ? [...greetings][0] : undefined
}

interface FriendRulesEdit {
  enabled: boolean
  dailyLimit: number
  /** The new greeting for all groups. If it is missing, each group keeps its greeting. */
  greeting?: string
}

export function buildAutoFriendRules(
  stored: AutoFriendRules,
  { enabled, dailyLimit, greeting = sharedGreeting(stored) }: FriendRulesEdit,
): AutoFriendRules {
  const verifyText = greeting?.trim()
  const isGreetingSound = verifyText === undefined || (verifyText && sharedGreeting(stored) !== undefined)
  if (!isWhole(dailyLimit, 1) || dailyLimit > 100 || !isGreetingSound) throw new Error('mobile.required')
  const verificationGroups = stored.verificationGroups.map((group) =>
    verifyText === undefined ? group : { ...group, verifyText },
  )
  return { ...stored, enabled, dailyLimit, verificationGroups }
}
