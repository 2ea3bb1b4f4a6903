import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { identityRevision } from '@/core/identityScope'
import { isRecord, recordOf, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { onStoredElsewhere, readStored, removeStored, writeStored } from '@/platform/storage'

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
/** Those whose reply waits for its answer. */
const leaving = shallowReactive(new Set<string>())

const markOf = (key: string) => `${key}:sent-after`

function write(key: string, typed: string): void {
  if (drafts.get(key) === typed) return
  drafts.set(key, typed)
  // At once: the app may be closed in the next moment.
  if (typed) return writeStored(key, typed)
  removeStored(key)
  removeStored(markOf(key))
}

/** The draft of one user, who may have signed out before his reply is answered. */
class OwnDraft {
  constructor(private readonly key: string) {}

  /** Drops a text that the server has. What was typed after it stays, and so does a text that was changed. */
  drop(sent: string): void {
    if (this.sentAfter(sent) !== undefined) this.unmark()
    const typed = drafts.get(this.key)?.trimStart() ?? ''
    const isLongerWord = /^\w\w/.test(typed.slice(sent.length - 1))
    if (typed.startsWith(sent) && !isLongerWord) write(this.key, typed.slice(sent.length).trimStart())
  }

  /** The newest message of before these words may have gone out. Missing when they certainly haven't. */
  sentAfter(typed: string): number | undefined {
    const mark = readStored(markOf(this.key))
    return isRecord(mark) && mark.typed === typed ? Number(mark.after) : undefined
  }
  mark(typed: string, after: number): void {
    writeStored(markOf(this.key), { typed, after })
  }
  unmark(): void {
    removeStored(markOf(this.key))
  }

  /** Shows it as being sent, on all pages of the conversation. */
  async leave<Result>(sending: () => Promise<Result>): Promise<Result> {
    leaving.add(this.key)
    try {
      return await sending()
    } finally {
      leaving.delete(this.key)
    }
  }
}

/** What stands in the composer, which outlives the page, the app and a lost connection. */
export function useDraft(conversationId: number) {
  const key = shallowRef('')
  watch(
    identityRevision,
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
    own: () => new OwnDraft(key.value),
  }
}
