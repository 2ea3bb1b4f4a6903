import { translate } from '@/i18n/translate'
import { isNativeShell } from '@/platform/shell'
import { buildForm, clientOf, readUpload, uploadFile, type UploadOptions } from './fileTransfer'
import { cancellation } from './requestError'

/** A picked file, a local path with what is known of it, or anything else that can give its bytes. */
export interface UploadSource {
  path?: string
  name?: string
  type?: string
  arrayBuffer?: () => Promise<ArrayBuffer>
}

export interface MultipartOptions extends UploadOptions {
  method?: 'POST' | 'PUT'
}

const isPartName = (name: string) => /^[\w.-]+$/.test(name)
const isContentType = (type: string | undefined) => /^[\w.+-]+\/[\w.+-]+$/.test(type ?? '')

/** Sends a file, text fields, or both as a form, and gives the payload. The app's one way to upload. */
export async function uploadMultipart(
  path: string,
  source?: string | UploadSource,
  options: MultipartOptions = {},
): Promise<unknown> {
  const { fields = {}, method = 'POST', target = 'api', partName = 'file', ...others } = options
  const { signal } = others
  if (signal?.aborted) throw cancellation()
  if (![partName, ...Object.keys(fields)].every(isPartName))
    throw new Error(translate('mobile.requestFailed'))
  const localPath = typeof source === 'string' ? source : source?.path
  if (method === 'POST' && localPath) return uploadFile(path, localPath, options)

  const file = source ? await readSource(typeof source === 'string' ? { path: source } : source) : undefined
  if (signal?.aborted) throw cancellation()
  const form = isNativeShell()
    ? { body: buildForm(fields, partName, file) }
    : assembleForm(fields, partName, file)
  return clientOf(target).request(path, { ...others, method, ...form })
}

async function readSource(source: UploadSource): Promise<File> {
  const content = await readContent(source)
  const name = source.name || (content instanceof File && content.name) || 'upload'
  const type = [source.type, content.type].find(isContentType) ?? 'application/octet-stream'
  return new File([content], name.replace(/[\r\n"\\]/g, '_'), { type })
}

async function readContent(source: UploadSource): Promise<Blob> {
  try {
    if (source instanceof Blob) {
      // A large file is not copied into memory. Its first byte tells whether it is still there to be sent.
      await source.slice(0, 1).arrayBuffer()
      return source
    }
    if (source.arrayBuffer) return new Blob([await source.arrayBuffer()])
  } catch {
    throw new Error(translate('mobile.cannotUpload'))
  }
  return readUpload(source.path ?? '')
}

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
