import { isRecord, isSame, type UnknownRecord } from '@/core/records'
import type { TierMessages } from './dormant'
import type { CampaignForm } from './form'

/** Fields that make sense only together: who changes one has chosen them all. */
const units = [
  ['audienceMode', 'customerIds', 'targetGroupIds', 'filterRule'],
  ['cityName', 'cityCode'],
  ['templateCode', 'language'],
  ['skillId', 'skillVersionId'],
  ['voiceId', 'voiceSource'],
]

function lay(mine: UnknownRecord, before: UnknownRecord, newest: UnknownRecord): UnknownRecord {
  const isChanged = (name: string) => !isSame(mine[name], before[name])
  const choose = (name: string) => {
    const unit = units.find((one) => one.includes(name))
    if (!(unit ?? [name]).some(isChanged)) return newest[name]
    const [own, known, theirs] = [mine[name], before[name], newest[name]]
    const hasFields = !unit && isRecord(own) && isRecord(known) && isRecord(theirs)
    return hasFields ? lay(own, known, theirs) : own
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
