import { computed, type Ref, shallowReactive, watch } from 'vue'
import { askBeforeReload } from '@/components/unsaved'
import { getIdentityScope } from '@/core/identityScope'
import { useWrite } from '@/core/useWrite'
import { storeFile } from '@/domain/attachments/storeFile'
import { renamePhoto } from '@/domain/attachments/upload'
import type { ChatMessage } from '@/domain/messages/message'
import { translate } from '@/i18n/translate'
import { readFileType } from '@/platform/fileType'
import { shrinkPicture } from '@/platform/shrinkPicture'
import type { Chat, Wish } from '../useChat'
import type { Sent, useDelivery } from './useDelivery'

interface Attachment extends Sent {
  msgType: 'image' | 'audio'
  picked: File
  /** As it is uploaded. */
  content?: File
  /** Where it lies since it was uploaded. */
  text: string
}

/** What couldn't be sent, by chat: nobody has to say or photograph it again, also when the chat was left meanwhile. */
const kept = shallowReactive(new Map<number, readonly Attachment[]>())
watch(getIdentityScope, () => kept.clear(), { flush: 'sync' })
const onTheirWay = new Set<Attachment>()
askBeforeReload(() => onTheirWay.size > 0 || [...kept.values()].some(({ length }) => length > 0))

/** Large files on slow connections. */
const uploadTimeout = 300_000

interface AttachmentOptions {
  chat: Chat
  isOpen: () => boolean
  delivery: ReturnType<typeof useDelivery>
  quoted: Readonly<Ref<ChatMessage | undefined>>
  /** What to read anew once something was sent. */
  afterSending: () => Wish
  /** Who gets them. */
  about: () => string
}

/** Photos and voice messages on their way to the customer. */
export function useAttachments({ chat, isOpen, delivery, quoted, afterSending, about }: AttachmentOptions) {
  const unsent = computed(() => kept.get(chat.id) ?? [])
  const forget = (attachment: Attachment) =>
    kept.set(
      chat.id,
      unsent.value.filter((one) => one !== attachment),
    )

  const file = useWrite(
    async (attachment: Attachment) => {
      const scope = getIdentityScope()
      forget(attachment)
      onTheirWay.add(attachment)
      try {
        await deliver(attachment, scope)
      } catch (failure) {
        if (attachment.content && getIdentityScope() === scope)
          kept.set(chat.id, [...unsent.value, attachment])
        throw failure
      } finally {
        onTheirWay.delete(attachment)
      }
      return true
    },
    { about },
  )

  async function deliver(attachment: Attachment, scope: number): Promise<void> {
    const { picked, msgType } = attachment
    attachment.content ??= msgType === 'image' ? await readPicture(picked) : picked
    // Choosing and uploading take a while: may the customer still be answered?
    await chat.catchUp({ detail: true })
    if (!isOpen()) throw new Error('mobile.sendFailed')
    attachment.text ||= await storeFile(attachment.content, uploadTimeout)
    // Nothing goes out in the name of somebody who has signed in meanwhile.
    if (getIdentityScope() !== scope) return
    if (!isOpen()) throw new Error('mobile.sendFailed')
    if (attachment.lostAt && (await delivery.wasSent(attachment))) return
    await delivery.send({ conversationId: chat.id, content: attachment.text, msgType }, attachment)
    void chat.catchUp(afterSending())
  }
  function settle(attachment: Attachment) {
    forget(attachment)
    dropNotice()
  }
  // Also those of a page that was left. What the server has by now isn't sent again.
  delivery.onArrival(() => unsent.value.filter(({ text }) => text), settle)
  watch(
    unsent,
    (waiting) => {
      if (waiting.length && !file.busy) file.error ||= translate('mobile.sendFailed')
    },
    { immediate: true },
  )
  /** What is said of files that still wait stays. */
  function dropNotice() {
    if (!unsent.value.length) file.error = ''
  }

  async function attach(attachment: Attachment): Promise<boolean> {
    if (!mayAttach()) return false
    const { error } = file
    const isSent = await file.run(attachment)
    // That this one was sent doesn't change why the others weren't.
    if (unsent.value.length && !file.error) file.error = error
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

  return {
    file,
    dropNotice,
    mayAttach,
    sendFile: (picked: File, msgType: Attachment['msgType']) => attach({ picked, msgType, text: '' }),
    /** What couldn't be sent, and waits for another try. */
    unsent,
    retryFiles,
    dropFiles: () => {
      kept.delete(chat.id)
      dropNotice()
    },
  }
}

const pictureLimits = { side: 2048, bytes: 5 * 1024 * 1024 }

/** Small enough for a phone's connection, and of a kind that the customer's phone can show. */
async function readPicture(picked: File): Promise<File> {
  const picture = await shrinkPicture(picked, pictureLimits)
  const type = await readFileType(picture)
  if (!/^image\/(jpeg|png|gif|webp)$/.test(type)) throw new Error('mobile.camp.mediaInvalid')
  return renamePhoto(picture)
}
