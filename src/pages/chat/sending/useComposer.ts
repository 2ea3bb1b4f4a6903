import { computed, reactive, shallowRef, watch } from 'vue'
import { useUnsaved } from '@/components/unsaved'
import { errorText } from '@/core/answers'
import { uploadMultipart } from '@/core/multipart'
import { isRecord } from '@/core/records'
import { RequestError } from '@/core/requestError'
import { sameIdentity } from '@/core/useTask'
import { useWrite } from '@/core/useWrite'
import { readUploadedAddress, renamePhoto } from '@/domain/attachments/upload'
import type { ChatMessage } from '@/domain/messages/message'
import type { TemplateSendPayload } from '@/domain/whatsappTemplates/rendering'
import { translate } from '@/i18n/translate'
import { readFileType } from '@/platform/fileType'
import { onPageShow } from '@/platform/pages'
import { shrinkPicture } from '@/platform/shrinkPicture'
import type { Conversation } from '../conversation'
import { useNativeSend } from '../native/useNativeSend'
import { buildQuoteReference, isPersonalWechatChannel } from '../rules/quoting'
import type { StaffMember } from '../rules/sender'
import type { Chat, Wish } from '../useChat'
import { buildReplyPayload } from './reply'
import { UnconfirmedDelivery, useDelivery } from './useDelivery'
import { draftKeyOf, useDraft } from './useDraft'
import { useQuotedReplies } from './useQuotedReplies'

interface ComposerOptions {
  chat: Chat
  conversation: () => Conversation
  staff: () => StaffMember
  /** Whether something may be sent at this very moment. */
  isOpen: () => boolean
}

interface Attachment {
  msgType: 'image' | 'audio'
  picked: File
  /** As it is uploaded. */
  content?: File
  /** Where it lies since it was uploaded. */
  address?: string
}

/** Large files on slow connections. */
const uploadTimeout = 300_000

/** All roads from the composer to the customer. */
export function useComposer({ chat, conversation, staff, isOpen }: ComposerOptions) {
  const draft = useDraft(chat.id)
  const quoted = shallowRef<ChatMessage>()
  const replies = useDelivery(chat, () => staff().id, true)
  const others = useDelivery(chat, () => staff().id)
  const quotedReplies = useQuotedReplies(chat)
  const native = useNativeSend({
    chat,
    isEnabled: () => conversation().isNative,
    draftKey: () => draftKeyOf(chat.id),
    dropDraft: (sent) => draft.own().drop(sent),
    staffId: () => staff().id,
  })

  /** Each reply uses up some of a service account's window. */
  const afterSending = (): Wish =>
    conversation().channelType === 'wechat_service_account' ? { detail: true } : {}

  // The app was closed while the draft was being sent, or another page of the same chat was left.
  onPageShow(() => {
    const own = draft.own()
    const typed = draft.text.value.trim()
    const since = own.sentAfter(typed)
    if (since !== undefined) replies.resume(typed, since, () => own.drop(typed))
  })
  watch(draft.text, (typed) => {
    if (typed) return
    replies.forget()
    text.error = ''
  })

  const text = useWrite(async (typed: string, target: ChatMessage | undefined) => {
    const own = draft.own()
    const finish = () => {
      own.drop(typed)
      if (quoted.value === target) quoted.value = undefined
      text.error = ''
    }
    const { channelType, isGroup } = conversation()
    const { detail, messages } = chat.state
    const since = own.sentAfter(typed)
    if (since !== undefined) replies.resume(typed, since, finish)
    try {
      const quote = buildQuoteReference(target, messages, 'text', channelType, isGroup)
      const request = buildReplyPayload(typed, detail, messages, chat.id)
      const { replyToMessageId } = quote
      if (since === undefined) own.mark(typed, replies.newestId())
      await own.leave(() =>
        replyToMessageId && isPersonalWechatChannel(channelType)
          ? quotedReplies.send(request, replyToMessageId, finish, () => replies.wasSent(typed))
          : replies.send({ ...request, ...quote }, typed, finish),
      )
    } catch (failure) {
      if (since === undefined && !(failure instanceof UnconfirmedDelivery)) {
        // Nothing was sent for certain, so there is nothing to look for before the next try.
        own.unmark()
        replies.forget(typed)
      }
      throw explain(failure)
    }
    finish()
    // The message stands in the chat once the server lists it. Whether that works says nothing about the sending.
    void chat.catchUp(afterSending())
    return true
  })

  const file = useWrite(async (attachment: Attachment) => {
    const { picked, msgType } = attachment
    const isSameUser = sameIdentity()
    attachment.content ??= msgType === 'image' ? await readPicture(picked) : picked
    // Choosing and uploading take a while: may the customer still be answered?
    await chat.catchUp({ detail: true })
    if (!isOpen()) throw new Error('mobile.sendFailed')
    attachment.address ??= await upload(attachment.content)
    // Nothing goes out in the name of somebody who has signed in meanwhile.
    if (!isSameUser()) return true
    if (!isOpen()) throw new Error('mobile.sendFailed')
    const request = { conversationId: chat.id, content: attachment.address, msgType }
    await others.send(request, attachment.address, () => settle(attachment))
    void chat.catchUp(afterSending())
    return true
  })
  /** What couldn't be sent: nobody has to say or photograph it again. */
  const unsent = shallowRef<readonly Attachment[]>([])
  useUnsaved(() => unsent.value.length > 0)
  function settle(attachment: Attachment) {
    unsent.value = unsent.value.filter((one) => one !== attachment)
    if (!unsent.value.length) file.error = ''
  }

  /**
   * Fails with the reason that the billing gives, where it refuses. `onArrival` is called when it turns out later that
   * the message has arrived all the same.
   */
  const template = useWrite(
    async ({ content, template: filled }: TemplateSendPayload, onArrival: () => void) => {
      const request = { conversationId: chat.id, content, msgType: 'template', template: filled } as const
      // The server stores it filled, so only the template's code is there again.
      const shown = `"templateCode":${JSON.stringify(filled.templateCode)}`
      const key = shown + filled.templateParamsJson
      await others.send(request, shown, onArrival, key).catch((failure: unknown) => {
        throw new Error(denialOf(failure) ?? errorText(failure), { cause: failure })
      })
      void chat.catchUp()
      return true
    },
  )

  /** Tells whether the text has gone out. */
  async function sendText(): Promise<boolean> {
    const typed = draft.text.value.trim()
    if (!typed || draft.leaving.value || !isOpen()) return false
    if (!unsent.value.length) file.error = ''
    if (!conversation().isNative) return Boolean(await text.run(typed, quoted.value))
    await native.send(typed)
    return !draft.text.value
  }

  async function attach(attachment: Attachment): Promise<boolean> {
    if (!mayAttach()) return false
    const { error } = file
    const isSent = await file.run(attachment)
    const waiting = unsent.value.filter((one) => one !== attachment)
    unsent.value = isSent || !attachment.content ? waiting : [...waiting, attachment]
    // That this one was sent doesn't change why the others weren't.
    if (waiting.length && !file.error) file.error = error
    return isSent === true
  }

  async function retryFiles(): Promise<boolean> {
    let isAnySent = false
    for (const attachment of unsent.value) isAnySent = (await attach(attachment)) || isAnySent
    return isAnySent
  }

  /** Quotes go with words alone. */
  const quoteRule = () => translate('mobile.chatQuoteTextOnly')
  function mayAttach(): boolean {
    if (quoted.value) file.error = quoteRule()
    return !quoted.value
  }
  watch(quoted, () => {
    if (file.error === quoteRule()) file.error = ''
  })

  return reactive({
    draft: draft.text,
    quoted,
    text,
    file,
    template,
    native,
    sending: computed(() => text.busy || draft.leaving.value || native.sending),
    sendText,
    sendFile: (picked: File, msgType: Attachment['msgType']) => attach({ picked, msgType }),
    /** Sends again what couldn't be sent. Missing when there is nothing. */
    retryFiles: computed(() => (unsent.value.length ? retryFiles : undefined)),
    mayAttach,
  })
}

function denialOf(failure: unknown): string | undefined {
  const body = failure instanceof RequestError && isRecord(failure.data) ? failure.data : {}
  const bodies = [body, isRecord(body.data) ? body.data : {}]
  const billing = bodies.map((one) => one.billing).find(isRecord)
  return typeof billing?.denyMessage === 'string' && billing.denyMessage ? billing.denyMessage : undefined
}

function explain(failure: unknown): Error {
  if (failure instanceof UnconfirmedDelivery) return failure
  const reason = errorText(failure)
  const notSent = translate('mobile.sendFailed')
  return new Error(reason === notSent ? notSent : `${notSent}: ${reason}`, { cause: failure })
}

const pictureLimits = { side: 2048, bytes: 5 * 1024 * 1024 }

/** Small enough for a phone's connection, and of a kind that the customer's phone can show. */
async function readPicture(picked: File): Promise<File> {
  const picture = await shrinkPicture(picked, pictureLimits)
  const type = await readFileType(picture)
  if (!/^image\/(jpeg|png|gif|webp)$/.test(type)) throw new Error('mobile.camp.mediaInvalid')
  return renamePhoto(picture)
}

async function upload(content: File): Promise<string> {
  const address = readFileAddress(
    await uploadMultipart('/api/file/upload', content, { timeout: uploadTimeout }),
  )
  if (!address) throw new Error('mobile.requestFailed')
  return address
}

/** Uploads are answered in several shapes: a list, a list inside, one file, or its fields. */
function readFileAddress(answer: unknown): string | undefined {
  const fields = isRecord(answer) ? answer : {}
  const list = Array.isArray(answer) ? answer : fields.files
  const file: unknown = Array.isArray(list) ? list[0] : (fields.file ?? answer)
  if (!isRecord(file)) return readUploadedAddress(file)
  // Thumbnails have addresses, too.
  const { url, fileUrl } = file
  return readUploadedAddress({ data: { url, fileUrl, ...file } })
}
