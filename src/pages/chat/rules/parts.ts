import { isSafeAddress } from '@/core/addresses'
import { hostOrigin } from '@/platform/system'
import type { ChatMessage } from '../messages/message'
import { findLinks, linkLabel, safeHttpUrl } from './links'

type Media = 'image' | 'audio' | 'video' | 'file'

/** A part of a message: words, a link, or the address of a picture, sound, film or file. */
export interface MessagePart {
  type: 'text' | 'link' | Media
  /** The words or the address. */
  content: string
  /** The text of a link. */
  label?: string
}

/** Files that end in ".webm" or ".ogg" can be sounds or films. They are treated as sounds. */
const endings: readonly [Media, RegExp][] = [
  ['image', /\.(jpeg|jpg|gif|png|webp|svg|bmp|ico|tiff)$/i],
  ['audio', /\.(mp3|wav|ogg|webm|m4a|aac)$/i],
  ['video', /\.(mp4|mov)$/i],
  ['file', /\.(pdf|doc|docx|xls|xlsx|txt|csv|zip|rar|7z|ppt|pptx)$/i],
]

/** The possible file names in an address: the last part of the path and, for some file servers, a name in the query. */
function fileNamesOf(address: string): string[] {
  const { pathname, searchParams } = new URL(address)
  const last = pathname.slice(pathname.lastIndexOf('/') + 1)
  const queried = ['fname', 'filename', 'fileName'].map((name) => searchParams.get(name)).find(Boolean)
  return [decodeName(last), queried ?? ''].filter(Boolean)
}

function decodeName(name: string): string {
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}

/** Media are loaded only over encrypted connections, so that others can't read or change them on the way. */
const isTrusted = (address: string) => isSafeAddress(address, hostOrigin())

function toLinkPart(address: string): MessagePart {
  const names = isTrusted(address) ? fileNamesOf(address) : []
  const [type] = endings.find(([, ending]) => names.some((name) => ending.test(name))) ?? []
  return type ? { type, content: address } : { type: 'link', content: address, label: linkLabel(address) }
}

const isMedia = (type: string): type is Media => ['image', 'audio', 'video', 'file'].includes(type)

/**
 * Splits a message into its parts. Links and media are shown on lines of their own, so one line break before and after
 * each of them is removed.
 */
export function messageParts({ type, text }: Pick<ChatMessage, 'type' | 'text'>): MessagePart[] {
  const whole: MessagePart[] = [{ type: 'text', content: text }]
  if (isMedia(type)) {
    if (!safeHttpUrl(text)) return whole
    return [isTrusted(text) ? { type, content: text } : toLinkPart(text)]
  }
  if (type !== 'text' && type !== 'email_reply') return whole
  if (safeHttpUrl(text)) return [toLinkPart(text)]

  const parts: MessagePart[] = []
  let at = 0
  for (const { address, start, end } of findLinks(text)) {
    if (start > at) parts.push({ type: 'text', content: text.slice(at, start) })
    parts.push(toLinkPart(address))
    at = end
  }
  if (!parts.length) return whole
  if (at < text.length) parts.push({ type: 'text', content: text.slice(at) })
  return parts.map(withoutBreaks)
}

function withoutBreaks(part: MessagePart, index: number, parts: readonly MessagePart[]): MessagePart {
  if (part.type !== 'text') return part
  let { content } = part
  const followsLink = index > 0
  if (followsLink) content = content.replace(/^(\r\n|\r|\n)/, '')
  if (index < parts.length - 1 && !(followsLink && /^[\r\n]*$/.test(content)))
    content = content.replace(/(\r\n|\r|\n)$/, '')
  return { ...part, content }
}
