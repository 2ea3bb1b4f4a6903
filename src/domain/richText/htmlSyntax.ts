/**
 * This file reads the parts of HTML's syntax that the app needs. An attacker may send a text that is meant to freeze
 * the app. So a search that found nothing is never repeated from a later position: a text of twice the length takes
 * only twice the time.
 */
import { decodeHtmlEntities } from './entities'

/** The beginnings of comments, and of elements whose content must not be shown as text. */
export const embedded = /<(?:!--|(script|style|iframe|object|svg)(?=[\s/>]))/gi
export const embeddedOrMath = /<(?:!--|(script|style|iframe|object|svg|math)(?=[\s/>]))/gi

/**
 * Splits the HTML into tags (from "<" to the next ">"), the texts between them, and each "<" without a ">" after it.
 */
export function splitHtml(html: string): string[] {
  const lastTagEnd = html.lastIndexOf('>')
  const pieces: string[] = []
  for (let from = 0, to = 0; from < html.length; from = to) {
    if (html[from] !== '<') to = html.indexOf('<', from)
    else to = from < lastTagEnd ? html.indexOf('>', from) + 1 : from + 1
    if (to < 0) to = html.length
    pieces.push(html.slice(from, to))
  }
  return pieces
}

/** Removes comments and embedded elements with their content, except those that are never closed. */
export function removeElements(html: string, openings: RegExp, inPlaceOfComment = ''): string {
  const neverClosed = new Set<string | undefined>()
  let kept = ''
  let from = 0
  for (let opening = openings.exec(html); opening; opening = openings.exec(html)) {
    const name = opening[1]?.toLowerCase()
    if (neverClosed.has(name)) continue
    const end = name ? elementEnd(html, name, opening.index) : commentEnd(html, opening.index)
    if (end) {
      kept += html.slice(from, opening.index) + (name ? '' : inPlaceOfComment)
      from = openings.lastIndex = end
    } else {
      neverClosed.add(name)
    }
  }
  return kept + html.slice(from)
}

/** The position after the closing tag of the element that opens at `start`. 0 if there is no closing tag. */
function elementEnd(html: string, name: string, start: number): number {
  const content = html.indexOf('>', start)
  const closing = new RegExp(`</${name}\\s*>`, 'gi')
  closing.lastIndex = content
  return content > 0 && closing.test(html) ? closing.lastIndex : 0
}

/** The position after the comment that opens at `start`. 0 if it is never closed. "<!-->" is a complete comment. */
function commentEnd(html: string, start: number): number {
  const closing = html.indexOf('-->', start + 2)
  return closing > 0 ? closing + 3 : 0
}

const attributes = /([^\s=/>"']+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s>]*)))?/g

/**
 * Returns a function that takes the lower-case name of an attribute and returns its value. The value is empty if the
 * tag lacks the attribute. If the tag has the attribute twice, the first value counts.
 */
export function attributeReader(tag: string): (name: string) => string {
  if (!tag.includes('=')) return () => ''
  const values = new Map<string, string>()
  for (const [, name = '', double, single, plain] of tag.matchAll(attributes)) {
    const value = double ?? single ?? plain
    if (value !== undefined && !values.has(name.toLowerCase())) values.set(name.toLowerCase(), value)
  }
  return (name) => decodeHtmlEntities(values.get(name) ?? '')
}

/** The text as one line, without its markup. */
export function htmlToPlainText(html = ''): string {
  const pieces = splitHtml(removeElements(html, embedded, ' '))
  const text = pieces.map((piece) => (piece.length > 1 && piece.startsWith('<') ? ' ' : piece)).join('')
  return decodeHtmlEntities(text).replace(/\s+/g, ' ').trim()
}
