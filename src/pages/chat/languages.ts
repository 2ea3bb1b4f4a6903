import { type Locale, isSupportedLocale, sessionStore } from '@/core/session'
import { translate } from '@/i18n/translate'
import { normalLanguage } from './messages/translations'

/** The languages into which messages are translated. */
const names: readonly (readonly [Locale, string])[] = [
  ['en', 'mobile.cvEnglish'],
  ['zh_cn', 'mobile.cvSimplified'],
  ['zh_tw', 'mobile.cvTraditional'],
]

export const languageOptions = () => names.map(([value, text]) => ({ value, label: translate(text) }))

/** What the server calls the language, if it is one of them; else that of the app. */
export function readLanguage(given: unknown): Locale {
  const language = normalLanguage(typeof given === 'string' ? given : '')
  return isSupportedLocale(language) ? language : sessionStore.locale
}
