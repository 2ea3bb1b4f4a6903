import { isRecord } from '@/core/records'
import type { ImageInformation } from '@/platform/files'

/** Bytes. */
export const maxAvatarSize = 5_242_880
/** Each frame of a moving picture takes its memory unpacked. */
const maxGifPixels = 16_777_216

const kinds = ['png', 'jpg', 'webp', 'gif']

/** Missing `image`: the phone can't draw the file. */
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

/** What the server has against the picture itself, as a text key. */
export function customerAvatarErrorKey(failure: unknown): string | undefined {
  if (!isRecord(failure)) return undefined
  const { name, statusCode, data } = failure
  const isOther = name === 'TimeoutError' || name === 'AbortError' || statusCode === 401 || statusCode === 403
  if (isOther || !isRecord(data)) return undefined
  const code = data.errorCode ?? (isRecord(data.data) ? data.data.errorCode : undefined)
  return typeof code === 'string' && Object.hasOwn(errorKeys, code) ? errorKeys[code] : undefined
}
