import { readFileType } from './fileType'

interface PictureLimits {
  /** Pixels on the longer side. */
  side?: number
  bytes?: number
}

/** Phones refuse to draw much more at once. */
const largestSide = 4096
/** A picture with fewer pixels loses more than it gains. */
const worthShrinking = 1600
const quality = 0.85

/**
 * The picture within the limits: drawn anew, upright and without the place where it was taken. One that keeps to them
 * stays as it is, byte for byte, unless only iPhones could show it.
 *
 * A moving picture, one that this phone can't draw, and one that is heavy with few pixels come back unchanged. Whoever
 * asks checks what comes back, by its size and by `readImageInformation`.
 */
export async function shrinkPicture(
  file: File,
  { side = Infinity, bytes = Infinity }: PictureLimits,
): Promise<File> {
  const type = await readFileType(file)
  if (!/^image\/(jpeg|png|webp|heic|avif)$/.test(type)) return file
  const url = URL.createObjectURL(file)
  try {
    const image = new Image()
    image.src = url
    await image.decode()
    const longest = Math.max(image.naturalWidth, image.naturalHeight)
    const isTooLarge = longest > side || (file.size > bytes && longest > worthShrinking)
    if (!isTooLarge && !/heic|avif/.test(type)) return file
    const kinds = type === 'image/png' ? ['image/png', 'image/jpeg'] : ['image/jpeg']
    const drawn = await drawWithin(image, Math.min(longest, side, largestSide), bytes, kinds)
    return new File([drawn], nameAs(drawn.type, file.name), { type: drawn.type })
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(url)
  }
}

/** As large as the bytes allow, and of the first of these kinds that is light enough. */
async function drawWithin(
  image: HTMLImageElement,
  side: number,
  bytes: number,
  kinds: string[],
): Promise<Blob> {
  const canvas = document.createElement('canvas')
  let drawn: Blob | null = null
  for (const share of [1, 0.7, 0.5]) {
    for (const kind of kinds) {
      draw(image, canvas, side * share, kind === 'image/jpeg')
      drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, kind, quality))
      if (!drawn) throw new Error('no memory')
      if (drawn.size <= bytes) return drawn
    }
  }
  return drawn as Blob
}

function draw(image: HTMLImageElement, canvas: HTMLCanvasElement, side: number, isOpaque: boolean) {
  const { naturalWidth: width, naturalHeight: height } = image
  const scale = side / Math.max(width, height)
  canvas.width = Math.max(1, Math.round(width * scale))
  canvas.height = Math.max(1, Math.round(height * scale))
  const context = canvas.getContext('2d')
  // What was see-through would turn black.
  if (context && isOpaque) {
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context?.drawImage(image, 0, 0, canvas.width, canvas.height)
}

/** Names keep their ending where it still holds: some channels take one of "jpg" and "jpeg" only. */
function nameAs(type: string, name: string): string {
  const endings = type === 'image/png' ? /\.png$/i : /\.jpe?g$/i
  return endings.test(name) ? name : `${name.replace(/\.\w+$/, '') || 'photo'}.${type.replace('image/', '')}`
}
