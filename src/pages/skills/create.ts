import { skillsApi } from '@/api/skills'
import { recordOf } from '@/core/records'
import { readSkillList, type SkillItem } from '@/domain/skills/skill'
import { checkSkillName, type SkillForm } from './form'
import { buildSkillContent } from './prompt'
import { knownTemplates } from './templates'
import { skillText } from './texts'

/** Reads the id of a new skill. Fails if the answer has none, because then it isn't certain that the skill exists. */
function readNew(answer: unknown): { id: number } {
  const { skill, skillId } = recordOf(answer)
  const id = Number(skillId ?? recordOf(skill).id)
  if (!(id > 0)) throw new Error('mobile.emptyResponse')
  return { id }
}
const checked = { check: (answer: unknown) => void readNew(answer) }

/**
 * Pass the result of `trimSkillForm` as `form`. Repeating a request with the same `key` and form doesn't create a
 * second skill.
 */
export async function createBlankSkill(form: SkillForm, key: string): Promise<{ id: number }> {
  checkSkillName(form)
  const { name, description, category, mcpServices } = form
  const systemPrompt = buildSkillContent({ templateCode: '', contentFormat: '', content: '' }, form.prompt)
  const body = { name, description, category, systemPrompt, mcpServices }
  return readNew(await skillsApi.createBlank(body, `mobile-skill-${key}`, checked))
}

/** Creates a skill that differs from the template only in its name. */
export async function createFromTemplate(template: SkillItem, name: string): Promise<{ id: number }> {
  const { templateCode, description, content } = template
  checkSkillName({ name, description: '' })
  const { isLead } = knownTemplates[templateCode] ?? {}
  const own = isLead ? { scenarioCode: 'conversation-qualified' } : { content }
  const body = { templateCode, name, description: description.trim(), ...own }
  return readNew(await skillsApi.createFromTemplate(body, checked))
}

export async function listOwnSkills() {
  const { items } = readSkillList(await skillsApi.list({ source: 'custom' }))
  return items.map((skill) => ({ ...skill, id: skill.skillId }))
}

/** Replaces the server's error codes by messages for the user. Other errors are returned unchanged. */
export function describeRefusal(failure: unknown, refused: 'blank_create_failed' | 'blank_update_failed') {
  const message = failure instanceof Error ? failure.message : ''
  if (message === 'skill_idempotency_conflict') return new Error(skillText('blank_create_conflict'))
  const isRefused = ['skill_operation_failed', 'skill_invalid_request'].includes(message)
  return isRefused ? new Error(skillText(refused)) : failure
}
