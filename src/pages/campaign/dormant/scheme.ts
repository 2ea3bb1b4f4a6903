import { marketingApi } from '@/api/marketing'
import { firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import type { TierMessages } from '../model/dormant'
import { emptyText } from '../model/messages'

/** A group of customers who have been silent for a similar time. */
export interface DormantTier {
  /** Tiers get new ids with each version of the scheme. */
  id: number
  name: string
  /** The number of days without a message after which a customer belongs to the tier. */
  startDay: number
  /** The number of days without a message at which the tier ends; 0 if it has no end. */
  endDay: number
  enabled: boolean
}

/** Divides silent customers into tiers by how long they have been silent. */
export interface DormantScheme {
  id: number
  name: string
  status: 'enabled' | 'disabled'
  /** A "system_preset" is the same for all tenants, and can't be changed by the user. */
  source: 'system_preset' | 'tenant_custom'
  currentVersion: number
  /** The time of day at which the server sorts the customers again, such as "02:00". */
  recalculateTime: string
  tiers: DormantTier[]
}

const toTier = ({ id, name, startDay, endDay, enabled }: UnknownRecord): DormantTier => ({
  id: Number(id ?? 0),
  name: firstText(name),
  startDay: Number(startDay ?? 0),
  endDay: Number(endDay ?? 0),
  enabled: enabled === true,
})

function readScheme(record: UnknownRecord): DormantScheme {
  const { id, name, status, source, currentVersion, recalculateTime, tiers } = record
  return {
    id: Number(id ?? 0),
    name: firstText(name),
    status: status === 'enabled' || status === 'scheme_enabled' ? 'enabled' : 'disabled',
    source: source === 'system_preset' ? 'system_preset' : 'tenant_custom',
    currentVersion: Number(currentVersion ?? 0),
    recalculateTime: firstText(recalculateTime),
    tiers: Array.isArray(tiers) ? tiers.filter(isRecord).map(toTier) : [],
  }
}

export async function listSchemes(signal?: AbortSignal): Promise<DormantScheme[]> {
  const data = await marketingApi.listDormantSchemes({ page: 1, pageSize: 100 }, { signal })
  const { schemes, list } = recordOf(data)
  const rows = schemes ?? list
  return Array.isArray(rows) ? rows.filter(isRecord).map(readScheme) : []
}

export interface SchemeDraft {
  /** 0 for a new scheme. */
  id: number
  name: string
  recalculateTime: string
  tiers: { name: string; startDay: string; enabled: boolean }[]
}

export const toDraft = (scheme?: DormantScheme): SchemeDraft => ({
  id: scheme?.id ?? 0,
  name: scheme?.name ?? '',
  recalculateTime: scheme?.recalculateTime || '02:00',
  tiers: scheme?.tiers.map(({ name, startDay, enabled }) => ({
    name,
    startDay: String(startDay),
    enabled,
  })) ?? [{ name: '', startDay: '30', enabled: true }],
})

/**
 * Whether the scheme can be saved. Each tier must begin later than the previous tier, even if one of them is disabled.
 */
export function isDraftSound({ name, recalculateTime, tiers }: SchemeDraft): boolean {
  const days = tiers.map(({ startDay }) => Number(startDay))
  return (
    name.trim() !== '' &&
    /^([01]\d|2[0-3]):[0-5]\d$/.test(recalculateTime) &&
    tiers.length > 0 &&
    tiers.every((tier) => tier.name.trim()) &&
    days.every((day, at) => Number.isSafeInteger(day) && day > (days[at - 1] ?? 0))
  )
}

/** Saves and enables the scheme. Returns the stored scheme if the server's answer contains it. */
export async function saveScheme(draft: SchemeDraft): Promise<DormantScheme | undefined> {
  const body = {
    name: draft.name.trim(),
    status: 'scheme_enabled',
    timezone: 'Asia/Shanghai',
    recalculateTime: draft.recalculateTime,
    tiers: draft.tiers.map(({ name, startDay, enabled }) => ({
      name: name.trim(),
      startDay: Number(startDay),
      enabled,
    })),
  }
  const answer = await (draft.id
    ? marketingApi.updateDormantScheme(draft.id, body)
    : marketingApi.createDormantScheme(body))
  const scheme = isRecord(answer) && Array.isArray(answer.tiers) ? answer : isRecord(answer) && answer.scheme
  return isRecord(scheme) ? readScheme(scheme) : undefined
}

/**
 * Returns messages for each enabled tier of `next`, the scheme that replaces `before`. For each tier, these are:
 * - the messages that the tier already has in `messages`;
 * - or those of the tier in `before` that begins on the same day, or has the same name;
 * - or those that the tier had when the user chose its scheme earlier (`earlier`);
 * - or an empty text.
 */
export function carryMessages(
  messages: readonly TierMessages[],
  before: DormantScheme | undefined,
  next: DormantScheme,
  earlier: readonly TierMessages[] = [],
): TierMessages[] {
  const find = (matches: (tier: DormantTier) => boolean) => {
    const old = before?.tiers.find(
      (tier) => matches(tier) && messages.some(({ tierId }) => tierId === tier.id),
    )
    return messages.find(({ tierId }) => tierId === old?.id)
  }
  return next.tiers
    .filter(({ enabled }) => enabled)
    .map(({ id, startDay, name }) => {
      const own =
        messages.find(({ tierId }) => tierId === id) ??
        find((tier) => tier.startDay === startDay) ??
        find((tier) => tier.name === name) ??
        earlier.find(({ tierId }) => tierId === id)
      return { tierId: id, messages: own?.messages ?? [emptyText()] }
    })
}
