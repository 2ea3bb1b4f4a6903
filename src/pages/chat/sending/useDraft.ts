import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { getIdentityScope } from '@/core/identityScope'
import { recordOf, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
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

/** One for all pages of a conversation: a reply may be on its way from one that was left while the next shows it. */
const drafts = shallowReactive(new Map<string, string>())
/** Those whose words wait for their answer. */
const leaving = shallowReactive(new Set<string>())
/** The text for which Send was last pressed, by draft, without what of it the server has. */
const entered = new Map<string, string>()

const markOf = (key: string) => `${key}:sent-after`

function write(key: string, typed: string): void {
  if (drafts.get(key) === typed) return
  drafts.set(key, typed)
  if (restAfter(entered.get(key) ?? '', typed) === undefined) entered.delete(key)
  // At once: the app may be closed in the next moment.
  if (typed) return writeStored(key, typed)
  removeStored(key)
  removeStored(markOf(key))
}

/** What follows these words in a text, which begins a line or a word of its own; undefined when they were changed. */
export function restAfter(words: string, typed: string): string | undefined {
  const text = typed.trimStart()
  const rest = text.slice(words.length)
  return text.startsWith(words) && !/^\S/.test(rest) ? rest.trimStart() : undefined
}

/** Words that may have gone out. */
export interface SentWords {
  typed: string
  /** The newest message of before. */
  after: number
}

/** How long a reply from another tab is waited for, in milliseconds. */
const patience = 30_000

/** The draft of one user, who may have signed out before the reply is answered. */
export class OwnDraft {
  constructor(private readonly key: string) {}

  /** As it is stored, which another tab may have changed a moment ago. */
  private stored = () => String(readStored(this.key) ?? '')

  /** What follows these words in it; undefined when it doesn't begin with them. */
  restAfter = (words: string) => restAfter(words, this.stored())

  /**
   * What is typed on behind words that may have gone out begins a new line. Were "ok" to become "okthanks", nobody could
   * tell that the first half has arrived.
   */
  type(typed: string): void {
    const words = entered.get(this.key) ?? this.sent()?.typed
    const text = typed.trimStart()
    const isRunOn = words && text.startsWith(words) && restAfter(words, text) === undefined
    write(this.key, isRunOn ? `${words}\n${text.slice(words.length)}` : typed)
  }

  /** Send was pressed for this text. While other words are on their way, it follows them. */
  enter(typed: string): void {
    entered.set(this.key, typed)
  }
  /** What was entered and hasn't gone out, unless it was changed since. */
  entered(): string {
    const words = entered.get(this.key) ?? ''
    return this.restAfter(words) === undefined ? '' : words
  }
  /** Of what was entered, these words need no sending. */
  skip(sent: string): void {
    const rest = restAfter(sent, entered.get(this.key) ?? '')
    if (rest !== undefined) entered.set(this.key, rest)
  }

  /** Drops a text that the server has. What was typed after it stays, and so does a text that was changed. */
  drop(sent: string): void {
    this.skip(sent)
    write(this.key, this.restAfter(sent) ?? this.stored())
    // Last: a tab that still reads the old draft learns by it that the words may have gone out.
    if (this.marked()?.typed === sent) removeStored(markOf(this.key))
  }

  private marked = () => readStored(markOf(this.key)) as SentWords | undefined
  /** With these the draft begins. Missing when none of it can have gone out. */
  sent(): SentWords | undefined {
    const mark = this.marked()
    return mark && this.restAfter(mark.typed) !== undefined ? mark : undefined
  }
  mark(words: SentWords): void {
    writeStored(markOf(this.key), words)
  }
  /** These words haven't gone out, and are corrected like any other text. */
  unmark(words: string): void {
    removeStored(markOf(this.key))
    if (this.entered() === words) entered.delete(this.key)
  }

  /** Shows it as being sent, on all pages of the conversation. Other tabs wait for it. */
  async leave<Result>(sending: () => Promise<Result>): Promise<Result> {
    leaving.add(this.key)
    const endTurn = await takeTurn(this.key, patience)
    try {
      return await sending()
    } finally {
      leaving.delete(this.key)
      endTurn?.()
    }
  }
}

/** What stands in the composer, which outlives the page, the app and a lost connection. */
export function useDraft(conversationId: number) {
  const key = shallowRef('')
  watch(
    getIdentityScope,
    (_now, _before, onCleanup) => {
      const own = draftKeyOf(conversationId)
      const read = () => drafts.set(own, String(readStored(own) ?? ''))
      read()
      key.value = own
      // What was sent from another tab would wait here to be sent once more.
      onCleanup(onStoredElsewhere(own, read))
    },
    { immediate: true, flush: 'sync' },
  )
  return {
    text: computed({
      get: () => drafts.get(key.value) ?? '',
      set: (typed) => new OwnDraft(key.value).type(typed),
    }),
    leaving: computed(() => leaving.has(key.value)),
    own: () => new OwnDraft(key.value),
  }
}
