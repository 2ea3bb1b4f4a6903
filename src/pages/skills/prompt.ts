import { isRecord, type UnknownRecord } from '@/core/records'
import type { SkillItem } from '@/domain/skills/skill'
import { readJson } from '@/platform/json'
import { knownTemplates } from './templates'
import { skillText } from './texts'

/** The part of a skill's content that the user reads and edits: the instructions for the bot. */
interface SkillPrompt {
  prompt: string
  editable: boolean
  /** The name of the field in `source` that contains the prompt. Undefined if the whole content is the prompt. */
  field?: string
  /** The parsed content, if it is a JSON object. It also contains settings that users can't change. */
  source?: UnknownRecord
}

type Content = Pick<SkillItem, 'templateCode' | 'contentFormat' | 'content'>

const plainFormats = ['system_prompt_text', 'text', 'markdown']
const isPlain = ({ templateCode, contentFormat }: Content) =>
  knownTemplates[templateCode]?.isPlainText || plainFormats.includes(contentFormat)

/** The app can edit only these two kinds of skills for sales leads. */
const isWritableLead = ({ schema_version: version, scenario, mode }: UnknownRecord) =>
  version === 1 &&
  ((scenario === 'conversation-qualified' && mode === 'create') ||
    (scenario === 'nurture' && mode === 'identify_only'))

/** If the app doesn't find a prompt in the content, the user sees the whole content and can't edit it. */
export function readSkillPrompt(skill: Content): SkillPrompt {
  const { templateCode, content } = skill
  if (isPlain(skill)) return { prompt: content, editable: true }
  const { isLead, isPromptFixed } = knownTemplates[templateCode] ?? {}
  const field = isLead ? 'prompt' : 'business_prompt'
  const source = readJson(content)
  const prompt = isRecord(source) ? source[field] : undefined
  if (!isRecord(source) || typeof prompt !== 'string') return { prompt: content, editable: false }
  const editable = isLead ? isWritableLead(source) : !isPromptFixed
  return { prompt, editable, field, source }
}

/** The maximum number of characters. An emoji such as 🙂 counts as one, although its `length` is 2. */
export const skillPromptLimit = ({ templateCode }: Pick<SkillItem, 'templateCode'>): number =>
  knownTemplates[templateCode]?.promptLimit ?? 6000

/** The skill's content with a new prompt. Everything else in it stays unchanged. */
export function buildSkillContent(skill: Content, text: string): string {
  const { editable, field, source } = readSkillPrompt(skill)
  const prompt = text.trim()
  if (!editable || !prompt || Array.from(prompt).length > skillPromptLimit(skill))
    throw new Error('mobile.required')
  return field ? JSON.stringify({ ...source, [field]: prompt }) : prompt
}

/** The title above the prompt, which depends on the skill's template. */
export const skillPromptTitle = ({ templateCode }: Pick<SkillItem, 'templateCode'>): string =>
  skillText(knownTemplates[templateCode]?.promptTitle ?? 'system_prompt')
