import { downloadFile } from '@/core/download'
import { goHttp, type RequestOptions } from '@/core/request'
import { type Locale, sessionStore } from '@/core/session'

const languages: Readonly<Record<Locale, string>> = { zh_cn: 'zh-CN', zh_tw: 'zh-TW', en: 'en' }
/** The language in which texts are written for the user. */
export const documentLanguage = (): string => languages[sessionStore.locale]

/** Whoever isn't signed in reads what is published for everybody. */
const isGuest = () => !sessionStore.token
const root = () => (isGuest() ? '/api/help-share' : '/api/help')

export const helpApi = {
  /** The categories, and all articles or those that the server finds for the words. */
  catalog: (words: string, options?: RequestOptions) =>
    goHttp.get(`${root()}/catalog`, { language: documentLanguage(), q: words.slice(0, 200) }, options),

  article: (id: string, options?: RequestOptions) =>
    goHttp.get(
      `${root()}/article`,
      { [isGuest() ? 'article' : 'id']: id, language: documentLanguage() },
      options,
    ),

  /** Gives the temporary path of a picture. */
  downloadAsset: (id: string, articleId: string) =>
    downloadFile(
      `${root()}/asset?id=${encodeURIComponent(id)}` +
        (isGuest() ? `&article=${encodeURIComponent(articleId)}` : ''),
    ),
}
