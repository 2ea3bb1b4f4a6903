import { isTemplate, type SkillItem } from '@/domain/skills/skill'
import { goBackOr } from '@/platform/pages'

const catalogue = '/pages/skills/index'

export const ownSkillUrl = (id: number): string => `${catalogue}?id=${id}`

export const skillUrl = (skill: SkillItem): string =>
  isTemplate(skill)
    ? `${catalogue}?template=${encodeURIComponent(skill.templateCode)}`
    : ownSkillUrl(skill.skillId)

/** Goes back to the previous page, which usually is the list of skills. If there is none, opens the list. */
export const showCatalogue = (): Promise<void> => goBackOr(catalogue)
