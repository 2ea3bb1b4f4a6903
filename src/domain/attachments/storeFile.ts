import { isSafeAddress } from '@/core/addresses'
import { firstGiven, isRecord, recordOf } from '@/core/records'
import { uploadMultipart } from '@/core/upload'
import { readImageInformation } from '@/platform/files'
import { shrinkPicture } from '@/platform/shrinkPicture'
import { hostOrigin } from '@/platform/system'

/** Uploads a file and gives its address. Until something names that, nothing has changed. */
export async function storeFile(file: File, timeout?: number): Promise<string> {
  const address = readUploadedAddress(
    await uploadMultipart('/api/file/upload', file, { timeout, reads: true }),
  )
  if (!address) throw new Error('mobile.emptyResponse')
  return address
}

/** Uploads are answered in several shapes: a list of files, one inside, one file, its fields, or its address alone. */
export function readUploadedAddress(answer: unknown, origin = hostOrigin()): string | undefined {
  const value = firstGiven(recordOf(answer).data, answer)
  const { files, file } = recordOf(value)
  const texts = [files, file, value]
    .flat()
    // Thumbnails have addresses, too.
    .flatMap((one) => (isRecord(one) ? [one.url, one.fileUrl, ...Object.values(one)] : [one]))
  return texts.find((text): text is string => typeof text === 'string' && isSafeAddress(text, origin))
}

/** Those that every phone and browser shows. */
export const pictureTypes = ['image/png', 'image/jpeg', 'image/webp']

/** A chosen picture within the limits. Fails with `problem` for one that can't be brought there, or is none. */
export async function fitPicture(
  chosen: File,
  limits: { side?: number; bytes: number },
  problem: string,
): Promise<File> {
  const file = await shrinkPicture(chosen, limits)
  // A broken picture can't be read: everybody would see an empty frame.
  const { type } = await readImageInformation(file).catch(() => ({ type: '' }))
  if (!pictureTypes.includes(`image/${type}`) || file.size > limits.bytes) throw new Error(problem)
  return file
}
