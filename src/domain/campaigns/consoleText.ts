import { ref } from 'vue'
import { type TextParameters, translate } from '@/i18n/translate'

const hasAllTexts = ref(false)

/** A text about marketing, by its key in the web console: `campaignConsoleText('marketing.config.holiday.tone')`. */
export function campaignConsoleText(key: string, parameters?: TextParameters): string {
  const name = `mobile.camp.pc.${key}`
  const text = translate(name, parameters)
  // Reading `hasAllTexts` makes Vue draw the component again once the missing texts have loaded.
  if (text === name && !hasAllTexts.value) void loadOthers()
  return text
}

/** Loads the texts that no page shows yet. They are in a separate file, so that the pages open faster. */
async function loadOthers() {
  await import('./console.texts')
  hasAllTexts.value = true
}
