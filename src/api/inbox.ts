import { checkBatch } from '@/core/batchAnswer'
import { recordOf } from '@/core/records'
import { goHttp, type RequestOptions } from '@/core/request'
import { sessionStore } from '@/core/session'

export type Ownership = 'mine' | 'unassigned' | 'all'

export interface ConversationQuery {
  type: Ownership
  /** Empty for all channels. */
  channelType: string
  includeSummary: boolean
  page: number
  pageSize: number
  msgSortAsc?: boolean
  date?: string | undefined
  channelKeyword?: string | undefined
  serviceMode?: 'human' | 'ai' | undefined
  serviceState?: 'handoff' | 'pending_reply' | undefined
  lifecycle?: 'completed' | 'active' | 'all'
  labelIds?: number[] | undefined
  'currentManagerIds[]'?: number[] | undefined
  adReferralSourceIds?: number[] | undefined
}

interface NameSearch {
  keyword: string
  type: Ownership
  channelType: string
  page: number
  pageSize: number
}

export interface AssignmentTargetChoice {
  targetType: 'team' | 'member'
  targetTeamId?: number
  targetManagerId?: number
}

interface MessageQuery {
  conversationId: number
  /**
   * The id of a message. `getMessageList` returns older messages than this one, or the newest if it is 0.
   * `getNewMessage` returns newer messages.
   */
  lastMessageId: number
  pageSize: number
  page: number
}

/** A message from the staff to a customer. */
export interface SendMessageRequest {
  conversationId: number
  content: string
  msgType: 'text' | 'image' | 'audio' | 'template' | 'email_reply'
  senderId?: number
  replyToMessageId?: number
  /** Identifies the reply, so that the server recognises a repeated request. */
  operationId?: string
  retryMessageId?: number
  template?: object
  emailReply?: { sourceMessageId: number; inlineImages: never[] }
}

/** Conversations and their messages. */
export const inboxApi = {
  getConversationList: (query: ConversationQuery, options?: RequestOptions) =>
    goHttp.get('/api/conversation/conversationList', query, options),
  listMsgByContent: (body: NameSearch & { channelKeyword: string; date: string }, options?: RequestOptions) =>
    goHttp.ask('/api/conversation/listMsgByContent', body, options),
  listConversationByCustomerName: (body: NameSearch, options?: RequestOptions) =>
    goHttp.ask('/api/conversation/listConversationByCustomerName', body, options),

  getConversationDetail: ({ ID }: { ID: number }, options?: RequestOptions) =>
    goHttp.ask('/api/conversation/detail', { ID, conversationId: ID }, options),
  getConversation: (query: { ID: number }, options?: RequestOptions) =>
    goHttp.get('/api/conversation/conversation', query, options),
  /** The server refuses this if `expectedVersion` or `lastCustomerMessageId` is out of date. */
  changeReception: (body: {
    conversationId: number
    action: 'complete' | 'reopen'
    expectedVersion: number
    lastCustomerMessageId: number
  }) => goHttp.put('/api/conversation/reception', body),
  updateConversationStatus: (body: { id: number; status: 'stopped' | 'open' }) =>
    goHttp.put('/api/conversation/updateStatus', body, { showMsg: true }),
  updateConversationPin: (body: { conversationId: number; pinned: boolean }) =>
    goHttp.put('/api/conversation/pin', body),

  /** Also marks the conversation as read if the user is looking at the app, unless `refresh` is false. */
  getMessageList: (query: MessageQuery & { refresh?: false }, options?: RequestOptions) =>
    goHttp.get('/api/chatMessage/chatMessagePreList', { refresh: hasAttention(), ...query }, options),
  getNewMessage: (query: MessageQuery, options?: RequestOptions) =>
    goHttp.get('/api/chatMessage/chatMessageList', query, options),
  sendMessage: (payload: SendMessageRequest, options?: RequestOptions) =>
    goHttp.post(
      '/api/chatMessage/chatMessage',
      { ...senderOf(), ...payload },
      { ...options, returnFullResponse: true, check: assertCode },
    ),
  getNativeKfSendResult: (query: { conversationId: number; operationId: string }) =>
    goHttp.get('/api/chatMessage/wechatKfNativeSendResult', query, {
      returnFullResponse: true,
      timeout: 8000,
    }),

  getAssignmentTargets: () => goHttp.get('/api/conversation/assignmentTargets', {}),
  assignConversations: async (conversationIds: number[], target: AssignmentTargetChoice): Promise<void> => {
    const { targetType, targetTeamId, targetManagerId } = target
    const body = {
      ...target,
      ...(targetType === 'member' && targetManagerId && { userIds: [targetManagerId] }),
      ...(targetType === 'team' && targetTeamId && { teamIds: [targetTeamId] }),
    }
    const [conversationId] = conversationIds
    // The request may succeed although some conversations weren't reassigned, so check the answer.
    const options = { check: checkBatch }
    if (conversationIds.length === 1)
      await goHttp.put(
        '/api/conversation/assign',
        { ...body, conversationId, id: conversationId },
        { ...options, showMsg: true },
      )
    else await goHttp.put('/api/conversation/batchAssign', { ...body, conversationIds }, options)
  },

  updateAITranslate: (body: { id: number; aiTranslate: boolean; targetLanguage: string }) =>
    goHttp.put('/api/conversation/updateAITranslate', body, { showMsg: true }),
  getMsgTranslate: (body: { msgId: number; targetLanguage: string }) =>
    goHttp.post('/api/chatMessage/aiTranslate', body),
  getConversationServiceSummary: (conversationId: number, options?: RequestOptions) =>
    goHttp.get(
      '/api/conversation/serviceSummary',
      { conversationId, includeHistory: true, historyLimit: 30 },
      options,
    ),
  switchConversationServiceSummary: (conversationId: number, enabled: boolean) =>
    goHttp.put('/api/conversation/serviceSummarySwitch', { conversationId, enabled, roundThreshold: 10 }),
}

/**
 * An answer without a `code` may come from a proxy that has stopped the message. This error makes the caller look in the
 * chat whether the message was sent.
 */
function assertCode(answer: unknown): void {
  if (recordOf(answer).code == null) throw new Error('mobile.emptyResponse')
}

/** Whether the user is looking at the app. Otherwise the server must not mark the messages as read. */
const hasAttention = () => !document.hidden && document.hasFocus()

function senderOf(): { senderId?: number } {
  const senderId = Number(sessionStore.user?.ID)
  return senderId ? { senderId } : {}
}
