import type { AgentMode, KnowledgeScope } from '@/domain/bots/record'
import { botText } from './texts'

export const modeName = (mode: AgentMode): string =>
  botText(mode === 'quick-answer' ? 'quickAnswer' : 'smartReasoning')

export const scopeName = (scope: KnowledgeScope): string => botText(`scope.${scope}`)
