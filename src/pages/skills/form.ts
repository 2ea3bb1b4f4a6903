import type { SkillDraft } from '@/api/skills'
import type { SkillItem } from '@/domain/skills/skill'
import { buildSkillContent, readSkillPrompt } from './prompt'
import { knownTemplates } from './templates'

/** The values of a skill that the user can edit. */
export type SkillForm = Pick<SkillItem, 'name' | 'description' | 'category' | 'tools' | 'mcpServices'> & {
  prompt: string
}

export const skillLimits = { name: 60, description: 160 }

export const blankSkillForm: SkillForm = {
  name: '',
  description: '',
  category: 'service',
  prompt: '',
  tools: [],
  mcpServices: [],
}

export const skillForm = (skill: SkillItem): SkillForm => ({
  name: skill.name,
  description: skill.description,
  category: skill.category,
  prompt: readSkillPrompt(skill).prompt,
  tools: skill.tools,
  mcpServices: skill.mcpServices,
})

/** Removes spaces around the texts, before they are sent to the server. */
export const trimSkillForm = (form: SkillForm): SkillForm => ({
  ...form,
  name: form.name.trim(),
  description: form.description.trim(),
  prompt: form.prompt.trim(),
})

/**
 * Whether the user can change the skill's name and description in the app. Otherwise they can be longer than
 * `skillLimits`.
 */
export const isNamedHere = ({ templateCode }: Pick<SkillItem, 'templateCode'>): boolean =>
  knownTemplates[templateCode]?.isNamedHere === true

const fits = (text: string, limit: number) => Array.from(text).length <= limit

/** Fails if the name is missing, or if the name or the description is too long. */
export function checkSkillName({ name, description }: Pick<SkillForm, 'name' | 'description'>): void {
  const isGood = name && fits(name, skillLimits.name) && fits(description, skillLimits.description)
  if (!isGood) throw new Error('mobile.required')
}

/** Builds the body of the request that saves the form. `form` comes from `trimSkillForm`. */
export function skillDraft(skill: SkillItem, form: SkillForm): SkillDraft {
  if (isNamedHere(skill)) checkSkillName(form)
  const { name, description, category, tools, mcpServices } = form
  const content = buildSkillContent(skill, form.prompt)
  const isLead = knownTemplates[skill.templateCode]?.isLead
  return { name, description, content, ...(!isLead && { category, tools, mcpServices }) }
}
