/**
 * This file defines the nodes of formatted text. HTML from servers and customers may be dangerous. So the app turns it
 * into these nodes, with only the tags, attributes and addresses that this file allows.
 */
import type { LinkAction } from './links'

export const richTextTags = [
  'p',
  'div',
  'h1',
  'h2',
  'h3',
  'h4',
  'h5',
  'h6',
  'ul',
  'ol',
  'li',
  'blockquote',
  'pre',
  'code',
  'strong',
  'b',
  'em',
  'i',
  'u',
  's',
  'br',
  'hr',
  'span',
  'table',
  'tbody',
  'tr',
  'td',
  'th',
  'img',
  'a',
  'button',
] as const
export type RichTextTag = (typeof richTextTags)[number]

interface RichTextAttributes {
  id?: string
  start?: string
  src?: string
  style?: string
}

export interface RichTextElement {
  type?: undefined
  name: RichTextTag
  attrs: RichTextAttributes
  children: RichTextNode[]
  /** Only links and buttons have an action. */
  action?: LinkAction
}

interface RichTextLeaf {
  type: 'text'
  text: string
}

export type RichTextNode = RichTextElement | RichTextLeaf

const tagNames: ReadonlySet<string> = new Set(richTextTags)
export const isRichTextTag = (name: string): name is RichTextTag => tagNames.has(name)

const elementId = /^[a-z][\w-]{0,199}$/i
const listStart = /^-?\d{1,4}$/
const pictureAddress =
  /^(?:(?:https:\/\/|blob:|wxfile:\/\/)[^\s<>"']+|data:image\/(?:png|jpeg|webp);base64,[a-z\d+/=]+)$/i

/**
 * Returns only the attributes that are allowed in an element with this name, and whose values are safe. `style` isn't
 * checked: it must come from the app, never from the HTML.
 */
export function allowedAttributes(name: RichTextTag, attributes: RichTextAttributes): RichTextAttributes {
  const { id, start, src, style } = attributes
  const allowed: RichTextAttributes = {}
  if (id && elementId.test(id)) allowed.id = id
  if (start && name === 'ol' && listStart.test(start)) allowed.start = start
  if (src && name === 'img' && pictureAddress.test(src)) allowed.src = src
  if (style) allowed.style = style
  return allowed
}
