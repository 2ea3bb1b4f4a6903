import type { SkillReference, SkillTool } from '@/api/skills'
import { firstText, isRecord, recordOf, recordsOf, trimmedText, type UnknownRecord } from '@/core/records'

/** A ready-made template, or a skill of the tenant. In lists, `content` is empty. */
export interface SkillItem extends SkillReference {
  /** The code of the template, or of the template that the skill was made from. Empty if it was made without one. */
  templateCode: string
  name: string
  description: string
  category: string
  source: string
  /** "published", "draft" or "disabled". */
  status: string
  /** How far the latest version has been copied to the bots, such as "pending" or "failed". */
  syncStatus: string
  /** 0 before the first publication. */
  latestStableVersion: number
  boundAgentCount: number
  /** Whether the user can create skills from this template. */
  allowDerive: boolean
  icon: string
  contentFormat: string
  content: string
  tools: readonly SkillTool[]
  /** The codes of MCP services. The skill can use all tools of these services. */
  mcpServices: readonly string[]
}

export interface SkillList {
  items: readonly SkillItem[]
  counts: { all: number; system: number; custom: number }
  permissions: { canEdit: boolean; canPublish: boolean }
}

const number = (value: unknown) => Number(value) || 0

const readTool = (record: UnknownRecord): SkillTool => ({
  toolCode: firstText(record.toolCode),
  toolVersion: firstText(record.toolVersion),
  enabled: record.enabled === true,
  config: recordOf(record.config),
})

/** Fails if the answer isn't a record. */
export function readSkill(answer: unknown): SkillItem {
  if (!isRecord(answer)) throw new Error('mobile.emptyResponse')
  const isTemplate = answer.resourceType === 'system_template'
  return {
    resourceType: isTemplate ? 'system_template' : 'tenant_skill',
    skillId: number(answer.skillId),
    templateCode: trimmedText(answer.templateCode),
    name: firstText(answer.name),
    description: firstText(answer.description),
    category: firstText(answer.category, 'service'),
    source: firstText(answer.source),
    status: firstText(answer.status),
    syncStatus: firstText(answer.syncStatus),
    latestStableVersion: number(answer.latestStableVersion),
    boundAgentCount: number(answer.boundAgentCount),
    allowDerive: answer.allowDerive === true,
    icon: firstText(answer.icon),
    contentFormat: firstText(answer.contentFormat),
    content: firstText(isTemplate ? answer.defaultContent : answer.content),
    tools: recordsOf(isTemplate ? answer.defaultTools : answer.tools).map(readTool),
    mcpServices: Array.isArray(answer.mcpServices) ? answer.mcpServices.map(String) : [],
  }
}

export const readSkillVersion = (record: UnknownRecord) => ({
  id: number(record.id),
  version: number(record.version),
  isStable: record.status === 'stable',
  publishedAt: firstText(record.publishedAt),
  content: firstText(record.content),
})

/** Reads only the skills from the server's list. Fails if the answer lacks them. */
export function readSkills(answer: unknown): SkillItem[] {
  const { items } = recordOf(answer)
  if (!Array.isArray(items)) throw new Error('mobile.emptyResponse')
  return recordsOf(items).map(readSkill)
}

/** Fails if the answer lacks the skills or the user's permissions. */
export function readSkillList(answer: unknown): SkillList {
  const { counts, permissions } = recordOf(answer)
  const items = readSkills(answer)
  if (!isRecord(permissions)) throw new Error('mobile.emptyResponse')
  const { all, system, custom } = recordOf(counts)
  return {
    items,
    counts: { all: number(all), system: number(system), custom: number(custom) },
    permissions: { canEdit: permissions.canEdit === true, canPublish: permissions.canPublish === true },
  }
}

export const isTemplate = ({ resourceType }: SkillReference): boolean => resourceType === 'system_template'

/** Whether the skill was made without a template. */
export const isBlank = (skill: SkillItem): boolean => !isTemplate(skill) && !skill.templateCode
