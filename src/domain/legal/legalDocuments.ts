import type { LegalDocuments } from './documentMarkup'

/** The documents by language tag. Each language is a module of its own, so that only the shown one loads. */
const legalDocuments = {
  'zh-CN': () => import('./zhCn'),
  'zh-TW': () => import('./zhTw'),
  en: () => import('./en'),
}

/** The terms of service and the privacy policy in the app's language; simplified Chinese for unknown ones. */
export async function loadLegalDocuments(locale: string): Promise<LegalDocuments> {
  const tags: Record<string, keyof typeof legalDocuments> = { en: 'en', zh_tw: 'zh-TW' }
  const { documents } = await legalDocuments[tags[locale] ?? 'zh-CN']()
  return documents
}
