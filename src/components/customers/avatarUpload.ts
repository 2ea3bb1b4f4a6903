import { isRecord } from '@/core/records'
import '@/domain/customers/texts'
import type { ImageInformation } from '@/platform/files'

/** In bytes. */
export const maxAvatarSize = 5_242_880
/**
 * The highest width × height of a GIF. The browser unpacks each frame of an animation, so a larger GIF could fill the
 * memory.
 */
const maxGifPixels = 16_777_216

const kinds = ['png', 'jpg', 'webp', 'gif']

/**
 * Checks a picture, and returns it with the name and type that fit its content. `image` is missing if the phone
 * couldn't read the file as a picture.
 */
export function prepareAvatarUpload(file: File, image?: ImageInformation): File {
  const { size, name, type } = file
  if (!size) throw new Error('mobile.customerAvatar.invalid')
  if (size > maxAvatarSize) throw new Error('mobile.customerAvatar.tooLarge')
  const told = image?.type || type.replace(/^image\//, '') || name.split('.').at(-1) || ''
  const kind = told.toLowerCase().replace('jpeg', 'jpg')
  if (!kinds.includes(kind)) throw new Error('mobile.customerAvatar.format')
  const pixels = image ? image.width * image.height : 0
  if (!pixels || (kind === 'gif' && pixels > maxGifPixels)) throw new Error('mobile.customerAvatar.invalid')
  return new File([file], `customer-avatar.${kind}`, { type: `image/${kind === 'jpg' ? 'jpeg' : kind}` })
}

const errorKeys: Readonly<Record<string, string>> = {
  customer_avatar_unsupported_format: 'mobile.customerAvatar.format',
  customer_avatar_too_large: 'mobile.customerAvatar.tooLarge',
  customer_avatar_invalid_file: 'mobile.customerAvatar.invalid',
}

/** The key of the text that says why the server refused the picture; undefined for all other failures. */
export function customerAvatarErrorKey(failure: unknown): string | undefined {
  if (!isRecord(failure)) return undefined
  const { name, statusCode, data } = failure
  const isOther = name === 'TimeoutError' || name === 'AbortError' || statusCode === 401 || statusCode === 403
  if (isOther || !isRecord(data)) return undefined
  const code = data.errorCode ?? (isRecord(data.data) ? data.data.errorCode : undefined)
  return typeof code === 'string' && Object.hasOwn(errorKeys, code) ? errorKeys[code] : undefined
}
