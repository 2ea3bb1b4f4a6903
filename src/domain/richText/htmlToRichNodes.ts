import { decodeHtmlEntities } from './entities'
import { attributeReader, embeddedOrMath, removeElements, splitHtml } from './htmlSyntax'
import { resolveLinkAction } from './links'
import {
  allowedAttributes,
  isRichTextTag,
  type RichTextElement,
  type RichTextNode,
  type RichTextTag,
} from './nodes'

/** Turns a length of the design, in pixels, into a CSS length for the phone's screen. */
export type ScaleLength = (pixels: number) => string
export const plainPixels: ScaleLength = (pixels) => `${pixels}px`

const headingStyle = 'font-size:16px;font-weight:600;margin:20px 0 10px;line-height:1.6'
const cellStyle = 'padding:6px;border:1px solid #8d9db34d'
const codeStyle = 'white-space:pre-wrap;word-break:break-word'
const paragraphStyle = 'margin:10px 0;line-height:1.8;word-break:break-word'

/** The styles of the shown elements. Styles in the HTML are ignored. */
const writtenStyles: Partial<Record<RichTextTag, string>> = {
  img: 'display:block;max-width:100%;height:auto;margin:12px 0;border-radius:8px',
  h1: headingStyle,
  h2: headingStyle,
  h3: headingStyle,
  h4: headingStyle,
  h5: headingStyle,
  h6: headingStyle,
  table: 'width:100%;border-collapse:collapse;word-break:break-word',
  td: cellStyle,
  th: cellStyle,
  pre: codeStyle,
  code: codeStyle,
  p: paragraphStyle,
  div: paragraphStyle,
}

/**
 * Elements nested deeper than this become siblings. Otherwise, a text with thousands of nested elements would crash the
 * recursive functions that read or render the nodes.
 */
const deepestNesting = 100

/**
 * Turns untrusted HTML into nodes. Scripts, styles, formulas and embedded elements are removed with their content.
 * Other tags that aren't allowed are removed, but their content is kept.
 */
export function htmlToRichNodes(html: string, scale = plainPixels): RichTextNode[] {
  const roots: RichTextNode[] = []
  const open: RichTextElement[] = []
  const add = (node: RichTextNode) => (open.at(-1)?.children ?? roots).push(node)

  for (const piece of splitHtml(removeElements(html, embeddedOrMath))) {
    if (!piece.startsWith('<')) {
      add({ type: 'text', text: decodeHtmlEntities(piece) })
      continue
    }
    const [, closes, name = ''] = /^<\s*(?:(\/)\s*)?([\w-]+)/.exec(piece.toLowerCase()) ?? []
    if (closes) {
      const opened = open.findLastIndex((element) => element.name === name)
      if (opened >= 0) open.length = opened
      continue
    }
    const element = buildElement(name, piece, scale)
    if (!element) continue
    const isEmpty = name === 'img' || name === 'br' || name === 'hr' || /\/\s*>$/.test(piece)
    if (!isEmpty && open.length === deepestNesting) open.pop()
    add(element)
    if (!isEmpty) open.push(element)
  }
  return roots
}

function buildElement(name: string, tag: string, scale: ScaleLength): RichTextElement | undefined {
  if (!isRichTextTag(name)) return undefined
  const read = attributeReader(tag)
  const style = writtenStyles[name]?.replace(/\d+px/g, (length) => scale(Number.parseInt(length, 10)))
  const attrs = allowedAttributes(name, { id: read('id'), start: read('start'), src: read('src'), style })
  if (name === 'img' && !attrs.src) return undefined
  if (name !== 'a' && name !== 'button') return { name, attrs, children: [] }

  const action = resolveLinkAction(read('href'), read('data-open-page'))
  return action && { name, attrs, children: [], action }
}
