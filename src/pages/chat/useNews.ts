import { useGathered } from '@/components/useGathered'
import { useLiveSocket } from '@/components/useLiveSocket'
import type { SocketFrame } from '@/core/messageSocket'
import { readId, recordOf } from '@/core/records'
import { sessionStore } from '@/core/session'
import { isCustomerProfileEvent } from '@/domain/customers/contact'
import { isCustomerAvatarEvent } from '@/domain/customers/photo'
import type { Conversation } from './conversation'
import { applyNativeStatusUpdate } from './native/statusUpdate'
import { type Chat, everything, type Wish } from './useChat'
import type { useCustomer } from './useCustomer'

interface NewsOptions {
  chat: Chat
  conversation: () => Conversation
  customer: ReturnType<typeof useCustomer>
  /** Asks the server for missing results of replies through WeChat's native customer service. */
  checkNative: () => unknown
}

/**
 * In milliseconds. The first news cause a read at once, further news within this time only one more: the server also
 * sends the news about all other chats of the shop.
 */
const rhythm = 1000

/** Applies the server's news about the open chat and its customer. */
export function useNews({ chat, conversation, customer, checkNative }: NewsOptions) {
  const { contact, avatar } = customer
  const socket = useLiveSocket(hear, chat.id)

  let wanted: Wish = {}
  let readAt = -Infinity
  const readSoon = useGathered(
    () => {
      readAt = performance.now()
      void chat.catchUp(wanted)
      wanted = {}
    },
    () => readAt + rhythm - performance.now(),
  )
  function read(more: Wish) {
    wanted = { ...wanted, ...more }
    readSoon()
  }

  function hear({ type, content }: SocketFrame) {
    const { isNative, availability, channelType, completed } = conversation()
    const { conversationId, profileVersion, avatarVersion } = recordOf(content)
    if (type === 'auth_success') {
      // Changes from before the socket was connected weren't announced, so read everything again.
      void Promise.all([contact.load(), avatar.load()])
      void chat.catchUp(everything).then(checkNative)
    } else if (type === 'customer_profile_updated' && isCustomerProfileEvent(content, customer.id())) {
      contact.hear(Number(profileVersion))
      // The conversation also contains the customer's name, so read it again, too.
      read({ detail: true })
    } else if (type === 'customer_avatar_changed' && isCustomerAvatarEvent(content, customer.id())) {
      avatar.hear(Number(avatarVersion))
    } else if (type === 'message_status_update') {
      // Ignore news about other chats. In all other news, `conversationId` may be a different id, such as the channel's.
      if ((readId(conversationId) || chat.id) !== chat.id) return
      const tenantId = sessionStore.user?.tenantId
      const messages = isNative && applyNativeStatusUpdate(chat.state.messages, content, chat.id, tenantId)
      // The new status is taken from the news only for replies through WeChat's customer service that are already
      // shown. In all other cases, read it from the server.
      if (!messages) return read({ receipts: true })
      chat.state.messages = messages
      void checkNative()
    } else if (type === 'new_message') {
      // In the following cases, a new message can change whether the user is allowed to reply. So read the
      // conversation, too.
      const opens =
        completed ||
        availability.windowExpired ||
        chat.state.recordMissing ||
        channelType === 'wechat_service_account'
      read(opens ? { detail: true } : {})
    } else if (type === 'conversation_refresh') read({ detail: true, receipts: true })
    else if (type === 'conversation_read') read({ receipts: true })
  }

  return {
    /** Called each time the chat has been loaded. */
    listen: socket.open,
  }
}
