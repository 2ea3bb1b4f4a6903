import { type Locale, isSupportedLocale, sessionStore } from '@/core/session'
import { translate } from '@/i18n/translate'
import { normalizeLanguage } from './messages/message'

/** The languages into which messages are translated. */
const names: readonly (readonly [Locale, string])[] = [
  ['en', 'mobile.cvEnglish'],
  ['zh_cn', 'mobile.cvSimplified'],
  ['zh_tw', 'mobile.cvTraditional'],
]

export const languageOptions = () => names.map(([value, text]) => ({ value, label: translate(text) }))

/** Reads a language code, such as "zh-CN". If the app doesn't support the language, returns the app's current one. */
export function readLanguage(given: unknown): Locale {
  const language = normalizeLanguage(given)
  return isSupportedLocale(language) ? language : sessionStore.locale
}
