import { computed, reactive, ref, watch } from 'vue'
import { identityRevision } from '@/core/identityScope'

/**
 * What the user types over the values of the server. Only touched fields are kept, so the server may be read anew at any
 * time: the others follow it, and nothing typed is lost.
 */
export function useEdits<Field extends string>(read: () => Readonly<Record<Field, string>>) {
  type Form = Readonly<Record<Field, string>>

  const typed = ref<Partial<Record<string, string>>>({})
  /** What the server holds since the last save, until it has been read again. */
  const saved = ref<Partial<Record<string, string>>>({})
  const answer = computed(read)
  watch(answer, () => (saved.value = {}), { flush: 'sync' })
  watch(identityRevision, () => (typed.value = {}), { flush: 'sync' })

  const stored = computed((): Form => ({ ...answer.value, ...saved.value }))
  const form = computed((): Form => ({ ...stored.value, ...typed.value }))

  const without = (sent: Form) =>
    Object.fromEntries(Object.entries(typed.value).filter(([field, text]) => text !== sent[field as Field]))

  return reactive({
    form,
    /** What the user touched. The rest is the server's. */
    typed,
    isChanged: computed(() => Object.keys(without(stored.value)).length > 0),
    set: (field: Field, text: string) => void (typed.value = { ...typed.value, [field]: text }),
    /** The server has taken these values. What was typed meanwhile is still to be saved. */
    settle(sent: Form) {
      saved.value = sent
      typed.value = without(sent)
    },
  })
}
