import { type Locale, isSupportedLocale, sessionStore } from '@/core/session'
import { normalizeLanguage } from './messages/message'
import { chatText } from './texts'

/** The languages into which messages are translated. */
const names = [
  ['en', 'cvEnglish'],
  ['zh_cn', 'cvSimplified'],
  ['zh_tw', 'cvTraditional'],
] as const

export const languageOptions = () => names.map(([value, text]) => ({ value, label: chatText(text) }))

/** Reads a language code, such as "zh-CN". If the app doesn't support the language, returns the app's current one. */
export function readLanguage(given: unknown): Locale {
  const language = normalizeLanguage(given)
  return isSupportedLocale(language) ? language : sessionStore.locale
}
