import { isSafeAddress } from '@/core/addresses'
import './texts'

/** The file formats that the server can read. */
export const readableFormats = 'pdf,doc,docx,xls,xlsx,ppt,pptx,txt,md,csv,html'.split(',')
const mostBytes = 50 * 1024 * 1024

/** Returns the key of the error message if the file can't be uploaded, otherwise an empty text. */
export function findUploadProblem({ name, size }: Pick<File, 'name' | 'size'>): string {
  const format = /\.([a-z\d]+)$/i.exec(name)?.[1]?.toLowerCase() ?? ''
  if (!size || !readableFormats.includes(format)) return 'mobile.knowledge.fileInvalid'
  return size > mostBytes ? 'mobile.knowledge.maxFile' : ''
}

/** Reads the typed address of a web page. The address must use https, and must not contain a user name or password. */
export function readPageAddress(text: string): string {
  const address = text.trim()
  if (!isSafeAddress(address)) throw new Error('mobile.knowledge.urlInvalid')
  return address
}
