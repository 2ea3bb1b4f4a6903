/** This file defines which files the messages of a campaign may contain, depending on the channel. */

export type AttachmentKind = 'image' | 'video' | 'file' | 'audio'

interface AttachmentRule {
  /** Tells the phone's file picker which files to offer. */
  accept: string
  maxSizeMB: number
  /** If this and `extensions` are empty, files of any type are accepted. */
  mimeTypes: readonly string[]
  extensions: readonly string[]
}

const anyFile = (accept: string, maxSizeMB: number): AttachmentRule => ({
  accept,
  maxSizeMB,
  mimeTypes: [],
  extensions: [],
})

const only = (maxSizeMB: number, extensions: string[], mimeTypes: string[]): AttachmentRule => ({
  accept: [...extensions, ...mimeTypes].join(),
  maxSizeMB,
  mimeTypes,
  extensions,
})

const attachmentRules: Readonly<Record<AttachmentKind, AttachmentRule>> = {
  image: only(
    5,
    ['.png', '.jpg', '.jpeg', '.webp', '.gif'],
    ['image/png', 'image/jpeg', 'image/webp', 'image/gif'],
  ),
  video: only(
    20,
    ['.mp4', '.webm', '.ogg', '.mov'],
    ['video/mp4', 'video/webm', 'video/ogg', 'video/quicktime'],
  ),
  file: anyFile('*/*', 20),
  audio: anyFile('audio/*', 10),
}

/** For WhatsApp and Messenger. They refuse pictures named ".jpg", so `renamePhoto` changes that to ".jpeg". */
const strictLimits: Partial<Record<AttachmentKind, AttachmentRule>> = {
  image: only(5, ['.png', '.jpeg'], ['image/png', 'image/jpeg']),
  video: only(16, ['.mp4'], ['video/mp4']),
  audio: anyFile('audio/*', 16),
}

const instagramLimits: Partial<Record<AttachmentKind, AttachmentRule>> = {
  ...strictLimits,
  // Instagram also accepts sound files as videos.
  video: only(
    25,
    ['.aac', '.m4a', '.wav', '.mp4'],
    ['audio/aac', 'audio/x-aac', 'audio/mp4', 'audio/x-m4a', 'audio/wav', 'audio/x-wav', 'video/mp4'],
  ),
  file: only(20, ['.pdf'], ['application/pdf']),
}

function limitsOf(channelType: string): Partial<Record<AttachmentKind, AttachmentRule>> | undefined {
  const channel = channelType.toLowerCase()
  if (channel.includes('instagram')) return instagramLimits
  return /whatsapp|messenger/.test(channel) ? strictLimits : undefined
}

export const getAttachmentRule = (kind: AttachmentKind, channelType: string): AttachmentRule =>
  limitsOf(channelType)?.[kind] ?? attachmentRules[kind]

/** Whether the channel takes a file of this name and type. */
export function isAcceptedAttachment(
  { name, type }: { name: string; type: string },
  kind: AttachmentKind,
  channelType: string,
): boolean {
  const { mimeTypes, extensions } = getAttachmentRule(kind, channelType)
  if (!mimeTypes.length && !extensions.length) return true
  const extensionFits = extensions.includes(/\.[^.]*$/.exec(name.toLowerCase())?.[0] ?? '')
  const typeFits = mimeTypes.includes(type)
  if (!limitsOf(channelType)) return typeFits || extensionFits
  // Channels with their own limits check the extension and the type. If the phone doesn't know the type (it is empty),
  // the extension decides.
  return extensionFits && (typeFits || !type)
}
