import { ref } from 'vue'
import { type TextParameters, translate } from '@/i18n/translate'

const hasAllTexts = ref(false)

/** A text of the web console's marketing vocabulary: `campaignConsoleText('marketing.config.holiday.tone')`. */
export function campaignConsoleText(key: string, parameters?: TextParameters): string {
  const name = `mobile.camp.pc.${key}`
  const text = translate(name, parameters)
  // Read before anything else, so that a view that lacks a text is drawn again when the others have come.
  if (text === name && !hasAllTexts.value) void loadOthers()
  return text
}

/** The words that only the console uses so far come when one of them is asked for. */
async function loadOthers() {
  await import('./console.texts')
  hasAllTexts.value = true
}
