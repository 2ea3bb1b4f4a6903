import { cacheRecord, getCachedRecord } from '@/core/recordCache'
import type { UnknownRecord } from '@/core/records'
import type { Conversation } from './record'

const keyOf = (conversationId: number) => `conversation ${conversationId}`

/** A chat opens with what its row says, and the rest follows. Call it on the tap. */
export const foresee = ({ id, raw }: Conversation): void => cacheRecord({ ...raw, id: keyOf(id) })

/** Empty where the chat wasn't opened from a list. */
export const foreseen = (conversationId: number): UnknownRecord => getCachedRecord(keyOf(conversationId))
