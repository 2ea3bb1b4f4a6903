import { reactive, type Ref, ref, watch } from 'vue'
import { usePagedList } from '@/components/usePagedList'
import { useLoad } from '@/core/useLoad'
import { type KnowledgeDocument, listDocuments } from '@/domain/knowledge/document'
import { onPageShow } from '@/platform/pages'
import { readCategories } from '../categories'
import { type FileFilter, noFilter } from './filter'
import { useUpload } from './useUpload'

const menu = 'knowledge'

/**
 * The files of a knowledge base with search, filter and upload. Call this in the page: a tab would lose all this when
 * the user opens another tab.
 */
export function useFiles(baseId: string, search: Ref<string>) {
  /** The id of the chosen category. Empty for all files. */
  const category = ref('')
  const filter = ref<FileFilter>(noFilter)

  function choose(id: string, chosen = filter.value) {
    category.value = id
    filter.value = chosen
    void list.load()
  }

  const list = usePagedList(
    async ({ page, signal }) => {
      const query = {
        page,
        page_size: 20,
        keyword: search.value.trim(),
        tag_ids: category.value,
        ...filter.value,
      }
      return listDocuments(baseId, query, signal)
    },
    { menu, filter: () => [search.value.trim(), category.value, filter.value] },
  )
  /** The lowest row that the user has seen. A reload reads the list only up to about this row. */
  let near: KnowledgeDocument | undefined
  const categories = useLoad((signal) => readCategories(baseId, signal), { menu })
  watch(
    () => categories.answer,
    (offered) => {
      const isGone = offered && category.value && !offered.some(({ value }) => value === category.value)
      if (isGone) choose('')
    },
  )

  // The server may have finished processing files, so load their states again.
  const reload = () => list.reload(() => near)
  const refresh = () => Promise.all([reload(), categories.load()])
  onPageShow(refresh)

  const upload = useUpload(baseId, category, () => list.list, reload)

  return reactive({
    category,
    filter,
    choose,
    list,
    see: (file: KnowledgeDocument) => void (near = file),
    categories,
    refresh,
    upload,
  })
}

export type Files = ReturnType<typeof useFiles>
