import { firstText, type UnknownRecord } from '@/core/records'
import { channelKey } from '@/domain/channels/catalog'
import { getEmailBody } from '@/domain/messages/emailBody'
import { parseTemplateMessage } from '@/domain/whatsappTemplates/rendering'
import { translate } from '@/i18n/translate'
import { partOf } from './item'
import './texts'

const mediaKeys: Readonly<Record<string, string>> = {
  image: 'mobile.cvPreviewImage',
  audio: 'mobile.cvPreviewAudio',
  video: 'mobile.cvPreviewVideo',
  file: 'mobile.cvPreviewFile',
}

const hasMarkup = /<\/?(?:p|br|div|span|img|b|strong|html|body|script|style|table|blockquote)\b/i

/** Returns a message on one line, or the key of a text such as "[Image]". `item` is a message or a row of the inbox. */
export function getMessagePreview(item: UnknownRecord): string {
  const message = partOf(item, 'message')
  const type = firstText(item.messageType, item.msgType, message.type, item.type) || 'text'
  if (Object.hasOwn(mediaKeys, type)) return mediaKeys[type] ?? ''
  let content = firstText(item.messageContent, item.lastMessagePreview, message.content, item.content)
  if (type === 'template' && isBusinessWhatsApp(item)) content = templateLine(content) || content
  const channelType = firstText(item.channelType, partOf(item, 'conversation').channelType)
  if (channelType !== 'email' && !hasMarkup.test(content)) return oneLine(content) || '—'
  const { contentText, textBody, htmlBody } = item
  const { body } = getEmailBody({ contentText, contentHtml: content, textBody, htmlBody })
  return oneLine(body) || (/<img\b/i.test(content) ? 'mobile.cvPreviewImage' : '—')
}

const oneLine = (text: string) => text.replace(/\s+/g, ' ').trim()

function templateLine(content: string): string {
  const { text = '', buttons = [] } = parseTemplateMessage(content) ?? {}
  return [text, ...buttons].join(' ').trim()
}

function isBusinessWhatsApp(item: UnknownRecord): boolean {
  const key = (type: unknown) => channelKey(typeof type === 'string' ? type : '')
  const own = key(item.channelType || partOf(item, 'conversation').channelType)
  const ofChannel = [partOf(item, 'chatChannel').type, partOf(item, 'channel').type].map(key)
  return own === 'ali_whatsapp' || (own === 'whatsapp' && ofChannel.includes('ali_whatsapp'))
}

/** The preview in the user's language. */
export const previewText = (item: UnknownRecord): string => translate(getMessagePreview(item))
