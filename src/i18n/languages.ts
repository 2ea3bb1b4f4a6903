import { type Locale, type LocalePreference, locales } from '@/core/session'
import { commonText } from './firstTexts'

/** Each name is written in its own language. So users find their language even if they can't read the current one. */
export const languageNames: Readonly<Record<Locale, string>> = {
  zh_cn: '简体中文',
  zh_tw: '繁體中文',
  en: 'English',
}

export const languagePreferences: readonly LocalePreference[] = ['system', ...locales]

export const languageLabel = (preference: LocalePreference): string =>
  preference === 'system' ? commonText('languageSystem') : languageNames[preference]
