/**
 * Rich text as data. Texts with markup come from servers and customers; they reach the screen only as these nodes,
 * and only with the tags, attributes and addresses that this file lets through.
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
  /** Set on links, and on nothing else. */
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

/** Keeps the attributes that an element of this name may carry with these values. */
export function allowedAttributes(name: RichTextTag, attributes: RichTextAttributes): RichTextAttributes {
  const { id, start, src, style } = attributes
  const allowed: RichTextAttributes = {}
  if (id && elementId.test(id)) allowed.id = id
  if (start && name === 'ol' && listStart.test(start)) allowed.start = start
  if (src && name === 'img' && pictureAddress.test(src)) allowed.src = src
  if (style) allowed.style = style
  return allowed
}
