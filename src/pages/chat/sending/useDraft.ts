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
/** The words that wait for their answer, by draft. */
const leaving = shallowReactive(new Map<string, string>())

const markOf = (key: string) => `${key}:sent-after`

function write(key: string, typed: string): void {
  if (drafts.get(key) === typed) return
  drafts.set(key, typed)
  // At once: the app may be closed in the next moment.
  if (typed) return writeStored(key, typed)
  removeStored(key)
  removeStored(markOf(key))
}

/**
 * What follows the sent words in a text; undefined for one that was changed. Whoever types on while they are on their way
 * begins anew, also without a space. Afterwards "can" may have become "cannot".
 */
export function restAfter(sent: string, typed: string, isOnItsWay = false): string | undefined {
  const isLongerWord = !isOnItsWay && /^\w\w/.test(typed.slice(sent.length - 1))
  return typed.startsWith(sent) && !isLongerWord ? typed.slice(sent.length).trimStart() : undefined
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
  /** `isSlow`: replies are on their way for seconds after their answer. */
  constructor(
    private readonly key: string,
    private readonly isSlow: boolean,
  ) {}

  /** What follows these words in it; undefined when it doesn't begin with them. */
  restAfter(words: string): string | undefined {
    const isOnItsWay = this.isSlow || leaving.get(this.key) === words
    return restAfter(words, String(readStored(this.key) ?? '').trimStart(), isOnItsWay)
  }

  /** Drops a text that the server has. What was typed after it stays, and so does a text that was changed. */
  drop(sent: string): void {
    const rest = this.restAfter(sent)
    if (this.sent()?.typed === sent) this.unmark()
    if (rest !== undefined) write(this.key, rest)
    // Had the beginning arrived before, only the rest is on its way.
    const next = restAfter(sent, leaving.get(this.key) ?? '')
    if (next) leaving.set(this.key, next)
  }

  /** With these the draft begins. Missing when none of it can have gone out. */
  sent(): SentWords | undefined {
    const mark = readStored(markOf(this.key)) as SentWords | undefined
    return mark && this.restAfter(mark.typed) !== undefined ? mark : undefined
  }
  mark(words: SentWords): void {
    writeStored(markOf(this.key), words)
  }
  unmark(): void {
    removeStored(markOf(this.key))
  }

  /** Keeps what was typed on right behind words on their way from passing for the end of the last one. */
  setApart(words: string): void {
    const next = this.restAfter(words)
    if (next && restAfter(words, words + next) === undefined) write(this.key, `${words}\n${next}`)
  }

  /** Shows its words as being sent, on all pages of the conversation. Other tabs wait for it. */
  async leave<Result>(words: string, sending: () => Promise<Result>): Promise<Result> {
    leaving.set(this.key, words)
    const endTurn = await takeTurn(this.key, patience)
    try {
      return await sending()
    } catch (failure) {
      this.setApart(leaving.get(this.key) ?? '')
      throw failure
    } finally {
      leaving.delete(this.key)
      endTurn?.()
    }
  }
}

// After a reload nobody knows any more which words were on their way.
globalThis.addEventListener?.('pagehide', () => {
  for (const [key, words] of leaving) new OwnDraft(key, false).setApart(words)
})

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
      set: (typed) => write(key.value, typed),
    }),
    leaving: computed(() => leaving.has(key.value)),
    own: (isSlow = false) => new OwnDraft(key.value, isSlow),
  }
}
