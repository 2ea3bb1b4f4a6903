import { cacheRecord, getCachedRecord } from '@/core/recordCache'
import type { UnknownRecord } from '@/core/records'
import type { Conversation } from './record'

const keyOf = (conversationId: number) => `conversation ${conversationId}`

/**
 * Call this when the user taps a conversation in a list: the chat shows the list's data until it has loaded its own.
 */
export const rememberRow = ({ id, raw }: Conversation): void => cacheRecord({ ...raw, id: keyOf(id) })

/** The data that `rememberRow` has kept; empty if the chat wasn't opened from a list. */
export const rememberedRow = (conversationId: number): UnknownRecord => getCachedRecord(keyOf(conversationId))
