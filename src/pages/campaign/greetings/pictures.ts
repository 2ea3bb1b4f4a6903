import { pictureTypes, storeFile } from '@/domain/attachments/storeFile'
import { readFileType } from '@/platform/fileType'
import { readImageInformation } from '@/platform/files'
import { shrinkPicture } from '@/platform/shrinkPicture'
import { checkPosterImageSize, largestSide, mostPixels } from './poster'
import { consoleText } from './texts'

/** Milliseconds. A large picture needs them on a slow connection. */
const timeout = 120_000

const mostLogoBytes = 1_048_576

/** A logo stays as its designer made it. */
export async function uploadLogo(file: File): Promise<{ url: string }> {
  if (file.size > mostLogoBytes || !pictureTypes.includes(await readFileType(file)))
    throw new Error(consoleText('logoInvalid'))
  return { url: await storeFile(file, timeout) }
}

const mostPosterBytes = 12_582_912

interface Picture {
  url: string
  width: number
  height: number
}

/** The size as it is seen. Nothing for a file that is no picture, or one that this phone can't draw. */
const measure = (file: File) => readImageInformation(file).catch(() => ({ width: 0, height: 0, type: '' }))

/** The picture below a poster. Photos of today's phones have just a few pixels too many. */
export async function uploadBackground(photo: File): Promise<Picture> {
  const { width, height } = await measure(photo)
  const ratio = Math.min(width, height) / Math.max(width, height)
  const isTooLarge = width * height > mostPixels
  // One pixel less makes up for the other side, which is rounded.
  const side = isTooLarge ? Math.min(largestSide, Math.floor(Math.sqrt(mostPixels / ratio)) - 1) : largestSide
  const file = await shrinkPicture(photo, { side, bytes: mostPosterBytes })
  const drawn = await measure(file)
  if (file.size > mostPosterBytes || !pictureTypes.includes(`image/${drawn.type}`))
    throw new Error('mobile.dailyEditor.invalidImage')
  checkPosterImageSize(drawn.width, drawn.height)
  return { url: await storeFile(file, timeout), width: drawn.width, height: drawn.height }
}
