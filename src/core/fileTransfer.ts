import { translate } from '@/i18n/translate'
import { keepFile, readLocalFile } from '@/platform/files'
import { downloadHttp } from '@/platform/http'
import { readJson } from '@/platform/json'
import { shellPlatform } from '@/platform/shell'
import { handleResponse, type ReplyOptions } from './envelope'
import { baseOf, buildRequestHeaders, endpoint, goHttp, knowledgeHttp, type RequestTarget } from './request'
import { cancellation, describeTransportFailure, RequestError } from './requestError'
import { sessionStore } from './session'

export interface UploadOptions extends Pick<ReplyOptions, 'bareAnswer' | 'check'> {
  /** Text fields beside the file. */
  fields?: Readonly<Record<string, string>>
  target?: RequestTarget
  /** Name of the file's part in the form. */
  partName?: string
  signal?: AbortSignal
  timeout?: number
  reads?: boolean
}

export const clientOf = (target: RequestTarget) => (target === 'knowledge' ? knowledgeHttp : goHttp)

/** Posts one local file as a form and gives the payload. Without a time-out it may take as long as it needs. */
export async function uploadFile(
  path: string,
  localPath: string,
  { fields = {}, target = 'api', partName = 'file', timeout = Infinity, ...options }: UploadOptions = {},
): Promise<unknown> {
  if (options.signal?.aborted) throw cancellation()
  const body = buildForm(fields, partName, await readUpload(localPath))
  return clientOf(target).request(path, { ...options, method: 'POST', body, timeout })
}

export async function readUpload(localPath: string): Promise<File> {
  try {
    return await readLocalFile(localPath)
  } catch {
    throw new Error(translate('mobile.cannotUpload'))
  }
}

export function buildForm(fields: Readonly<Record<string, string>>, partName: string, file?: File): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  if (file) form.append(partName, file, shellFileName(file.name))
  return form
}

/** Android's shell writes each character of a part's header as one byte, so it is given UTF-8 byte by byte. */
const shellFileName = (name: string) =>
  shellPlatform() === 'android' ? String.fromCharCode(...new TextEncoder().encode(name)) : name

/** Fetches a file with the session's headers and gives its temporary path. */
export async function downloadFile(path: string, target: RequestTarget = 'api'): Promise<string> {
  const { token, locale, productCode } = sessionStore
  const url = endpoint(path, baseOf(target))
  const headers = buildRequestHeaders(token, locale, productCode)
  const reply = await downloadHttp({ url, headers }).catch((error: unknown) => {
    throw describeTransportFailure(error)
  })
  const { status, file } = reply
  if (status === 401) handleResponse({ ...reply, body: undefined }, {}, token)
  if (status !== 200) {
    throw new RequestError(translate('mobile.requestFailed'), { requestDispatched: true, statusCode: status })
  }
  // In place of the file the server may send its reason for refusing it.
  if (file.type.includes('json') && !reply.headers.has('content-disposition')) {
    handleResponse({ ...reply, body: readJson(await file.text()) }, {}, token)
  }
  return keepFile(file).path
}
