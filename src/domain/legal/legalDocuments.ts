import { isSupportedLocale, type Locale } from '@/core/session'
import type { LegalDocuments } from './documentMarkup'

/** Each language is a module of its own, so that only the shown one loads. */
const legalDocuments: Readonly<Record<Locale, () => Promise<{ documents: LegalDocuments }>>> = {
  zh_cn: () => import('./zhCn'),
  zh_tw: () => import('./zhTw'),
  en: () => import('./en'),
}

/** The terms of service and the privacy policy in the app's language; simplified Chinese for unknown ones. */
export async function loadLegalDocuments(locale: string): Promise<LegalDocuments> {
  const { documents } = await legalDocuments[isSupportedLocale(locale) ? locale : 'zh_cn']()
  return documents
}
