import { downloadFile } from '@/core/download'
import { goHttp, type RequestOptions } from '@/core/request'
import { type Locale, sessionStore } from '@/core/session'

const languages: Readonly<Record<Locale, string>> = { zh_cn: 'zh-CN', zh_tw: 'zh-TW', en: 'en' }
/** The user's language, in the form that the help server expects. */
export const documentLanguage = (): string => languages[sessionStore.locale]

/** A user who isn't signed in can read only the public articles, which have their own addresses. */
const isGuest = () => !sessionStore.token
const root = () => (isGuest() ? '/api/help-share' : '/api/help')

export const helpApi = {
  /** The categories, and the articles that contain `words`, or all articles if it is empty. */
  catalog: (words: string, options?: RequestOptions) =>
    goHttp.get(`${root()}/catalog`, { language: documentLanguage(), q: words.slice(0, 200) }, options),

  article: (id: string, options?: RequestOptions) =>
    goHttp.get(
      `${root()}/article`,
      { [isGuest() ? 'article' : 'id']: id, language: documentLanguage() },
      options,
    ),

  /** Downloads a picture and returns its temporary path. */
  downloadAsset: (id: string, articleId: string) =>
    downloadFile(
      `${root()}/asset?id=${encodeURIComponent(id)}` +
        (isGuest() ? `&article=${encodeURIComponent(articleId)}` : ''),
    ),
}
