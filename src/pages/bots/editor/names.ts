import type { AgentMode, KnowledgeScope } from '@/domain/bots/record'
import { translate } from '@/i18n/translate'
import './texts'

export const modeName = (mode: AgentMode): string =>
  translate(`mobile.botEditor.${mode === 'quick-answer' ? 'quickAnswer' : 'smartReasoning'}`)

export const scopeName = (scope: KnowledgeScope): string => translate(`mobile.botEditor.scope.${scope}`)
