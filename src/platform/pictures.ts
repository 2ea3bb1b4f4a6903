/** Pictures that are sent or stored: small enough for a phone's connection, and of a kind that others can show. */

/** More than this many pixels on a side nobody sees on a phone. */
const longestSide = 2048
const quality = 0.85
const smallEnough = 1024 * 1024

/**
 * The picked picture as a JPEG of moderate size; small JPEGs, PNGs and GIFs stay as they are. Fails for a picture that
 * this phone can't read.
 */
export async function preparePicture(file: File): Promise<File> {
  const isPlain = /^image\/(jpeg|png|gif)$/.test(file.type)
  // A few channels refuse the shorter ending.
  const name = file.name.replace(/\.jpg$/i, '.jpeg')
  if (file.type === 'image/gif' || (isPlain && file.size <= smallEnough))
    return name === file.name ? file : new File([file], name, { type: file.type })

  const url = URL.createObjectURL(file)
  try {
    const image = new Image()
    image.src = url
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    const scale = Math.min(1, longestSide / Math.max(width, height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(width * scale)
    canvas.height = Math.round(height * scale)
    const context = canvas.getContext('2d')
    if (!context) throw new Error('no canvas')
    // What was see-through would turn black.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    const content = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
    if (!content) throw new Error('no picture')
    return new File([content], `${name.replace(/\.[^.]*$/, '') || 'photo'}.jpeg`, { type: content.type })
  } finally {
    URL.revokeObjectURL(url)
  }
}
