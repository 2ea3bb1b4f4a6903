import { reactive, type Ref, ref, watch } from 'vue'
import { usePagedList } from '@/components/usePagedList'
import { useLoad } from '@/core/useLoad'
import { readCategories } from '@/domain/knowledge/categories'
import { type KnowledgeDocument, listDocuments } from '@/domain/knowledge/document'
import { onPageShow } from '@/platform/pages'
import { type FileFilter, noFilter } from './filter'
import { useUpload } from './useUpload'

const menu = 'knowledge'

/**
 * The files of a knowledge base as they are looked for, and the one on its way there. They outlive their tab: who reads
 * the wiki meanwhile finds all as it was.
 */
export function useFiles(baseId: string, search: Ref<string>) {
  /** The id of one; empty for all. */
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
  /** The last row near the screen. */
  let near: KnowledgeDocument | undefined
  const categories = useLoad((signal) => readCategories(baseId, signal), { menu })
  watch(
    () => categories.answer,
    (offered) => {
      const isGone = offered && category.value && !offered.some(({ value }) => value === category.value)
      if (isGone) choose('')
    },
  )

  // What was being processed may be ready by now.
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
