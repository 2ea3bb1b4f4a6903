import { isSafeAddress } from '@/core/addresses'
import './texts'

/** What the platform can read. */
export const readableFormats = 'pdf,doc,docx,xls,xlsx,ppt,pptx,txt,md,csv,html'.split(',')
const mostBytes = 50 * 1024 * 1024

/** Why a file can't be uploaded, as a key; empty when it can. */
export function findUploadProblem({ name, size }: Pick<File, 'name' | 'size'>): string {
  const format = /\.([a-z\d]+)$/i.exec(name)?.[1]?.toLowerCase() ?? ''
  if (!size || !readableFormats.includes(format)) return 'mobile.knowledge.fileInvalid'
  return size > mostBytes ? 'mobile.knowledge.maxFile' : ''
}

/** The address of a web page that anybody may read over a safe line. */
export function readPageAddress(text: string): string {
  const address = text.trim()
  if (!isSafeAddress(address)) throw new Error('mobile.knowledge.urlInvalid')
  return address
}
