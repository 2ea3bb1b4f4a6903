import { ref } from 'vue'
import { type TextParameters, translate } from '@/i18n/translate'
import type { ConsoleTexts } from './console.texts'
import type { ReportTexts } from './texts'
import './texts'

const hasConsoleTexts = ref(false)

type KeyIn<Name> = Name extends `report.dashboard.${infer Key}` ? Key : never
export type ReportKey = KeyIn<keyof ReportTexts | keyof ConsoleTexts>

/** A text for the reports, such as `reportText('report.metrics.conversation_count')`. */
export function reportText(key: ReportKey, parameters?: TextParameters): string {
  const name = `mobile.report.dashboard.${key}`
  const text = translate(name, parameters)
  // Reading `hasConsoleTexts` here makes Vue render the view again when the missing texts have been loaded.
  if (text === name && !hasConsoleTexts.value) void loadConsoleTexts()
  return text
}

/** Loads the texts that the app rarely needs. They are in a separate file, so that the reports open faster. */
async function loadConsoleTexts() {
  await import('./console.texts')
  hasConsoleTexts.value = true
}
