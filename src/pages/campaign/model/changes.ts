import { isRecord, isSame, type UnknownRecord } from '@/core/records'
import type { TierMessages } from './dormant'
import type { CampaignForm } from './form'

/** Fields that make sense only together. If the user changes one of them, the user's values of all are kept. */
const units = [
  ['audienceMode', 'customerIds', 'targetGroupIds', 'filterRule'],
  ['cityName', 'cityCode'],
  ['templateCode', 'language'],
  ['source', 'value'],
  ['skillId', 'skillVersionId'],
  ['voiceId', 'voiceSource'],
]

/** The content of a message or a picture, without the server's other fields. An id is returned as it is. */
const contentOf = (entry: unknown) => (isRecord(entry) ? (entry.content ?? entry.url) : entry)

/**
 * Merges two changed lists. If one side has only added entries at the end, they are added to the other side's list.
 * Otherwise the user's list is kept.
 */
function joinLists(mine: unknown[], before: unknown[], newest: unknown[]): unknown[] {
  const join = (list: unknown[], other: unknown[]) => {
    if (!isSame(other.slice(0, before.length), before)) return undefined
    // An earlier save whose answer was lost may have stored the same entries. Don't add them twice.
    const known = list.map(contentOf)
    return [...list, ...other.slice(before.length).filter((entry) => !known.includes(contentOf(entry)))]
  }
  return join(mine, newest) ?? join(newest, mine) ?? mine
}

function lay(mine: UnknownRecord, before: UnknownRecord, newest: UnknownRecord): UnknownRecord {
  const isChanged = (name: string) => !isSame(mine[name], before[name])
  const choose = (name: string) => {
    const unit = units.find((one) => one.includes(name))
    if (!(unit ?? [name]).some(isChanged)) return newest[name]
    const [own, known, theirs] = [mine[name], before[name], newest[name]]
    if (unit) return own
    if (isRecord(own) && isRecord(known) && isRecord(theirs)) return lay(own, known, theirs)
    const areLists = Array.isArray(own) && Array.isArray(known) && Array.isArray(theirs)
    return areLists ? joinLists(own, known, theirs) : own
  }
  const fields = Object.keys({ ...mine, ...newest }).map((name) => [name, choose(name)])
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined))
}

/**
 * Turns the list of the tiers' messages into a record, so that each tier is merged by itself. The key is the tier's id,
 * or the messages themselves if their tier is gone.
 */
const nameTiers = (form: CampaignForm) => ({
  ...form,
  dormantTierMessages: Object.fromEntries(
    form.dormantTierMessages.map((one) => [JSON.stringify([one.tierId || one.messages]), one]),
  ),
})

/**
 * Applies the user's changes since `before` to the newest form. Greetings, posts and tiers are merged field by field.
 */
export function layChanges(mine: CampaignForm, before: CampaignForm, newest: CampaignForm): CampaignForm {
  const laid = lay(nameTiers(mine), nameTiers(before), nameTiers(newest)) as unknown as CampaignForm
  return { ...laid, dormantTierMessages: Object.values<TierMessages>(laid.dormantTierMessages) }
}
