import { reactive, type Ref, ref, watch } from 'vue'
import { documentApi } from '@/api/knowledge/documents'
import { usePagedList } from '@/components/usePagedList'
import { errorText } from '@/core/answers'
import { createOnce } from '@/core/createOnce'
import { useLoad } from '@/core/useLoad'
import { useTask } from '@/core/useTask'
import { pickFile } from '@/domain/attachments/pickFile'
import { readCategories } from '@/domain/knowledge/categories'
import { type KnowledgeDocument, listDocuments } from '@/domain/knowledge/document'
import { onPageShow } from '@/platform/pages'
import { type FileFilter, noFilter } from './filter'
import { findUploadProblem, readableFormats } from './upload'

const menu = 'knowledge'

interface SentFile {
  name: string
  size: number
  /** The ids of the files that were there already. */
  before?: string[]
}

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

  /** The name of the file that is sent. */
  const uploading = ref('')
  const uploadError = ref('')
  let sent: SentFile | undefined
  // One whose answer was lost may have arrived all the same.
  watch(
    () => list.list,
    (files) => {
      const { name, size, before } = sent ?? {}
      const isSent = (file: KnowledgeDocument) => file.fileName === name && file.size === size
      if (before && files.some((file) => isSent(file) && !before.includes(file.id))) uploadError.value = ''
    },
  )
  // Whoever leaves the page gives the upload up.
  const task = useTask(
    async (signal) => {
      const chosenCategory = category.value
      sent = undefined
      const file = await pickFile({ extensions: readableFormats, signal })
      if (!file) return true
      const problem = findUploadProblem(file)
      if (problem) throw new Error(problem)
      const { name, size } = file
      uploading.value = name
      const own: SentFile = { name, size }
      sent = own
      const create = createOnce(
        () => documentApi.uploadKnowledgeFile(baseId, file, chosenCategory, signal),
        async () => {
          const newest = { page: 1, page_size: 100, source: 'file' }
          const { list: files } = await listDocuments(baseId, newest)
          own.before ??= files.map(({ id }) => id)
          return files.map((one) => ({ id: one.id, name: one.fileName, size: one.size }))
        },
      )
      return create({ name, size })
    },
    { menu },
  )

  async function upload() {
    uploadError.value = ''
    try {
      await task.run()
    } catch (failure) {
      uploadError.value = errorText(failure)
    }
    const wasSent = uploading.value !== ''
    uploading.value = ''
    if (wasSent) await reload()
  }

  return reactive({
    category,
    filter,
    choose,
    list,
    see: (file: KnowledgeDocument) => void (near = file),
    categories,
    refresh,
    uploading,
    uploadError,
    upload,
  })
}

export type Files = ReturnType<typeof useFiles>
