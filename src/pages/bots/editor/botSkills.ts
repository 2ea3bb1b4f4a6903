import { botApi } from '@/api/bots'
import { type SkillReference, skillsApi } from '@/api/skills'
import { firstText, isId, isRecord, recordOf, trimmedText, type UnknownRecord } from '@/core/records'
import { readSkills } from '@/domain/skills/skill'

/**
 * A skill that the user can choose for the bot: a published one, or one that the bot still has although it isn't
 * published any more.
 */
export interface OfferedSkill extends SkillReference {
  key: string
  /**
   * The code of the template that the skill was made from, or empty. Skills from the same template are a family, and a
   * bot can have only one skill of each family.
   */
  family: string
  name: string
  description: string
  /**
   * How far the server has applied the skill to the bot, such as "pending". Only set if the skill isn't published any
   * more.
   */
  syncStatus: string
}

interface BotSkills {
  /** The bot's id on the main server, which assigns skills. 0 while the main server doesn't know a new bot yet. */
  tenantBotId: number
  offered: readonly OfferedSkill[]
  /** The keys of the bot's skills. */
  bound: string[]
}

const keyOf = ({ resourceType, skillId }: SkillReference) => `${resourceType}:${skillId}`

export async function readBotSkills(agentId: string): Promise<BotSkills> {
  const [bots, list] = await Promise.all([
    botApi.getAllDurivevAgentList(),
    skillsApi.list({ status: 'published' }),
  ])
  const row = bots.find((bot) => firstText(bot.outerId, bot.outer_id) === agentId)
  const tenantBotId = Number(row?.id) || 0
  const bindings = tenantBotId ? readBindings(await skillsApi.getAgentBindings(tenantBotId), tenantBotId) : []
  const published = readSkills(list)
    .filter(({ skillId }) => skillId > 0)
    .map(({ resourceType, skillId, templateCode, name, description }): OfferedSkill => ({
      resourceType,
      skillId,
      key: keyOf({ resourceType, skillId }),
      family: templateCode,
      name,
      description,
      syncStatus: '',
    }))
  const withdrawn = bindings.filter(({ key }) => !published.some((skill) => skill.key === key))
  if (withdrawn.length) await nameSkills(withdrawn)
  return { tenantBotId, offered: [...published, ...withdrawn], bound: bindings.map(({ key }) => key) }
}

/** Adds the names of the skills, because the server doesn't send them with the bot's skills. */
async function nameSkills(skills: readonly OfferedSkill[]) {
  const all = await skillsApi
    .list({})
    .then(readSkills)
    .catch(() => undefined)
  for (const skill of skills)
    skill.name = all?.find((one) => keyOf(one) === skill.key)?.name || skill.family || `#${skill.skillId}`
}

function readBindings(answer: unknown, tenantBotId: number): OfferedSkill[] {
  const { tenantBotId: answered, items } = recordOf(answer)
  if (Number(answered) !== tenantBotId || !Array.isArray(items)) throw new Error('mobile.emptyResponse')
  return items.filter(isRecord).flatMap(readBinding)
}

function readBinding({ resourceType, skillId, templateCode, syncStatus }: UnknownRecord): OfferedSkill[] {
  const id = Number(skillId)
  if (!firstText(resourceType) || !isId(id)) return []
  // Also keep skills of a kind that the app doesn't know: saving replaces all skills of the bot.
  const reference = { resourceType: resourceType as SkillReference['resourceType'], skillId: id }
  const family = trimmedText(templateCode)
  const status = firstText(syncStatus)
  return [{ ...reference, key: keyOf(reference), family, name: '', description: '', syncStatus: status }]
}

export async function readBoundSkills(tenantBotId: number): Promise<string[]> {
  const items = readBindings(await skillsApi.getAgentBindings(tenantBotId), tenantBotId)
  return items.map(({ key }) => key)
}

/**
 * Saves the skills in `edited`: the user's choice, combined with the changes that colleagues have made meanwhile.
 * `chosen` is the user's choice alone. If the user and a colleague have added skills of the same family, only the
 * user's skill is saved.
 */
export async function writeBoundSkills(
  { tenantBotId, offered, bound }: BotSkills,
  edited: readonly string[],
  chosen: readonly string[] = [],
): Promise<void> {
  const familyOf = (key: string) => offered.find((skill) => skill.key === key)?.family
  const added = chosen.filter((key) => !bound.includes(key))
  const isReplaced = (key: string) =>
    !added.includes(key) && added.some((one) => familyOf(one) && familyOf(one) === familyOf(key))
  const items = edited
    .filter((key) => !isReplaced(key))
    .map((key) => {
      const [resourceType, skillId] = key.split(':')
      return { resourceType: resourceType as SkillReference['resourceType'], skillId: Number(skillId) }
    })
  const answer = await skillsApi.replaceAgentBindings({ tenantBotId, items })
  if (Number(recordOf(answer).tenantBotId) !== tenantBotId) throw new Error('mobile.emptyResponse')
}

/**
 * Adds the tapped skill, or removes it if it was already chosen. Of each family, only the most recently added skill is
 * kept. `replaces` tells whether the tapped skill replaces another one.
 */
export function toggleSkill(
  chosen: readonly string[],
  tapped: string,
  offered: readonly OfferedSkill[],
): { keys: string[]; replaces: boolean } {
  const familyOf = (key: string) => offered.find((skill) => skill.key === key)?.family ?? ''
  const isOffered = (key: string) => offered.some((skill) => skill.key === key)
  const isNew = !chosen.includes(tapped)
  const next = [...chosen.filter((key) => key !== tapped), ...(isNew ? [tapped] : [])].filter(isOffered)
  const family = familyOf(tapped)
  return {
    keys: next.filter(
      (key) => !familyOf(key) || next.findLast((one) => familyOf(one) === familyOf(key)) === key,
    ),
    replaces: isNew && family !== '' && chosen.some((key) => familyOf(key) === family),
  }
}
