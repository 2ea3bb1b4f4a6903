import { shallowReactive, watch } from 'vue'
import { askBeforeReload } from '@/components/unsaved'
import { getIdentityScope } from '@/core/identityScope'
import { sessionStore } from '@/core/session'
import { onStoredElsewhere, readAllStored, readStored, removeStored, writeStored } from '@/platform/storage'
import { takeTurn } from '@/platform/tabLock'

/**
 * The storage key for the draft of a conversation. It contains the tenant and the user, so that another user on the
 * same phone doesn't see the draft.
 */
export function draftKeyOf(conversationId: number): string {
  const { apiBase, productCode, user } = sessionStore
  const tenant = user?.currentTenantId || user?.tenantId || ''
  const staff = user?.ID ?? ''
  const place = [encodeURIComponent(apiBase), encodeURIComponent(productCode), tenant, staff, conversationId]
  return `vizozedar:draft:${place.join(':')}`
}

/** A message that the user has sent. It stays in the outbox until the server certainly has it. */
export interface Reply {
  /** A UUID. On some channels the request contains it, so that the server recognises a repeated request. */
  id: string
  /** The replies are sent in the order of these numbers. The outbox sets them. */
  at?: number
  msgType: 'text' | 'image' | 'audio'
  /** The typed words, or the address of the uploaded file. */
  text: string
  /** The id of the quoted message. */
  quotedId?: number | undefined
  /** The id of the newest message in the chat when the request was sent. Undefined if it hasn't been sent yet. */
  after?: number | undefined
  /**
   * The time at which the server's response was lost, as a timestamp in milliseconds. The server may have received the
   * message nevertheless.
   */
  lostAt?: number | undefined
  /** The id of the message in the chat, if the server's response contained it. */
  messageId?: number | undefined
}

/** A photo or voice message that isn't uploaded yet, or that was uploaded but couldn't be sent. */
export interface UnsentFile extends Pick<Reply, 'id' | 'text'> {
  msgType: 'image' | 'audio'
  /** Undefined once it is uploaded: then `text` is its address. */
  file?: File
}

/** How long a tab waits while another tab is sending a reply, in milliseconds. */
const patience = 30_000

/**
 * What one staff member has written in one conversation but the server doesn't have yet. The draft and the replies are
 * stored, and shared by all tabs. The files are lost when the app is closed.
 */
export class Outbox {
  /** The text in the composer. */
  draft = ''
  /** The files that aren't sent yet. They are shown above the composer, where the user can try again. */
  files: readonly UnsentFile[] = []
  /** In the order in which they are sent, one at a time: only the first can be on its way. */
  replies: readonly Reply[] = []
  /** Whether replies are being sent. */
  busy = false
  /** Why the first reply still waits, or why replies were moved back to the composer. */
  error = ''

  constructor(readonly key: string) {}

  /**
   * Only one tab sends at a time. Waits for as long as another tab sends one reply after another. Returns undefined if
   * the other tab has got no further for a while.
   */
  async takeTurn(): Promise<(() => void) | undefined> {
    for (;;) {
      const first = this.replies[0]?.id
      const endTurn = await takeTurn(this.key, patience)
      this.read()
      if (endTurn || this.replies[0]?.id === first) return endTurn
    }
  }

  /** Reads the draft and the replies from the storage again, because another tab may have changed them. */
  read() {
    this.draft = String(readStored(this.key) ?? '')
    const replies = readAllStored(this.keyOf('')) as Reply[]
    replies.sort((one, other) => (one.at ?? 0) - (other.at ?? 0))
    if (replies[0]?.id !== this.replies[0]?.id) this.error = ''
    this.replies = replies
  }

  type(draft: string) {
    this.draft = draft
    // Store every change at once, because the app may be closed at any moment.
    if (draft) writeStored(this.key, draft)
    else removeStored(this.key)
    this.forgetError()
  }

  /** The error says why something wasn't sent. If nothing waits any more, remove the error, too. */
  forgetError() {
    if (!this.draft.trim() && !this.files.length && !this.replies.length) this.error = ''
  }

  /**
   * Each reply has its own storage key. A browser tells a tab only a moment later what another tab has stored, so with a
   * common list, one tab could overwrite the reply that another tab has just added.
   */
  private keyOf = (id: string) => `${this.key}:outbox:${id}`

  add(reply: Reply) {
    const last = this.replies.at(-1)?.at ?? 0
    writeStored(this.keyOf(reply.id), { ...reply, at: Math.max(Date.now(), last + 1) })
    this.read()
  }
  change(id: string, change: Partial<Reply>) {
    const reply = readStored(this.keyOf(id))
    if (reply) writeStored(this.keyOf(id), { ...reply, ...change })
    this.read()
  }
  remove(id: string) {
    removeStored(this.keyOf(id))
    this.read()
  }
  has(id: string): boolean {
    return this.replies.some((one) => one.id === id)
  }

  keepFile(file: UnsentFile) {
    this.files = [...this.files.filter(({ id }) => id !== file.id), file]
  }
  dropFile(id: string) {
    this.files = this.files.filter((one) => one.id !== id)
    this.forgetError()
  }

  /**
   * Removes the unsent replies from the outbox, so that the user can correct them. Their texts are put before the draft
   * in the composer, their files above the composer. Replies that the server may have received stay in the outbox.
   */
  returnUnsent() {
    this.read()
    const unsent = this.replies.filter(({ after }) => after === undefined)
    if (!unsent.length) return
    const texts = unsent.flatMap(({ msgType, text }) => (msgType === 'text' ? text : []))
    this.type([...texts, this.draft].filter(Boolean).join('\n'))
    for (const { id, msgType, text } of unsent) if (msgType !== 'text') this.keepFile({ id, msgType, text })
    for (const { id } of unsent) this.remove(id)
  }
}

const known = new Map<string, Outbox>()
/** The outboxes that were opened since the user has signed in. What waited in them before isn't sent by itself. */
const opened = new Set<Outbox>()

export function outboxOf(key: string): Outbox {
  const outbox = known.get(key) ?? createOutbox(key)
  // The user signed out or closed the app before these replies were sent. Don't send them without a tap: move them back
  // to the composer. But wait first, because another tab may be sending them.
  if (!opened.has(outbox) && outbox.replies.some(({ after }) => after === undefined))
    void outbox.takeTurn().then((endTurn) => {
      outbox.returnUnsent()
      endTurn?.()
    })
  opened.add(outbox)
  return outbox
}

function createOutbox(key: string): Outbox {
  const outbox = shallowReactive(new Outbox(key))
  outbox.read()
  known.set(key, outbox)
  onStoredElsewhere(key, () => outbox.read())
  return outbox
}

askBeforeReload(() => [...known.values()].some(({ files }) => files.length > 0))
watch(
  getIdentityScope,
  () => {
    opened.clear()
    // Remove the previous user's files. Otherwise `askBeforeReload` would ask the next user about them.
    known.forEach((outbox) => (outbox.files = []))
  },
  { flush: 'sync' },
)
