/** What files a message may carry, by the channel that it goes out on. */

export type AttachmentKind = 'image' | 'video' | 'file' | 'audio'

export interface AttachmentRule {
  kind: AttachmentKind
  msgType: AttachmentKind
  /** What the file chooser offers. */
  accept: string
  /** How many files of the kind one message may carry. */
  maxCount: number
  maxSizeMB: number
  /** Without MIME types and extensions, any file will do. */
  mimeTypes: readonly string[]
  extensions: readonly string[]
  previewable: boolean
  i18nLabelKey: string
}

type Limits = Pick<AttachmentRule, 'accept' | 'maxSizeMB' | 'mimeTypes' | 'extensions'>

const anyFile = (accept: string, maxSizeMB: number): Limits => ({
  accept,
  maxSizeMB,
  mimeTypes: [],
  extensions: [],
})

const only = (maxSizeMB: number, extensions: string[], mimeTypes: string[]): Limits => ({
  accept: [...extensions, ...mimeTypes].join(),
  maxSizeMB,
  mimeTypes,
  extensions,
})

const describe = (kind: AttachmentKind, maxCount: number, previewable: boolean, limits: Limits) => ({
  kind,
  msgType: kind,
  maxCount,
  previewable,
  i18nLabelKey: `inbox.chat.attachment_${kind}`,
  ...limits,
})

const attachmentRules: Readonly<Record<AttachmentKind, AttachmentRule>> = {
  image: describe(
    'image',
    5,
    true,
    only(
      5,
      ['.png', '.jpg', '.jpeg', '.webp', '.gif'],
      ['image/png', 'image/jpeg', 'image/webp', 'image/gif'],
    ),
  ),
  video: describe(
    'video',
    2,
    true,
    only(20, ['.mp4', '.webm', '.ogg', '.mov'], ['video/mp4', 'video/webm', 'video/ogg', 'video/quicktime']),
  ),
  file: describe('file', 5, false, anyFile('*/*', 20)),
  audio: describe('audio', 1, true, anyFile('audio/*', 10)),
}

/** WhatsApp and Messenger. The channel refuses pictures named ".jpg": `renamePhoto` gives them the longer ending. */
const strictLimits: Partial<Record<AttachmentKind, Limits>> = {
  image: only(5, ['.png', '.jpeg'], ['image/png', 'image/jpeg']),
  video: only(16, ['.mp4'], ['video/mp4']),
  audio: anyFile('audio/*', 16),
}

const instagramLimits: Partial<Record<AttachmentKind, Limits>> = {
  ...strictLimits,
  // Sound goes out as a video there.
  video: only(
    25,
    ['.aac', '.m4a', '.wav', '.mp4'],
    ['audio/aac', 'audio/x-aac', 'audio/mp4', 'audio/x-m4a', 'audio/wav', 'audio/x-wav', 'video/mp4'],
  ),
  file: only(20, ['.pdf'], ['application/pdf']),
}

function limitsOf(channelType: string): Partial<Record<AttachmentKind, Limits>> | undefined {
  const channel = channelType.toLowerCase()
  if (channel.includes('instagram')) return instagramLimits
  return /whatsapp|messenger/.test(channel) ? strictLimits : undefined
}

/** Undefined for a kind that doesn't exist. */
export function getAttachmentRule(kind: string, channelType: string): AttachmentRule | undefined {
  if (!Object.hasOwn(attachmentRules, kind)) return undefined
  const known = kind as AttachmentKind
  return { ...attachmentRules[known], ...limitsOf(channelType)?.[known] }
}

/** Whether the channel takes a file of this name and type. */
export function isAcceptedAttachment(
  { name, type }: { name: string; type: string },
  kind: string,
  channelType: string,
): boolean {
  const rule = getAttachmentRule(kind, channelType)
  if (!rule) return false
  const { mimeTypes, extensions } = rule
  if (!mimeTypes.length && !extensions.length) return true
  const extensionFits = extensions.includes(/\.[^.]*$/.exec(name.toLowerCase())?.[0] ?? '')
  const typeFits = mimeTypes.includes(type)
  if (!limitsOf(channelType)) return typeFits || extensionFits
  // Strict channels want both to fit; a type that the phone doesn't know can't.
  return extensionFits && (typeFits || !type)
}
