import { reactive, shallowRef } from 'vue'
import { errorText } from '@/core/answers'
import { isRecord, recordOf } from '@/core/records'
import { RequestError } from '@/core/requestError'
import { useWrite } from '@/core/useWrite'
import type { TemplateSendPayload } from '@/domain/whatsappTemplates/rendering'
import type { Conversation } from '../conversation'
import type { StaffMember } from '../rules/sender'
import type { Chat, Wish } from '../useChat'
import { useAttachments } from './useAttachments'
import { newestId, type Sent, UnconfirmedDelivery, useDelivery } from './useDelivery'
import { useReplies } from './useReplies'

interface ComposerOptions {
  chat: Chat
  conversation: () => Conversation
  staff: () => StaffMember
  /** Whether something may be sent at this very moment. */
  isOpen: () => boolean
}

/** All roads from the composer to the customer. */
export function useComposer({ chat, conversation, staff, isOpen }: ComposerOptions) {
  const about = () => conversation().title
  const delivery = useDelivery(chat, () => staff().id)

  /** Each reply uses up some of a service account's window. */
  const afterSending = (): Wish =>
    conversation().channelType === 'wechat_service_account' ? { detail: true } : {}

  const replies = useReplies({ chat, conversation, staff, isOpen, delivery, afterSending })
  const { quoted } = replies
  const files = useAttachments({ chat, isOpen, delivery, quoted, afterSending, about })

  /** Those that may have gone out, by what they were filled with. */
  const lostTemplates = shallowRef<readonly (Sent & { key: string; onArrival: () => void })[]>([])
  const forgetTemplate = (key: string) =>
    (lostTemplates.value = lostTemplates.value.filter((one) => one.key !== key))
  delivery.onArrival(
    () => lostTemplates.value,
    ({ key, onArrival }) => {
      forgetTemplate(key)
      onArrival()
    },
  )

  /**
   * Fails with the reason that the billing gives, where it refuses. `onArrival` is called when it turns out later that
   * the message has arrived all the same.
   */
  const template = useWrite(
    async ({ content, template: filled }: TemplateSendPayload, onArrival: () => void) => {
      const request = { conversationId: chat.id, content, msgType: 'template', template: filled } as const
      // The server stores it filled, so only the template's code is there again.
      const text = `"templateCode":${JSON.stringify(filled.templateCode)}`
      const key = text + filled.templateParamsJson
      const before = lostTemplates.value.find((one) => one.key === key)
      if (before && (await delivery.wasSent(before))) return true
      forgetTemplate(key)
      const sent = { key, text, after: newestId(chat.state.messages), onArrival }
      await delivery.send(request, sent).catch((failure: unknown) => {
        if (failure instanceof UnconfirmedDelivery) lostTemplates.value = [...lostTemplates.value, sent]
        throw new Error(denialOf(failure) ?? errorText(failure), { cause: failure })
      })
      void chat.catchUp()
      return true
    },
    { about },
  )

  return reactive({ ...replies, ...files, template })
}

function denialOf(failure: unknown): string | undefined {
  const body = failure instanceof RequestError && isRecord(failure.data) ? failure.data : {}
  const bodies = [body, recordOf(body.data)]
  const billing = bodies.map((one) => one.billing).find(isRecord)
  return typeof billing?.denyMessage === 'string' && billing.denyMessage ? billing.denyMessage : undefined
}
