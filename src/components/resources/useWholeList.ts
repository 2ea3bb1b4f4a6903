import { computed, reactive, ref } from 'vue'
import { useLoad } from '@/core/useLoad'

/**
 * A list that the server gives as a whole: it is searched here, with every letter. It fits `PagedRows` like one that
 * comes by pages.
 */
export function useWholeList<Row>(
  read: () => Promise<readonly Row[]>,
  {
    menu,
    textsOf,
  }: {
    menu: string
    /** What a row is found by. */
    textsOf: (row: Row) => readonly string[]
  },
) {
  const stored = useLoad(read, { menu })
  const query = ref('')

  const all = computed(() => stored.answer ?? [])
  const list = computed(() => {
    const words = query.value.trim().toLocaleLowerCase()
    return all.value.filter((row) => textsOf(row).some((text) => text.toLocaleLowerCase().includes(words)))
  })

  return reactive({
    query,
    all,
    list,
    /** Of those that were found; undefined until the list is there. */
    total: computed(() => stored.answer && list.value.length),
    loading: computed(() => stored.loading && !stored.answer),
    error: computed(() => stored.error),
    failedAtEnd: false,
    ended: true,
    isEmpty: computed(() => stored.answer !== undefined && !list.value.length),
    load: () => stored.load(),
    retry: () => stored.load(),
  })
}
