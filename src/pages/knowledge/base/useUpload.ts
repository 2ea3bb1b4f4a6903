import { reactive, ref, type Ref, watch } from 'vue'
import { documentApi } from '@/api/knowledge/documents'
import { useUnsaved } from '@/components/unsaved'
import { errorText } from '@/core/answers'
import { type Created, createOnce } from '@/core/createOnce'
import { isUnconfirmed } from '@/core/requestError'
import { useTask } from '@/core/useTask'
import { pickFile } from '@/domain/attachments/pickFile'
import { type KnowledgeDocument, listDocuments } from '@/domain/knowledge/document'
import { findUploadProblem, readableFormats } from './upload'

interface Upload {
  name: string
  size: number
  /** Tells `createOnce` that a corrected file isn't the previous one, even if both have the same name and size. */
  lastModified: number
  file: File
  category: string
  signal: AbortSignal
}

/** Uploads a file to a knowledge base. `files` returns the shown files, and `reload` loads them again. */
export function useUpload(
  baseId: string,
  category: Ref<string>,
  files: () => readonly KnowledgeDocument[],
  reload: () => Promise<void>,
) {
  /** The name of the file that is being uploaded. Empty if there is none. */
  const name = ref('')
  const error = ref('')
  useUnsaved(() => name.value !== '')

  /**
   * The functions that upload files, by the name and size of the file. If the answer to an upload was lost and the user
   * chooses the same file again, the same function is used: it first checks whether the file has already arrived.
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
  // If the answer to an upload was lost, the file may still have arrived. When it appears in the list, remove the
  // error.
  watch(files, (shown, before) => {
    const isLast = ({ id, fileName, size }: KnowledgeDocument) =>
      fileName === last?.name && size === last.size && !before.some((file) => file.id === id)
    if (shown.some(isLast)) error.value = ''
  })

  // `useTask` cancels the upload if the user leaves the page.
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

  const clearError = () => void (error.value = '')

  async function choose() {
    clearError()
    try {
      await task.run()
    } catch (failure) {
      if (!isUnconfirmed(failure)) last = undefined
      // The error is shown above the list, so name the file that it is about.
      error.value = [name.value, errorText(failure)].filter(Boolean).join(': ')
    }
    const wasSent = name.value !== ''
    name.value = ''
    if (wasSent) await reload()
  }

  return reactive({ name, error, clearError, choose })
}
