import type { UnknownRecord } from '@/core/records'
import type { assistantTexts } from './texts'

/** A text of the panel, without the beginning "mobile.". */
export type AssistantTextKey = keyof typeof assistantTexts

/** One row of the conversation. */
export interface AssistantMessage {
  messageId: string
  role: 'user' | 'assistant'
  /** The assistant writes a small markdown dialect. */
  content: string
  /** "streaming" while the reply arrives, then "completed", "interrupted" or "error"; rows of the past have the server's. */
  status: string
  progress?: 'assistantThinking' | 'assistantUsingTools'
  failure?: AssistantTextKey
  /** The question behind a reply that was received here, to ask it again. */
  retryQuery?: string
  /** Set on rows of the past. */
  anchor?: string
}

/** One conversation of the past. */
export interface AssistantSession {
  sessionId: string
  title: string
  /** Milliseconds; 0 when the server named none. */
  updatedAtUnixMs: number
  createdAtUnixMs: number
}

/** One event of a reply that is being received. */
export interface AssistantStreamEvent {
  /** Empty when the server gave none. */
  id: string
  type: string
  data: UnknownRecord
}

/** Something that the assistant may only do once the user agrees. */
export interface PendingApproval {
  pendingId: string
  summary: string
  target: string
  /** What the tool would be called with: an object or a list. */
  arguments: object | undefined
}
