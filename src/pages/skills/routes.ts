import { isTemplate, type SkillItem } from '@/domain/skills/skill'
import { goBack, pageStack, redirectPage } from '@/platform/pages'

const catalogue = '/pages/skills/index'

export const skillUrl = (skill: Pick<SkillItem, 'resourceType' | 'skillId' | 'templateCode'>): string =>
  `${catalogue}?${isTemplate(skill) ? `template=${encodeURIComponent(skill.templateCode)}` : `id=${skill.skillId}`}`

/** Goes back to the previous page, which usually is the list of skills. If there is none, opens the list. */
export const showCatalogue = (): Promise<void> =>
  pageStack().length > 1 ? goBack() : redirectPage(catalogue)
