import { previewText } from '@/domain/conversations/preview'
import { getDeliveryLabelKey, getDeliveryReasonKey, getDeliveryStatus } from '@/domain/messages/delivery'
import type { ChatMessage } from '@/domain/messages/message'
import { translate } from '@/i18n/translate'

/** What a screen reader says by itself about the last message: what others write, and how far one's own has come. */
export function spokenNews(message: ChatMessage, sender: string, isOwn: boolean): string {
  const { type, text: content, channelType } = message
  if (!isOwn) return `${sender}: ${previewText({ type, content, channelType })}`
  // Most receipts come within moments.
  if (getDeliveryStatus(message) === 'pending') return translate('mobile.cvSending')
  return [getDeliveryLabelKey(message), getDeliveryReasonKey(message)]
    .filter(Boolean)
    .map((key) => translate(key))
    .join('. ')
}
