import { computed, reactive, ref } from 'vue'
import { matchesSearch } from '@/core/matchesSearch'
import { useLoad } from '@/core/useLoad'

/**
 * A list that the server sends as a whole, not in pages. The app searches it while the user types. The result can be
 * passed to `PagedRows`.
 */
export function useWholeList<Row>(
  read: () => Promise<readonly Row[]>,
  {
    menu,
    textsOf,
  }: {
    menu: string
    /** The texts in which the search looks. */
    textsOf: (row: Row) => readonly string[]
  },
) {
  const stored = useLoad(read, { menu })
  const query = ref('')

  const all = computed(() => stored.answer ?? [])
  const list = computed(() => all.value.filter((row) => matchesSearch(query.value, ...textsOf(row))))

  return reactive({
    query,
    all,
    list,
    /** The number of rows found; undefined until the list has loaded. */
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
