import { isSafeAddress } from '@/core/addresses'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { recordOf } from '@/core/records'
import { RequestError } from '@/core/requestError'
import { uploadMultipart } from '@/core/upload'
import { pickFile } from '@/domain/attachments/pickFile'
import { hostOrigin } from '@/platform/system'
import type { ManualMedia } from '../model/moments'
import './texts'

const manual = 'mobile.camp.pc.marketing.config.wechat_moments.manual.errors.'
const failed = `${manual}upload_failed`
const bytesPerMB = 1024 * 1024

const rules = {
  image: { accept: 'image/jpeg,image/png,image/webp', names: /\.(jpe?g|png|webp)$/i, megabytes: 20 },
  video: {
    accept: '.mp4,.mov,.m4v,.webm,.mkv,.avi',
    names: /\.(mp4|mov|m4v|webm|mkv|avi)$/i,
    megabytes: 100,
  },
} as const

/** In milliseconds. Uploads take long, because the server converts videos before it responds. */
const uploadTimeout = 300_000

/**
 * The server's media service sends its error messages in Chinese. These are the keys of the app's own texts for them.
 * The messages are written here without spaces and without a final full stop.
 */
const serviceTexts: Readonly<Record<string, string>> = {
  素材读取失败或超过100MB: 'mobile.camp.momentsReadFailed',
  素材读取失败: 'mobile.camp.momentsReadFailed',
  图片读取失败: 'mobile.camp.momentsReadFailed',
  '每次请选择一个有效素材，最大100MB': 'mobile.camp.momentsSingleFile',
  图片不能超过20MB: `${manual}size`,
  素材上传暂不可用: failed,
  图片上传失败: failed,
  视频上传失败: failed,
  视频封面上传失败: failed,
}
/** The key of the app's text for a message of the media service. An unknown message is returned as it is. */
const momentsUploadMessage = (text: string): string =>
  serviceTexts[text.replace(/\s/g, '').replace(/[。.!！]+$/, '')] ?? text

/** Lets the user pick a file and uploads it. Returns undefined if the user picked none. */
export async function uploadMomentMedia(
  kind: ManualMedia['mediaType'],
  signal: AbortSignal,
): Promise<ManualMedia | undefined> {
  const scope = getIdentityScope()
  const { accept, names, megabytes } = rules[kind]
  const file = await pickFile({ accept, signal })
  if (!file) return undefined
  assertIdentityScope(scope)
  if (!names.test(file.name)) throw new Error(`${manual}format`)
  if (!file.size || file.size > megabytes * bytesPerMB) throw new Error(`${manual}size`)
  const answer = await uploadMultipart('/api/file/wechat-moments/media', file, {
    signal,
    timeout: uploadTimeout,
  }).catch((failure: unknown) => {
    throw explain(failure)
  })
  assertIdentityScope(scope)
  return readMedium(kind, answer)
}

function explain(failure: unknown): unknown {
  // If the user has no permission to upload, or the session has ended, keep the general error text.
  if (!(failure instanceof RequestError) || [401, 403].includes(failure.statusCode ?? 0)) return failure
  const { msg } = recordOf(failure.data)
  const text = String(msg || failure.message)
  const message = momentsUploadMessage(text)
  return message === text ? failure : new Error(message, { cause: failure })
}

function readMedium(kind: ManualMedia['mediaType'], data: unknown): ManualMedia {
  const medium = recordOf(data)
  const { mediaType, url, thumbUrl } = medium
  const isAddress = (address: unknown): address is string =>
    typeof address === 'string' && isSafeAddress(address, hostOrigin())
  const measures = ['width', 'height', 'duration']
    .map((name) => [name, Number(medium[name])] as const)
    .filter(([, measure]) => measure > 0 && Number.isFinite(measure))
  const isComplete = kind === 'image' || (isAddress(thumbUrl) && measures.length === 3)
  if (mediaType !== kind || !isAddress(url) || !isComplete) throw new Error(failed)
  return { mediaType: kind, url, ...(isAddress(thumbUrl) && { thumbUrl }), ...Object.fromEntries(measures) }
}
