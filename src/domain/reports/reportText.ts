import { ref } from 'vue'
import { type TextParameters, translate } from '@/i18n/translate'
import type { ConsoleTexts } from './console.texts'
import type { ReportTexts } from './texts'
import './texts'

const hasConsoleTexts = ref(false)

type KeyIn<Name> = Name extends `report.dashboard.${infer Key}` ? Key : never
export type ReportKey = KeyIn<keyof ReportTexts | keyof ConsoleTexts>

/** A text of the report vocabulary: `reportText('report.metrics.conversation_count')`. */
export function reportText(key: ReportKey, parameters?: TextParameters): string {
  const name = `mobile.report.dashboard.${key}`
  const text = translate(name, parameters)
  // Read before anything else, so that a view that lacks a text is drawn again when the others have come.
  if (text === name && !hasConsoleTexts.value) void loadConsoleTexts()
  return text
}

/** The words that only the web console's reports use so far come when one of them is asked for. */
async function loadConsoleTexts() {
  await import('./console.texts')
  hasConsoleTexts.value = true
}
