import { computed } from 'vue'
import { customerApi } from '@/api/customers'
import { toCustomerContactSnapshot } from '@/domain/customers/contact'
import { pickCustomerAvatar } from '@/domain/customers/photo'
import { normalizeCustomerAvatar } from '@/domain/customers/photoAnswer'
import type { Conversation } from './conversation'
import type { Chat } from './useChat'
import { useNewest } from './useNewest'

/** The customer of a conversation, kept up to date with the server's news. Group chats have no customer. */
export function useCustomer(chat: Chat, conversation: () => Conversation) {
  const id = () => (conversation().isGroup ? 0 : conversation().customerId)
  const contact = useNewest(
    id,
    async (wanted) => toCustomerContactSnapshot(wanted, await customerApi.getCustomerBaseInfo(wanted)),
    ({ profileVersion }) => profileVersion,
  )
  const avatar = useNewest(
    id,
    async (wanted) => normalizeCustomerAvatar(wanted, await customerApi.getCustomer(wanted)),
    ({ avatarVersion }) => avatarVersion,
  )
  const photo = computed(() => pickCustomerAvatar(chat.state.detail, chat.state.record, avatar.value))
  return { id, contact, avatar, photo }
}
