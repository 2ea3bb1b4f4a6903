import { marketingApi } from '@/api/marketing'
import { firstText, isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { emptyText } from '../model/messages'
import type { TierMessages } from '../model/dormant'

/** Customers who have been silent for about as long. */
export interface DormantTier {
  /** Another one in each version of the scheme. */
  id: number
  name: string
  /** Days without a message. */
  startDay: number
  /** 0 for no end. */
  endDay: number
  enabled: boolean
}

/** How silent customers are told apart. */
export interface DormantScheme {
  id: number
  name: string
  status: 'enabled' | 'disabled'
  /** The platform's own can't be changed. */
  source: 'system_preset' | 'tenant_custom'
  currentVersion: number
  /** When the customers are sorted anew each day. */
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

/** Each tier begins after the one before, also those that are off. */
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

/** Gives the stored scheme where the server tells it. Whatever is saved is also enabled. */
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
 * The messages of a scheme's tiers. Those of another scheme, or of an older version, are taken over for the tier that
 * begins on the same day, or else has the same name. `earlier` holds those of schemes that were chosen before.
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
