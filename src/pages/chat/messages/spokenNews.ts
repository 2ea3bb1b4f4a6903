import { previewText } from '@/domain/conversations/preview'
import { getDeliveryLabelKey, getDeliveryReasonKey, getDeliveryStatus } from '@/domain/messages/delivery'
import type { ChatMessage } from '@/domain/messages/message'
import { translate } from '@/i18n/translate'

/** What screen readers announce about the last message: its text, or the delivery status of the user's own message. */
export function spokenNews(message: ChatMessage, sender: string, isOwn: boolean): string {
  const { type, text: content, channelType } = message
  if (!isOwn) return `${sender}: ${previewText({ type, content, channelType })}`
  // There is no receipt yet. It usually arrives within moments, so don't announce a problem.
  if (getDeliveryStatus(message) === 'pending') return translate('mobile.cvSending')
  return [getDeliveryLabelKey(message), getDeliveryReasonKey(message)]
    .filter(Boolean)
    .map((key) => translate(key))
    .join('. ')
}
