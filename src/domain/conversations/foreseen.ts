import { cacheRecord, getCachedRecord } from '@/core/recordCache'
import { type ConversationItem, getConversationId } from './item'

const keyOf = (conversationId: number) => `conversation ${conversationId}`

/** A chat opens with what its row says, and the rest follows. Call it on the tap. */
export const foresee = (row: ConversationItem): void =>
  cacheRecord({ ...row, id: keyOf(getConversationId(row)) })

/** Empty where the chat wasn't opened from a list. */
export const foreseen = (conversationId: number): ConversationItem => getCachedRecord(keyOf(conversationId))
