import { shallowReactive } from 'vue'
import { recordOf, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { randomUuid } from '@/platform/randomUuid'
import { onStoredElsewhere, readStored, removeStored, writeStored } from '@/platform/storage'
import { takeTurn } from '@/platform/tabLock'

/** Where the draft of a conversation is kept. It names tenant and staff member: nobody else finds it. */
export function draftKeyOf(conversationId: number): string {
  const { apiBase, productCode } = sessionStore
  const user: UnknownRecord = { ...sessionStore.user }
  const manager = recordOf(user.manager)
  const tenant = user.currentTenantId || user.tenantId || manager.tenantId || ''
  const staff = manager.ID || manager.id || user.ID || user.id || ''
  const place = [encodeURIComponent(apiBase), encodeURIComponent(productCode), tenant, staff, conversationId]
  return `vizozedar:draft:${place.join(':')}`
}

/** Words for which Send was pressed, until the server has them for certain. */
export interface Reply {
  /** By which the server knows it, where it takes one. */
  id: string
  text: string
  /** The message that it quotes. */
  quotedId?: number | undefined
  /** The newest message when it left. Missing: it hasn't. */
  after?: number | undefined
  /** When its answer was lost. */
  lostAt?: number | undefined
}

/** How long another tab is waited for, in milliseconds. */
const patience = 30_000

/**
 * What one staff member has written in one conversation. It outlives the page, the app and a lost connection, and is the
 * same on all pages and in all tabs.
 */
export class Outbox {
  /** What stands in the composer. */
  draft = ''
  /** In the order in which they were entered. Only the first can have left. */
  replies: readonly Reply[] = []
  /** They are on their way. */
  busy = false
  /** What became of the first of them, or of those that are in the composer again. */
  error = ''

  constructor(readonly key: string) {}

  /** Only one tab sends. */
  takeTurn = () => takeTurn(this.key, patience)

  /** Another tab may have changed it. */
  read() {
    this.draft = String(readStored(this.key) ?? '')
    this.take((readStored(`${this.key}:outbox`) ?? []) as readonly Reply[])
  }
  private take(replies: readonly Reply[]) {
    if (replies[0]?.id !== this.replies[0]?.id) this.error = ''
    this.replies = replies
  }

  type(draft: string) {
    this.draft = draft
    // At once: the app may be closed in the next moment.
    if (draft) writeStored(this.key, draft)
    else removeStored(this.key)
  }

  private write(edit: (replies: readonly Reply[]) => readonly Reply[]) {
    this.read()
    this.take(edit(this.replies))
    if (this.replies.length) writeStored(`${this.key}:outbox`, this.replies)
    else removeStored(`${this.key}:outbox`)
  }
  add(reply: Reply) {
    this.write((replies) => [...replies, reply])
  }
  change(id: string, change: Partial<Reply>) {
    this.write((replies) => replies.map((one) => (one.id === id ? { ...one, ...change } : one)))
  }
  remove(id: string) {
    this.write((replies) => replies.filter((one) => one.id !== id))
  }
  has(id: string): boolean {
    return this.replies.some((one) => one.id === id)
  }

  /** What surely hasn't gone out can be corrected like any other text. It stands before what was typed meanwhile. */
  giveBack() {
    this.read()
    const unsent = this.replies.filter(({ after }) => after === undefined).map(({ text }) => text)
    if (!unsent.length) return
    this.type([...unsent, this.draft].filter(Boolean).join('\n'))
    this.write((replies) => replies.filter(({ after }) => after !== undefined))
  }
}

const known = new Map<string, Outbox>()

export function outboxOf(key: string): Outbox {
  const before = known.get(key)
  if (before) return before
  const stored = new Outbox(key)
  stored.read()
  takeOver(stored)
  const outbox = shallowReactive(stored)
  known.set(key, outbox)
  for (const part of [key, `${key}:outbox`]) onStoredElsewhere(part, () => outbox.read())
  // What the app was closed with goes out by another tap, if no other tab is at it.
  if (outbox.replies.length)
    void outbox.takeTurn().then((endTurn) => {
      outbox.giveBack()
      endTurn?.()
    })
  return outbox
}

/** An older version left words that may have gone out in the draft, with a mark that tells which they are. */
function takeOver(outbox: Outbox): void {
  const { typed, after } = recordOf(readStored(`${outbox.key}:sent-after`))
  const draft = outbox.draft.trimStart()
  removeStored(`${outbox.key}:sent-after`)
  if (typeof typed !== 'string' || !draft.startsWith(typed)) return
  const operations = [readStored(`${outbox.key}:native-send`)].flat().map(recordOf)
  const id = operations.find(({ body }) => body === typed)?.operationId
  outbox.add({ id: String(id ?? randomUuid()), text: typed, after: Number(after) })
  outbox.type(draft.slice(typed.length).trimStart())
}
