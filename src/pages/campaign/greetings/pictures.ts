import { storeFile } from '@/api/uploads'
import { readUploadedAddress } from '@/domain/attachments/upload'
import { translate } from '@/i18n/translate'
import { readFileType } from '@/platform/fileType'
import { keepFile, readImageInformation, releaseFile } from '@/platform/files'
import { shrinkPicture } from '@/platform/shrinkPicture'
import { checkPosterImageSize, largestSide, mostPixels } from './poster'
import { greetingText } from './texts'

const types = ['image/png', 'image/jpeg', 'image/webp']
export const acceptedPictures = types.join()

/** Milliseconds. A large picture needs them on a slow connection. */
const timeout = 120_000

async function upload(file: File): Promise<string> {
  const address = readUploadedAddress(await storeFile(file, timeout))
  if (!address) throw new Error('mobile.emptyResponse')
  return address
}

const mostLogoBytes = 1_048_576

/** A logo stays as its designer made it. */
export async function uploadLogo(file: File): Promise<{ url: string }> {
  if (file.size > mostLogoBytes || !types.includes(await readFileType(file)))
    throw new Error(translate(`${greetingText}logoInvalid`))
  return { url: await upload(file) }
}

const mostPosterBytes = 12_582_912

export interface Picture {
  url: string
  width: number
  height: number
}

/** The size as it is seen. Nothing for a file that is no picture, or one that this phone can't draw. */
async function measure(file: File) {
  const { path } = keepFile(file)
  try {
    return await readImageInformation(path)
  } catch {
    return { width: 0, height: 0, type: '' }
  } finally {
    releaseFile(path)
  }
}

/** The picture below a poster. Photos of today's phones have just a few pixels too many. */
export async function uploadBackground(photo: File): Promise<Picture> {
  const { width, height } = await measure(photo)
  const ratio = Math.min(width, height) / Math.max(width, height)
  const isTooLarge = width * height > mostPixels
  // One pixel less makes up for the other side, which is rounded.
  const side = isTooLarge ? Math.min(largestSide, Math.floor(Math.sqrt(mostPixels / ratio)) - 1) : largestSide
  const file = await shrinkPicture(photo, { side, bytes: mostPosterBytes })
  const drawn = await measure(file)
  if (file.size > mostPosterBytes || !types.includes(`image/${drawn.type}`))
    throw new Error('mobile.dailyEditor.invalidImage')
  checkPosterImageSize(drawn.width, drawn.height)
  return { url: await upload(file), width: drawn.width, height: drawn.height }
}
