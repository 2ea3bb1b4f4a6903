import { readFileType } from './fileType'

interface PictureLimits {
  /** Pixels on the longer side. */
  side?: number
  bytes?: number
}

/** The longer side of a redrawn picture has at most this many pixels. Phones can't draw much larger pictures. */
const largestSide = 4096
/**
 * If the longer side has fewer pixels than this, a file with too many bytes isn't shrunk: it would lose too much
 * detail.
 */
const worthShrinking = 1600
const quality = 0.85

/**
 * Redraws a picture that exceeds the limits, or whose format many devices can't show (HEIC, AVIF). The new picture is
 * upright and no longer contains the place where it was taken. All other files are returned unchanged.
 *
 * The result can still exceed the limits: GIFs, pictures that this phone can't draw, and small pictures with many bytes
 * are returned unchanged, too. So callers must check the size and the type of the result.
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

/** Draws the picture in each of the given types, then smaller and smaller, until it has at most `bytes`. */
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
  // JPEG has no transparency: without a white background, transparent parts would turn black.
  if (context && isOpaque) {
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context?.drawImage(image, 0, 0, canvas.width, canvas.height)
}

/** Corrects a wrong file extension. Doesn't replace ".jpeg" by ".jpg", because some channels accept only ".jpeg". */
function nameAs(type: string, name: string): string {
  const endings = type === 'image/png' ? /\.png$/i : /\.jpe?g$/i
  return endings.test(name) ? name : `${name.replace(/\.\w+$/, '') || 'photo'}.${type.replace('image/', '')}`
}
