import { computed, type Ref, watch } from 'vue'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { useWrite } from '@/core/useWrite'
import { storeFile } from '@/domain/attachments/storeFile'
import { renamePhoto } from '@/domain/attachments/upload'
import { readFileType } from '@/platform/fileType'
import { randomUuid } from '@/platform/randomUuid'
import { shrinkPicture } from '@/platform/shrinkPicture'
import type { ChatMessage } from '../messages/message'
import { chatText } from '../texts'
import type { Chat } from '../useChat'
import type { Outbox, Reply, UnsentFile } from './outbox'

interface AttachmentOptions {
  chat: Chat
  outbox: Readonly<Ref<Outbox>>
  /** Whether the user may send something now. */
  isOpen: () => boolean
  quoted: Readonly<Ref<ChatMessage | undefined>>
  sendReply: (reply: Reply) => void
  /** The name of the customer, for failures that are shown after the chat was left. */
  about: () => string
}

/**
 * Uploads photos and voice messages, then sends the address of the file like any other reply. A file that can't be
 * uploaded or sent stays above the composer, so that the user needn't take the photo or record the message again.
 */
export function useAttachments({ chat, outbox, isOpen, quoted, sendReply, about }: AttachmentOptions) {
  const upload = useWrite(
    async ({ id, msgType, text, file }: UnsentFile) => {
      const own = outbox.value
      const scope = getIdentityScope()
      const content = file && msgType === 'image' ? await readPicture(file) : file
      own.keepFile({ id, msgType, text, ...(content && { file: content }) })
      // Choosing a file takes a while. Check whether the user may still reply.
      await chat.catchUp({ detail: true })
      if (!isOpen()) throw new Error('mobile.sendFailed')
      const address = content ? await storeFile(content) : text
      // Fails if another user has signed in meanwhile, so that nothing is sent in that user's name.
      assertIdentityScope(scope)
      own.dropFile(id)
      sendReply({ id, msgType, text: address })
      return true
    },
    // While another page of the same chat uploads a file, this page is busy, too.
    { about, record: () => ['files', outbox.value.key] },
  )

  /**
   * Why a file wasn't sent. After the user has left the chat and returned, the reason is no longer known, so a general
   * error is shown.
   */
  const fileError = computed(() => {
    const isWaiting = outbox.value.files.length > 0 && !upload.busy && !outbox.value.error
    return upload.error || (isWaiting ? chatText('sendFailed') : '')
  })
  watch(
    () => outbox.value.files.length,
    (count) => {
      if (!count) upload.error = ''
    },
  )

  /** A reply that quotes a message can only be text. */
  const quoteRule = () => chatText('chatQuoteTextOnly')
  function mayAttach(): boolean {
    if (quoted.value) upload.error = quoteRule()
    return !quoted.value
  }
  watch(quoted, () => {
    if (upload.error === quoteRule()) upload.error = ''
  })

  return {
    upload,
    fileError,
    files: computed(() => outbox.value.files),
    mayAttach,
    sendFile: (file: File, msgType: UnsentFile['msgType']) =>
      upload.run({ id: randomUuid(), msgType, text: '', file }),
    retryFile(file: UnsentFile) {
      if (!mayAttach()) return
      // The file is sent again, so remove its error. But if there are unsent replies, keep the error: it is about them.
      if (!outbox.value.replies.length) outbox.value.error = ''
      void upload.run(file)
    },
    dropFile: (id: string) => outbox.value.dropFile(id),
  }
}

const pictureLimits = { side: 2048, bytes: 5 * 1024 * 1024 }

/** Makes a picture small enough for a phone's connection. Fails if the customer's phone couldn't show its format. */
async function readPicture(picked: File): Promise<File> {
  const picture = await shrinkPicture(picked, pictureLimits)
  const type = await readFileType(picture)
  if (!/^image\/(jpeg|png|gif|webp)$/.test(type)) throw new Error('mobile.camp.mediaInvalid')
  return renamePhoto(picture)
}
