import { computed, reactive, shallowRef } from 'vue'
import { inboxApi } from '@/api/inbox'
import { isRecord, recordOf } from '@/core/records'
import { RequestError } from '@/core/requestError'
import { useWrite } from '@/core/useWrite'
import type { TemplateSendPayload } from '@/domain/whatsappTemplates/rendering'
import type { Conversation } from '../conversation'
import type { ChatMessage } from '../messages/message'
import type { StaffMember } from '../rules/sender'
import type { Chat } from '../useChat'
import { draftKeyOf, outboxOf } from './outbox'
import { useAttachments } from './useAttachments'
import { newestId, noteAnswer, type Sent, unconfirmed, useDelivery } from './useDelivery'
import { useReplies } from './useReplies'

interface ComposerOptions {
  chat: Chat
  conversation: () => Conversation
  staff: () => StaffMember
  /** Whether the user may send something now. */
  isOpen: () => boolean
}

/** Everything that the user can send to the customer: texts, files and templates. */
export function useComposer({ chat, conversation, staff, isOpen }: ComposerOptions) {
  const about = () => conversation().title
  const delivery = useDelivery(chat, () => staff().id)
  // Computed, because another user may sign in, and each user has a separate outbox.
  const outbox = computed(() => outboxOf(draftKeyOf(chat.id)))
  const quoted = shallowRef<ChatMessage>()
  const replies = useReplies({ chat, outbox, quoted, conversation, staff, isOpen, delivery })
  const { sendReply } = replies
  const files = useAttachments({ chat, outbox, quoted, isOpen, sendReply, about })

  return reactive({ quoted, ...replies, ...files, template: useTemplate(chat, delivery, about) })
}

/**
 * Templates are sent from their own sheet. It stays open until the template is sent, and shows the error if that fails.
 */
function useTemplate(chat: Chat, delivery: ReturnType<typeof useDelivery>, about: () => string) {
  /** The previous attempt, with the values that the template was filled with. */
  let last: (Sent & { values: string }) | undefined
  return useWrite(
    async ({ content, template }: TemplateSendPayload) => {
      const after = newestId(chat.state.messages)
      last = { msgType: 'template', text: codeOf(template), after, values: template.templateParamsJson }
      const request = { conversationId: chat.id, content, msgType: 'template', template } as const
      noteAnswer(
        await inboxApi.sendMessage(request).catch((failure: unknown) => {
          // The user may have lost the right to reply. Then the sheet closes, and the chat says why.
          void chat.catchUp({ detail: true })
          throw denialOf(failure) ?? failure
        }),
      )
      void chat.catchUp()
      return true
    },
    {
      about,
      unconfirmedText: unconfirmed().message,
      findLost: async ({ template }) => {
        // Look for the lost message only if the user sends the same template with the same values again.
        if (last?.text !== codeOf(template) || last.values !== template.templateParamsJson) return undefined
        last.lostAt ??= Date.now()
        return (await delivery.wasSent(last)) || undefined
      },
    },
  )
}

/**
 * The part of a sent template by which the app finds it in the chat. The other parts depend on the filled-in values.
 */
const codeOf = ({ templateCode }: TemplateSendPayload['template']): string =>
  `"templateCode":${JSON.stringify(templateCode)}`

/** The server's reason if it refuses to send a template because of billing; undefined for other failures. */
function denialOf(failure: unknown): Error | undefined {
  const body = failure instanceof RequestError ? recordOf(failure.data) : {}
  const billing = [body, recordOf(body.data)].map((one) => one.billing).find(isRecord)
  const reason = billing?.denyMessage
  return typeof reason === 'string' && reason ? new Error(reason, { cause: failure }) : undefined
}
