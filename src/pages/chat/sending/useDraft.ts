import { ref, watch } from 'vue'
import { identityRevision } from '@/core/identityScope'
import { isRecord, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { readStored, removeStored, writeStored } from '@/platform/storage'

/** Where the draft of a conversation is kept. It names tenant and staff member: nobody else finds it. */
export function draftKeyOf(conversationId: number): string {
  const { apiBase, productCode } = sessionStore
  const user: UnknownRecord = { ...sessionStore.user }
  const manager = isRecord(user.manager) ? user.manager : {}
  const tenant = user.currentTenantId || user.tenantId || manager.tenantId || ''
  const staff = manager.ID || manager.id || user.ID || user.id || ''
  const place = [encodeURIComponent(apiBase), encodeURIComponent(productCode), tenant, staff, conversationId]
  return `vizozedar:draft:${place.join(':')}`
}

/** What stands in the composer, which outlives the page, the app and a lost connection. */
export function useDraft(conversationId: number) {
  let key = draftKeyOf(conversationId)
  const read = () => String(readStored(key) ?? '')
  const text = ref(read())

  // At once: the app may be closed in the next moment.
  watch(
    text,
    (typed) => {
      if (typed) writeStored(key, typed)
      else removeStored(key)
    },
    { flush: 'sync' },
  )
  watch(
    identityRevision,
    () => {
      key = draftKeyOf(conversationId)
      text.value = read()
    },
    { flush: 'sync' },
  )

  /**
   * For a text that is about to be sent: gives the function that drops the draft once the server has it, also when the
   * page has gone or somebody else has signed in. What was typed after it stays.
   */
  function watchOver(sent: string): () => void {
    const own = key
    return () => {
      if (own === key && text.value.trim() === sent) text.value = ''
      if (String(readStored(own) ?? '').trim() === sent) removeStored(own)
    }
  }

  return { text, watchOver }
}
