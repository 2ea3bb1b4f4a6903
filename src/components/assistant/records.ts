import type { UnknownRecord } from '@/core/records'
import type { assistantTexts } from './texts'

/** The key of one of the assistant's texts, without the prefix "mobile.". */
export type AssistantTextKey = keyof typeof assistantTexts

export interface AssistantMessage {
  messageId: string
  role: 'user' | 'assistant'
  /** Replies contain simple Markdown. */
  content: string
  /**
   * "streaming" while the reply arrives, then "completed", "interrupted" or "error". Past messages have the status that
   * the server has stored.
   */
  status: string
  progress?: 'assistantThinking' | 'assistantUsingTools'
  failure?: AssistantTextKey
  /** The question that led to the reply, for a retry. Past messages have none. */
  retryQuery?: string
  /** A part of the id of the message's HTML element. Only past messages have it. */
  anchor?: string
}

/** A past conversation. */
export interface AssistantSession {
  sessionId: string
  title: string
  /** In milliseconds; 0 if the server sent none. */
  updatedAtUnixMs: number
  createdAtUnixMs: number
}

/** One event of a reply that is being received. */
export interface AssistantStreamEvent {
  /** Empty if the server sent no id. */
  id: string
  type: string
  data: UnknownRecord
}

/** An action that the assistant carries out only if the user agrees. */
export interface PendingApproval {
  pendingId: string
  summary: string
  target: string
  /** The details of the action, such as the tags to add: an object or a list. */
  arguments: object | undefined
}
