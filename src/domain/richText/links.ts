import { decodeHtmlEntities } from './entities'

/** What a link in a text may do. The page that shows the text carries it out. */
export interface LinkAction {
  kind: 'article' | 'anchor' | 'external'
  /** A help article's id, the id of an element in the same document, or an https address. */
  value: string
}

/** The places where a link may name a help article, in the order in which they count. */
const articleInHref = [/^\?page=help-doc-([^&#]+)/, /^#?help\/([^?#]+)/]
const articleInOpenPage = /^help-doc-([\w-]+)$/

const anchor = /^#([a-z][\w-]{0,199})$/i

/**
 * The host is runs of letters and digits, joined by a dot or by hyphens. Written this way, each text can match in
 * one way only, and a hostile one costs no more time than its length.
 */
const externalAddress = /^https:\/\/[a-z\d]+(?:(?:\.|-+)[a-z\d]+)*(?::\d{1,5})?(?:[/?#][^\s<>"'\\]*)?$/i

/** Turns a link's addresses into an action; undefined for everything that is not plainly one of the three kinds. */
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

/** Empty for a broken encoding, which no id matches. */
function decodePercents(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return ''
  }
}
