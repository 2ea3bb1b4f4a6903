import { decodeHtmlEntities } from './entities'

/** What a tap on a link opens. The page that shows the text has to open it. */
export interface LinkAction {
  kind: 'article' | 'anchor' | 'external'
  /** A help article's id, the id of an element in the same document, or an https address. */
  value: string
}

/** The forms in which `href` may name a help article. The first match counts. */
const articleInHref = [/^\?page=help-doc-([^&#]+)/, /^#?help\/([^?#]+)/]
const articleInOpenPage = /^help-doc-([\w-]+)$/

const anchor = /^#([a-z][\w-]{0,199})$/i

/**
 * The host consists of letters and digits, joined by single dots or by hyphens. The pattern can match each text in only
 * one way. Otherwise an attacker could freeze the app with an address that takes very long to check.
 */
const externalAddress = /^https:\/\/[a-z\d]+(?:(?:\.|-+)[a-z\d]+)*(?::\d{1,5})?(?:[/?#][^\s<>"'\\]*)?$/i

/** The action for a link's `href` and `data-open-page`. Undefined if the link is none of the three kinds. */
export function resolveLinkAction(href: string, openPage = ''): LinkAction | undefined {
  const address = decodeHtmlEntities(href).trim()

  const article =
    articleInHref.map((form) => form.exec(address)?.[1]).find(Boolean) ??
    articleInOpenPage.exec(decodeHtmlEntities(openPage).trim())?.[1]
  if (article) {
    const id = decodePercents(article)
    return /^[\w-]{1,200}$/.test(id) ? { kind: 'article', value: id } : undefined
  }

  const target = anchor.exec(address)?.[1]
  if (target) return { kind: 'anchor', value: target }
  return externalAddress.test(address) ? { kind: 'external', value: address } : undefined
}

/** Empty if the encoding is invalid, so that the caller finds no valid id. */
function decodePercents(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return ''
  }
}
