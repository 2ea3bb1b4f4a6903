import { skillsApi } from '@/api/skills'
import { cacheRecord, getCachedRecord } from '@/core/recordCache'
import { readSkillList, type SkillList } from '@/domain/skills/skill'

type Rights = SkillList['permissions']

const id = 'skill permissions'

/**
 * Keeps the user's permissions for the pages of single skills, because the server sends them only with the list of
 * skills.
 */
export const keepRights = (rights: Rights): void => cacheRecord({ id, ...rights })

export async function readRights(signal: AbortSignal): Promise<Rights> {
  const { canEdit, canPublish } = getCachedRecord(id)
  if (canEdit !== undefined) return { canEdit: canEdit === true, canPublish: canPublish === true }
  const { permissions } = readSkillList(await skillsApi.list({ source: 'system' }, { signal }))
  keepRights(permissions)
  return permissions
}
