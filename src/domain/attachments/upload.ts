import { textsOf } from '@/i18n/translate'
import { readFileType } from '@/platform/fileType'
import { DismissedError } from '@/platform/prompts'
import { shrinkPicture } from '@/platform/shrinkPicture'
import { pickFile } from './pickFile'
import { type AttachmentKind, getAttachmentRule, isAcceptedAttachment } from './rules'
import { storeFile } from './storeFile'

export const uploadText = textsOf('mobile.camp.', {
  imageMessage: ['图片', '圖片', 'Image'],
  videoMessage: ['视频', '影片', 'Video'],
  fileMessage: ['文件', '檔案', 'File'],
  mediaInvalid: [
    '文件类型或大小不符合当前渠道要求',
    '檔案類型或大小不符合目前渠道要求',
    'The file type or size is not supported by this channel',
  ],
})

interface UploadedMedia {
  type: AttachmentKind
  /** The file's address. */
  content: string
  name: string
  /** In bytes. */
  size: number
  /** Tells what the file is if its name has no extension. */
  mimeType: string
}

const bytesPerMB = 1024 * 1024

const mostBytes = (kind: AttachmentKind, channelType: string) =>
  getAttachmentRule(kind, channelType).maxSizeMB * bytesPerMB

/** Whether a message on this channel may carry the file. */
export function isSendableFile(
  file: Pick<File, 'name' | 'size' | 'type'>,
  kind: AttachmentKind,
  channelType: string,
): boolean {
  return (
    file.size > 0 &&
    file.size <= mostBytes(kind, channelType) &&
    isAcceptedAttachment(file, kind, channelType)
  )
}

/** Renames ".jpg", which phones use for photos, to ".jpeg": some channels refuse the shorter extension. */
export function renamePhoto(picture: File): File {
  const name = picture.name.replace(/\.jpg$/i, '.jpeg')
  return name === picture.name ? picture : new File([picture], name, { type: picture.type })
}

/**
 * Checks the type by the file's content, since the name can be wrong. Accepts the file if the content doesn't show the
 * type.
 */
async function isOfTakenKind(file: File, kind: AttachmentKind, channelType: string): Promise<boolean> {
  const { mimeTypes } = getAttachmentRule(kind, channelType)
  const type = mimeTypes.length ? await readFileType(file) : ''
  return !type || mimeTypes.includes(type)
}

/**
 * Lets the user pick a file that the channel accepts, and uploads it. Fails with a `DismissedError` if the user picked
 * none. `assertWanted` throws an error if the page no longer needs the file. It is called before and after the upload.
 */
export async function uploadMediaAttachment(
  kind: AttachmentKind,
  channelType: string,
  assertWanted: () => void,
): Promise<UploadedMedia> {
  const picked = await pickFile({ accept: getAttachmentRule(kind, channelType).accept })
  if (!picked) throw new DismissedError('mobile.cancelled')
  const bytes = mostBytes(kind, channelType)
  const file = kind === 'image' ? renamePhoto(await shrinkPicture(picked, { bytes })) : picked
  const isTaken = isSendableFile(file, kind, channelType) && (await isOfTakenKind(file, kind, channelType))
  assertWanted()
  if (!isTaken) throw new Error(uploadText('mediaInvalid'))
  const content = await storeFile(file)
  assertWanted()
  return { type: kind, content, name: file.name, size: file.size, mimeType: file.type }
}
