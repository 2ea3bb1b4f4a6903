import type { SkillDraft } from '@/api/skills'
import { buildSkillContent, readSkillPrompt } from './prompt'
import type { SkillItem } from './skill'

/** What people write and choose for a skill. */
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

/** As it is sent and stored. */
export const trimSkillForm = (form: SkillForm): SkillForm => ({
  ...form,
  name: form.name.trim(),
  description: form.description.trim(),
  prompt: form.prompt.trim(),
})

/** The families whose skills are named here. Others keep what their template called them, however long it is. */
export const isNamedHere = ({ templateCode }: Pick<SkillItem, 'templateCode'>): boolean =>
  ['', 'human-voice', 'create-sales-lead'].includes(templateCode)

const fits = (text: string, limit: number) => Array.from(text).length <= limit

/** Fails when something is missing or too long. */
export function checkSkillName({ name, description }: Pick<SkillForm, 'name' | 'description'>): void {
  const isGood = name && fits(name, skillLimits.name) && fits(description, skillLimits.description)
  if (!isGood) throw new Error('mobile.required')
}

/** What is stored for a form, which must be trimmed. */
export function skillDraft(skill: SkillItem, form: SkillForm): SkillDraft {
  if (isNamedHere(skill)) checkSkillName(form)
  const { name, description, category, tools, mcpServices } = form
  const content = buildSkillContent(skill, form.prompt)
  const isLead = skill.templateCode === 'create-sales-lead'
  return { name, description, content, ...(!isLead && { category, tools, mcpServices }) }
}
