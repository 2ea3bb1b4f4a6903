import { isRecord, isSame, type UnknownRecord } from '@/core/records'
import type { TierMessages } from './dormant'
import type { CampaignForm } from './form'

/**
 * Groups of fields that make sense only together. If the user has changed one field of a group, the user's values are
 * kept for the whole group.
 */
const units = [
  ['audienceMode', 'customerIds', 'targetGroupIds', 'filterRule'],
  ['cityName', 'cityCode'],
  ['templateCode', 'language'],
  ['source', 'value'],
  ['skillId', 'skillVersionId'],
  ['voiceId', 'voiceSource'],
]

/**
 * The value by which two list entries are compared: the content of a message or the address of a picture, without the
 * server's other fields. Other entries, such as ids, are compared as they are.
 */
const contentOf = (entry: unknown) => (isRecord(entry) ? (entry.content ?? entry.url) : entry)

/**
 * Merges the user's list with the newest stored one. If new entries at the end are the only change in one of the lists,
 * they are added to the other list. Otherwise the user's list is kept.
 */
function joinLists(mine: unknown[], before: unknown[], newest: unknown[]): unknown[] {
  const join = (list: unknown[], other: unknown[]) => {
    if (!isSame(other.slice(0, before.length), before)) return undefined
    // An earlier save may have stored the same entries although its response was lost. Don't add them twice.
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
 * Turns the list of the tiers' messages into a record, so that the messages of each tier are merged separately. The key
 * is the tier's id, or the messages themselves if their tier no longer exists.
 */
const nameTiers = (form: CampaignForm) => ({
  ...form,
  dormantTierMessages: Object.fromEntries(
    form.dormantTierMessages.map((one) => [JSON.stringify([one.tierId || one.messages]), one]),
  ),
})

/** Applies the user's changes to the newest form. `before` is the form with which the user started. */
export function layChanges(mine: CampaignForm, before: CampaignForm, newest: CampaignForm): CampaignForm {
  const laid = lay(nameTiers(mine), nameTiers(before), nameTiers(newest)) as unknown as CampaignForm
  return { ...laid, dormantTierMessages: Object.values<TierMessages>(laid.dormantTierMessages) }
}
