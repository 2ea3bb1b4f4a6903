import { commonText } from '@/i18n/firstTexts'
import { isNativeShell, shellPlatform } from '@/platform/shell'
import type { ReplyOptions } from './envelope'
import { goHttp, knowledgeHttp, type RequestTarget } from './request'
import { cancellation } from './requestError'

interface UploadOptions extends Pick<ReplyOptions, 'check'> {
  method?: 'POST' | 'PUT'
  /** Text fields to send with the file. */
  fields?: Readonly<Record<string, string>>
  target?: RequestTarget
  /** The name of the form field that holds the file. */
  partName?: string
  signal?: AbortSignal
  timeout?: number
  reads?: boolean
}

const isPartName = (name: string) => /^[\w.-]+$/.test(name)
const isContentType = (type: string) => /^[\w.+-]+\/[\w.+-]+$/.test(type)

/** Sends a file, text fields or both as a form, and returns the payload of the response. */
export async function uploadMultipart(
  path: string,
  file?: File,
  { fields = {}, method = 'POST', target = 'api', partName = 'file', ...options }: UploadOptions = {},
): Promise<unknown> {
  if (options.signal?.aborted) throw cancellation()
  if (![partName, ...Object.keys(fields)].every(isPartName)) throw new Error(commonText('requestFailed'))
  const part = file && (await toPart(file))
  if (options.signal?.aborted) throw cancellation()
  const form = isNativeShell()
    ? { body: buildForm(fields, partName, part) }
    : assembleForm(fields, partName, part)
  const client = target === 'knowledge' ? knowledgeHttp : goHttp
  return client.request(path, { ...options, method, ...form })
}

/** The same file, with a name and type that are safe in the headers of a form. */
async function toPart(file: File): Promise<File> {
  try {
    // Read the first byte to find out whether the file still exists. The whole file might be too large for the memory.
    await file.slice(0, 1).arrayBuffer()
  } catch {
    throw new Error(commonText('cannotUpload'))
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

/**
 * Android's native shell sends each character as one byte. So give it one character for each byte of the UTF-8 name.
 */
const shellFileName = (name: string) =>
  shellPlatform() === 'android' ? String.fromCharCode(...new TextEncoder().encode(name)) : name

/** Writes the form by hand, so that names and values arrive unchanged: `FormData` changes line breaks, for example. */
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
