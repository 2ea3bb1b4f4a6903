import { translate } from '@/i18n/translate'
import type { AgentMode, KnowledgeScope } from './botForm'
import './texts'

export const modeName = (mode: AgentMode): string =>
  translate(`mobile.botEditor.${mode === 'quick-answer' ? 'quickAnswer' : 'smartReasoning'}`)

export const scopeName = (scope: KnowledgeScope): string => translate(`mobile.botEditor.scope.${scope}`)
