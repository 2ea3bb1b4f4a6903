import { firstText, type UnknownRecord } from '@/core/records'
import { translate } from '@/i18n/translate'
import './texts'

/** An expert of an industry, from which a business makes a bot of its own. */
export interface IndustryTemplate {
  /** Tells it apart from all others: the two tiers may use the same key. */
  id: string
  key: string
  /** Still being evaluated: it is read and used in a tier of its own. */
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
  /** Why no bot can be made from it. Empty when one can. */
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
      : firstText(record.disabled_reason, record.unavailable_reason, translate('mobile.expertUnavailable')),
  }
}
