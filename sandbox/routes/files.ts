import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import { type Call, Refusal, refuse, type Route, type Texts } from '../router.ts'
import { storedFiles } from '../story/files.ts'

const emptyFile: Texts = ['文件为空', '檔案為空', 'The file is empty.']

/** Returns the uploaded file. It must be the only part of the form, with the name "file". */
function readFile({ body }: Call): File {
  const parts = body instanceof FormData ? [...body.entries()] : []
  const [name, file] = parts[0] ?? []
  if (parts.length !== 1 || name !== 'file' || !(file instanceof File))
    throw new Refusal(400, 'the body should be a form with the part "file" alone')
  return file
}

export const fileRoutes: readonly Route[] = [
  {
    method: 'POST',
    path: '/api/file/upload',
    answer: async (call) => {
      const file = readFile(call)
      if (!file.size) throw refuse(call, 200, emptyFile, 7)
      const id = randomUUID() + extname(file.name)
      storedFiles.set(id, { type: file.type, bytes: Buffer.from(await file.arrayBuffer()) })
      return { url: `${call.origin}/sandbox/files/${id}` }
    },
  },
]
