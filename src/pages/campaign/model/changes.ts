import { isRecord, isSame, type UnknownRecord } from '@/core/records'
import type { TierMessages } from './dormant'
import type { CampaignForm } from './form'

/** Fields that make sense only together: who changes one has chosen them all. */
const units = [
  ['audienceMode', 'customerIds', 'targetGroupIds', 'filterRule'],
  ['cityName', 'cityCode'],
  ['templateCode', 'language'],
  ['source', 'value'],
  ['skillId', 'skillVersionId'],
  ['voiceId', 'voiceSource'],
]

/** What a message, a picture or an id says, whatever else the server keeps beside it. */
const contentOf = (entry: unknown) => (isRecord(entry) ? (entry.content ?? entry.url) : entry)

/** Where one has only added to the end of a list, that goes below what the other has made of it. */
function joinLists(mine: unknown[], before: unknown[], newest: unknown[]): unknown[] {
  const join = (list: unknown[], other: unknown[]) => {
    if (!isSame(other.slice(0, before.length), before)) return undefined
    // A try whose answer was lost may have stored the same already.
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

/** With a field for the words of each tier. Those whose tier is gone are told apart by what they say. */
const nameTiers = (form: CampaignForm) => ({
  ...form,
  dormantTierMessages: Object.fromEntries(
    form.dormantTierMessages.map((one) => [JSON.stringify([one.tierId || one.messages]), one]),
  ),
})

/** Lays what was changed since `before` on the newest form, down to the single settings of a greeting, a post or a tier. */
export function layChanges(mine: CampaignForm, before: CampaignForm, newest: CampaignForm): CampaignForm {
  const laid = lay(nameTiers(mine), nameTiers(before), nameTiers(newest)) as unknown as CampaignForm
  return { ...laid, dormantTierMessages: Object.values<TierMessages>(laid.dormantTierMessages) }
}
