import { previewText } from '@/domain/conversations/preview'
import { translate } from '@/i18n/translate'
import { chatText } from '../texts'
import { getDeliveryLabelKey, getDeliveryReasonKey, getDeliveryStatus } from './delivery'
import type { ChatMessage } from './message'

/** What screen readers announce about the newest message: its text or, if the user wrote it, its delivery status. */
export function spokenNews(message: ChatMessage, sender: string, isOwn: boolean): string {
  const { type, text: content, channelType } = message
  if (!isOwn) return `${sender}: ${previewText({ type, content, channelType })}`
  // Don't announce "Delivery unconfirmed" here: the confirmation usually arrives within moments.
  if (getDeliveryStatus(message) === 'pending') return chatText('cvSending')
  return [getDeliveryLabelKey(message), getDeliveryReasonKey(message)]
    .filter(Boolean)
    .map((key) => translate(key))
    .join('. ')
}
