import { reactive, ref, type Ref, watch } from 'vue'
import { documentApi } from '@/api/knowledge/documents'
import { useUnsaved } from '@/components/unsaved'
import { errorText } from '@/core/answers'
import { type Created, createOnce } from '@/core/createOnce'
import { useTask } from '@/core/useTask'
import { isUnconfirmed } from '@/core/useWrite'
import { pickFile } from '@/domain/attachments/pickFile'
import { type KnowledgeDocument, listDocuments } from '@/domain/knowledge/document'
import { findUploadProblem, readableFormats } from './upload'

interface Upload {
  name: string
  size: number
  /** Tells a corrected file from the one that was sent before, which is as long. */
  lastModified: number
  file: File
  category: string
  signal: AbortSignal
}

/** The file on its way to a knowledge base. `files` gives those that are shown, and `reload` reads them anew. */
export function useUpload(
  baseId: string,
  category: Ref<string>,
  files: () => readonly KnowledgeDocument[],
  reload: () => Promise<void>,
) {
  /** Its name; empty while there is none. */
  const name = ref('')
  const error = ref('')
  useUnsaved(() => name.value !== '')

  /**
   * By name and size. A file that is chosen again after a lost answer is looked for before it is sent, and others don't
   * wait for it.
   */
  const senders = new Map<string, (upload: Upload) => Promise<Created>>()
  const createSender = () =>
    createOnce(
      ({ file, category, signal }: Upload) => documentApi.uploadKnowledgeFile(baseId, file, category, signal),
      async () => {
        const { list } = await listDocuments(baseId, { page: 1, page_size: 100, source: 'file' })
        return list.map(({ id, fileName, size }) => ({ id, name: fileName, size }))
      },
    )

  let last: File | undefined
  // One whose answer was lost may have arrived all the same.
  watch(files, (shown, before) => {
    const isLast = ({ id, fileName, size }: KnowledgeDocument) =>
      fileName === last?.name && size === last.size && !before.some((file) => file.id === id)
    if (shown.some(isLast)) error.value = ''
  })

  // Whoever leaves the page gives the upload up.
  const task = useTask(
    async (signal) => {
      const chosenCategory = category.value
      const file = await pickFile({ extensions: readableFormats, signal })
      if (!file) return true
      const problem = findUploadProblem(file)
      if (problem) throw new Error(problem)
      last = file
      name.value = file.name
      const key = `${file.name} ${file.size}`
      const send = senders.get(key) ?? createSender()
      senders.set(key, send)
      const { size, lastModified } = file
      return send({ name: file.name, size, lastModified, file, category: chosenCategory, signal })
    },
    { menu: 'knowledge' },
  )

  async function choose() {
    error.value = ''
    try {
      await task.run()
    } catch (failure) {
      if (!isUnconfirmed(failure)) last = undefined
      // It stands above the list, which may be well.
      error.value = [name.value, errorText(failure)].filter(Boolean).join(': ')
    }
    const wasSent = name.value !== ''
    name.value = ''
    if (wasSent) await reload()
  }

  return reactive({ name, error, choose })
}
