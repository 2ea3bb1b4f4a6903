import { translate } from '@/i18n/translate'
import { isNativeShell, shellPlatform } from '@/platform/shell'
import type { ReplyOptions } from './envelope'
import { goHttp, knowledgeHttp, type RequestTarget } from './request'
import { cancellation } from './requestError'

interface UploadOptions extends Pick<ReplyOptions, 'bareAnswer' | 'check'> {
  method?: 'POST' | 'PUT'
  /** Texts beside the file. */
  fields?: Readonly<Record<string, string>>
  target?: RequestTarget
  /** Name of the file's part in the form. */
  partName?: string
  signal?: AbortSignal
  timeout?: number
  reads?: boolean
}

const isPartName = (name: string) => /^[\w.-]+$/.test(name)
const isContentType = (type: string) => /^[\w.+-]+\/[\w.+-]+$/.test(type)

/** Sends a file, texts, or both as a form, and gives the payload. The app's one way to upload. */
export async function uploadMultipart(
  path: string,
  file?: File,
  { fields = {}, method = 'POST', target = 'api', partName = 'file', ...options }: UploadOptions = {},
): Promise<unknown> {
  if (options.signal?.aborted) throw cancellation()
  if (![partName, ...Object.keys(fields)].every(isPartName))
    throw new Error(translate('mobile.requestFailed'))
  const part = file && (await toPart(file))
  if (options.signal?.aborted) throw cancellation()
  const form = isNativeShell()
    ? { body: buildForm(fields, partName, part) }
    : assembleForm(fields, partName, part)
  const client = target === 'knowledge' ? knowledgeHttp : goHttp
  return client.request(path, { ...options, method, ...form })
}

/** The same file under a name and type that fit into a form. */
async function toPart(file: File): Promise<File> {
  try {
    // A large file is not copied into memory. Its first byte tells whether it is still there to be sent.
    await file.slice(0, 1).arrayBuffer()
  } catch {
    throw new Error(translate('mobile.cannotUpload'))
  }
  const type = isContentType(file.type) ? file.type : 'application/octet-stream'
  return new File([file], file.name.replace(/[\r\n"\\]/g, '_') || 'upload', { type })
}

function buildForm(fields: Readonly<Record<string, string>>, partName: string, file?: File): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  if (file) form.append(partName, file, shellFileName(file.name))
  return form
}

/** Android's shell writes each character of a part's header as one byte, so it is given UTF-8 byte by byte. */
const shellFileName = (name: string) =>
  shellPlatform() === 'android' ? String.fromCharCode(...new TextEncoder().encode(name)) : name

/** Writes the form out by hand, so that names and values arrive exactly as they are. */
function assembleForm(fields: Readonly<Record<string, string>>, partName: string, file?: File) {
  const boundary = `vizozedar-${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`
  const open = (name: string) => `--${boundary}\r\nContent-Disposition: form-data; name="${name}"`
  const pieces: BlobPart[] = Object.entries(fields).map(
    ([name, value]) => `${open(name)}\r\n\r\n${value}\r\n`,
  )
  if (file) {
    const head = `${open(partName)}; filename="${file.name}"\r\nContent-Type: ${file.type}\r\n\r\n`
    pieces.push(head, file, '\r\n')
  }
  pieces.push(`--${boundary}--\r\n`)
  return {
    body: new Blob(pieces),
    headers: { 'Content-Type': `multipart/form-data; boundary=${boundary}` },
  }
}
