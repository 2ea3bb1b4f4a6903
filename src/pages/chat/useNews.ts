import { useLiveSocket } from '@/components/useLiveSocket'
import type { SocketFrame } from '@/core/messageSocket'
import { recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { partOf } from '@/domain/conversations/item'
import { isCustomerProfileEvent } from '@/domain/customers/contact'
import { isCustomerAvatarEvent } from '@/domain/customers/photo'
import { positiveId } from '@/domain/messages/message'
import { onPageHide, onPageShow } from '@/platform/pages'
import type { Conversation } from './conversation'
import { applyNativeStatusUpdate } from './native/statusUpdate'
import { type Chat, everything } from './useChat'
import type { useCustomer } from './useCustomer'

interface NewsOptions {
  chat: Chat
  conversation: () => Conversation
  customer: ReturnType<typeof useCustomer>
  /** Looks what became of replies on native accounts. */
  checkNative: () => unknown
}

/** What the server tells of the open chat and its customer by itself. */
export function useNews({ chat, conversation, customer, checkNative }: NewsOptions) {
  const { contact, avatar } = customer
  const socket = useLiveSocket(hear, chat.id)

  function hear({ type, content }: SocketFrame) {
    const { isNative, availability, channelType, completed } = conversation()
    const { conversationId, profileVersion, avatarVersion } = recordOf(content)
    if (type === 'auth_success') {
      // Also after the look that opened it: until now nobody heard of changes.
      void Promise.all([contact.load(), avatar.load()])
      void chat.catchUp(everything).then(checkNative)
    } else if (type === 'customer_profile_updated' && isCustomerProfileEvent(content, customer.id())) {
      contact.hear(Number(profileVersion))
      // The name stands in the conversation.
      void chat.catchUp({ detail: true })
    } else if (type === 'customer_avatar_changed' && isCustomerAvatarEvent(content, customer.id())) {
      avatar.hear(Number(avatarVersion))
    } else if ((positiveId(conversationId) ?? chat.id) !== chat.id) {
      // What happens in other chats is told as well. News that doesn't say where may be of this one.
      return
    } else if (type === 'message_status_update') {
      const { user } = sessionStore
      const tenantId = user?.tenantId ?? partOf({ ...user }, 'manager').tenantId
      const messages = isNative && applyNativeStatusUpdate(chat.state.messages, content, chat.id, tenantId)
      // The message may be on its way still, as it was before.
      if (!messages) return void chat.catchUp({ receipts: true })
      chat.state.messages = messages
      void checkNative()
    } else if (type === 'new_message') {
      // A customer who writes again opens the window for replies, and perhaps a chat that was completed.
      const opens =
        completed ||
        availability.windowExpired ||
        chat.state.recordMissing ||
        channelType === 'wechat_service_account'
      void chat.catchUp(opens ? { detail: true } : {})
    } else if (type === 'conversation_refresh') void chat.catchUp(everything)
    else if (type === 'conversation_read') void chat.catchUp({ receipts: true })
  }

  let isShown = false
  onPageShow(() => (isShown = true))
  onPageHide(() => (isShown = false))

  return {
    /** From the first look on that succeeds. A socket that has given up is opened anew. */
    listen() {
      if (isShown && !socket.hears) socket.open()
    },
  }
}
