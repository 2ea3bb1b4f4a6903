import { isSupportedLocale, type Locale } from '@/core/session'
import type { LegalDocuments } from './documentMarkup'

/** Each language has a separate module, so that the browser loads only the one that is shown. */
const legalDocuments: Readonly<Record<Locale, () => Promise<{ documents: LegalDocuments }>>> = {
  zh_cn: () => import('./zhCn'),
  zh_tw: () => import('./zhTw'),
  en: () => import('./en'),
}

/** The terms of service and the privacy policy in one language. Unknown languages get simplified Chinese. */
export async function loadLegalDocuments(locale: string): Promise<LegalDocuments> {
  const { documents } = await legalDocuments[isSupportedLocale(locale) ? locale : 'zh_cn']()
  return documents
}
