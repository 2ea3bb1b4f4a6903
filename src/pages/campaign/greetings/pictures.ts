import { pictureTypes, storeFile } from '@/domain/attachments/storeFile'
import { readImageInformation } from '@/platform/files'
import { readFileType } from '@/platform/fileType'
import { shrinkPicture } from '@/platform/shrinkPicture'
import '../model/texts'
import { checkPosterImageSize, largestSide, mostPixels } from './poster'
import { dailyGreetingText } from './texts'

const mostLogoBytes = 1_048_576

/** Uploads a logo. If the file is too large, this fails: logos are never shrunk. */
export async function uploadLogo(file: File): Promise<{ url: string }> {
  if (file.size > mostLogoBytes || !pictureTypes.includes(await readFileType(file)))
    throw new Error(dailyGreetingText('logoInvalid'))
  return { url: await storeFile(file) }
}

const mostPosterBytes = 12_582_912

export interface Picture {
  url: string
  width: number
  height: number
}

/** The picture's width and height in pixels; 0 if the file is no picture or this phone can't read it. */
const measure = (file: File) => readImageInformation(file).catch(() => ({ width: 0, height: 0, type: '' }))

/**
 * Uploads the background of a poster. Shrinks it if necessary, because photos from phones are often slightly too large.
 */
export async function uploadBackground(photo: File): Promise<Picture> {
  const { width, height } = await measure(photo)
  const ratio = Math.min(width, height) / Math.max(width, height)
  const isTooLarge = width * height > mostPixels
  // Subtract one pixel, because the other side may be rounded up: otherwise the picture could have too many pixels.
  const side = isTooLarge ? Math.min(largestSide, Math.floor(Math.sqrt(mostPixels / ratio)) - 1) : largestSide
  const file = await shrinkPicture(photo, { side, bytes: mostPosterBytes })
  const drawn = await measure(file)
  if (file.size > mostPosterBytes || !pictureTypes.includes(`image/${drawn.type}`))
    throw new Error('mobile.dailyEditor.invalidImage')
  checkPosterImageSize(drawn.width, drawn.height)
  return { url: await storeFile(file), width: drawn.width, height: drawn.height }
}
