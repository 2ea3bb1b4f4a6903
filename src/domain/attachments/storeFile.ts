import { isSafeAddress } from '@/core/addresses'
import { firstGiven, isRecord, recordOf } from '@/core/records'
import { uploadMultipart } from '@/core/upload'
import { readImageInformation } from '@/platform/files'
import { shrinkPicture } from '@/platform/shrinkPicture'
import { hostOrigin } from '@/platform/system'

/** In milliseconds. On a slow connection, large files take minutes. */
const timeout = 300_000

/** Uploads a file and returns its address. The caller has to store the address in a record. */
export async function storeFile(file: File): Promise<string> {
  const address = readUploadedAddress(
    await uploadMultipart('/api/file/upload', file, { timeout, reads: true }),
  )
  if (!address) throw new Error('mobile.emptyResponse')
  return address
}

/**
 * Finds the file's address in the server's answer to an upload. The servers differ: the answer may be a list of files,
 * a single file, or only the address.
 */
export function readUploadedAddress(answer: unknown, origin = hostOrigin()): string | undefined {
  const value = firstGiven(recordOf(answer).data, answer)
  const { files, file } = recordOf(value)
  const texts = [files, file, value]
    .flat()
    // Look at `url` first: another field may hold the address of a thumbnail.
    .flatMap((one) => (isRecord(one) ? [one.url, one.fileUrl, ...Object.values(one)] : [one]))
  return texts.find((text): text is string => typeof text === 'string' && isSafeAddress(text, origin))
}

/** The types of pictures that all phones and browsers can show. */
export const pictureTypes = ['image/png', 'image/jpeg', 'image/webp']

/** Shrinks a chosen picture to the limits. Fails with `problem` if that isn't possible, or the file isn't a picture. */
export async function fitPicture(
  chosen: File,
  limits: { side?: number; bytes: number },
  problem: string,
): Promise<File> {
  const file = await shrinkPicture(chosen, limits)
  // Refuse a broken picture: users would see an empty frame.
  const { type } = await readImageInformation(file).catch(() => ({ type: '' }))
  if (!pictureTypes.includes(`image/${type}`) || file.size > limits.bytes) throw new Error(problem)
  return file
}
