import type { UnknownRecord } from '@/core/records'
import { decodeHtmlEntities } from '@/domain/richText/entities'

const lineEnds = new Set(['br', 'p', 'div', 'tr', 'li', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'blockquote'])

/** The beginning of a tag: the slash of a closing tag, and the tag's name. */
const tagStart = /<\s*(?:(\/)\s*)?([a-z][a-z\d:-]*)/iy
const hiddenEnds = {
  script: /<\s*\/\s*script(?![a-z\d:-])/gi,
  style: /<\s*\/\s*style(?![a-z\d:-])/gi,
}

/**
 * Extracts the text of an e-mail's HTML in one pass. E-mails may be very long and their HTML broken, and the app must
 * not freeze while it reads them.
 */
export function emailHtmlToText(html: string): string {
  let text = ''
  let at = 0
  while (at < html.length) {
    const next = html.indexOf('<', at)
    if (next < 0) return text + html.slice(at)
    text += html.slice(at, next)
    if (/^<\s*[!?]/.test(html.slice(next, next + 16))) {
      at = endOfMark(html, next)
      continue
    }
    tagStart.lastIndex = next
    const [start, closing, tag = ''] = tagStart.exec(html) ?? []
    if (!start) {
      text += '<'
      at = next + 1
      continue
    }
    const name = tag.toLowerCase()
    const isHidden = !closing && (name === 'script' || name === 'style')
    at = endOfTag(html, next + start.length)
    // An unfinished tag at the end is shown as text, unless it begins a script or a style.
    if (!at) return isHidden ? text : text + html.slice(next)
    if (isHidden) at = endOfHidden(html, name, at)
    else if (lineEnds.has(name)) text += '\n'
  }
  return text
}

/** The position after the next ">" outside quotes. 0 if there is none. */
function endOfTag(html: string, start: number): number {
  let quote = ''
  for (let at = start; at < html.length; at++) {
    const sign = html.charAt(at)
    if (quote) quote = sign === quote ? '' : quote
    else if (sign === '"' || sign === "'") quote = sign
    else if (sign === '>') return at + 1
  }
  return 0
}

/** The position after a comment ("<!--"), declaration ("<!") or instruction ("<?"). */
function endOfMark(html: string, start: number): number {
  if (!html.startsWith('<!--', start)) return endOfTag(html, start + 1) || html.length
  const end = html.indexOf('-->', start)
  return end < 0 ? html.length : end + 3
}

function endOfHidden(html: string, name: 'script' | 'style', start: number): number {
  const end = hiddenEnds[name]
  end.lastIndex = start
  const close = end.test(html) ? html.indexOf('>', end.lastIndex) : -1
  return close < 0 ? html.length : close + 1
}

/** The plain text of an e-mail may still contain the HTML entities for a space and for "&". */
const cleanText = (text: string): string =>
  joinLines(text.replace(/&nbsp;|&#160;|&#x0*a0;/gi, ' ').replace(/&amp;/gi, '&'))

const joinLines = (text: string): string =>
  text
    .split(/\r\n?|\n/)
    .map((line) => line.replace(/\s+/g, ' ').trim())
    .filter(Boolean)
    .join('\n')

/**
 * Returns the text of an e-mail, and the footer that the business adds. Several fields may contain the text: the first
 * that isn't empty counts.
 */
export function getEmailBody(row: UnknownRecord): { body: string; footer: string } {
  const plain = (value: unknown) => (typeof value === 'string' ? cleanText(value) : '')
  const fromHtml = (value: unknown) =>
    typeof value === 'string' ? joinLines(decodeHtmlEntities(emailHtmlToText(value))) : ''
  const { contentText, contentHtml, textBody, htmlBody, footerText } = row
  const body = plain(contentText) || fromHtml(contentHtml) || plain(textBody) || fromHtml(htmlBody)
  return { body, footer: plain(footerText) }
}
