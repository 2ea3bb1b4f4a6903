import { firstText, type UnknownRecord } from '@/core/records'
import { expertText } from './texts'

/** An expert for one industry: a template from which users create bots. */
export interface IndustryTemplate {
  /** Unique, unlike `key`: an expert under evaluation may have the same key as another one. */
  id: string
  key: string
  /** True while the expert is under evaluation. Requests about it then go to other addresses. */
  evaluation: boolean
  version: string
  name: string
  description: string
  category: string
  capabilities: readonly string[]
  knowledgeKeys: readonly string[]
  prompt: string
  questions: readonly string[]
  avatar: string
  /** Why users can't create a bot from this expert; empty if they can. */
  unavailable: string
}

const texts = (value: unknown) =>
  Array.isArray(value) ? value.map((one) => firstText(one)).filter(Boolean) : []

export function readIndustryTemplate(record: UnknownRecord): IndustryTemplate {
  const key = firstText(record.key)
  const evaluation = record.evaluation === true
  const isUsable = record.disabled !== true && record.can_copy === true
  return {
    id: `${evaluation ? 'evaluation' : 'formal'}:${key}`,
    key,
    evaluation,
    version: firstText(record.version),
    name: firstText(record.name),
    description: firstText(record.description),
    category: firstText(record.category),
    capabilities: texts(record.capabilities),
    knowledgeKeys: texts(record.knowledge_keys),
    prompt: firstText(record.prompt),
    questions: texts(record.example_questions),
    avatar: firstText(record.avatar),
    unavailable: isUsable
      ? ''
      : firstText(record.disabled_reason, record.unavailable_reason, expertText('expertUnavailable')),
  }
}
