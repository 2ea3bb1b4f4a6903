import { type Locale, type LocalePreference, locales } from '@/core/session'
import { translate } from './translate'

/** Each name is in its own language, so that users can find theirs even if the app is in one that they can't read. */
export const languageNames: Readonly<Record<Locale, string>> = {
  zh_cn: '简体中文',
  zh_tw: '繁體中文',
  en: 'English',
}

export const languagePreferences: readonly LocalePreference[] = ['system', ...locales]

export const languageLabel = (preference: LocalePreference): string =>
  preference === 'system' ? translate('mobile.languageSystem') : languageNames[preference]
