import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'
import { ignoreDismissal } from './shell'

/**
 * In the native shell, the web view can't save files. So the user saves them, or opens them in another app, from the
 * phone's share sheet.
 */

const folder = 'shared'
/**
 * In bytes. The shell receives a file as base64 text, piece by piece, since a whole video would need too much memory on
 * a cheap phone. The size is a multiple of 3, so that the encoded pieces can be joined.
 */
const pieceSize = 3 * 256 * 1024

export async function shareFile(file: File): Promise<void> {
  const uri = await store(file).catch((cause: unknown) => {
    throw new Error('mobile.requestFailed', { cause })
  })
  await ignoreDismissal(() => Share.share({ files: [uri] }))
}

async function store(file: File): Promise<string> {
  const directory = Directory.Cache
  const path = `${folder}/${safeFileName(file.name)}`
  // Delete the previously shared file to free its space: the other app has already read it.
  await Filesystem.rmdir({ path: folder, directory, recursive: true }).catch(() => undefined)
  const first = await toBase64(file.slice(0, pieceSize))
  const { uri } = await Filesystem.writeFile({ path, directory, data: first, recursive: true })
  for (let at = pieceSize; at < file.size; at += pieceSize) {
    await Filesystem.appendFile({ path, directory, data: await toBase64(file.slice(at, at + pieceSize)) })
  }
  return uri
}

/**
 * Shortens a name to the 255 bytes that phones accept. Replaces slashes, which would lead out of the folder, and other
 * characters that file names can't contain.
 */
export function safeFileName(name: string): string {
  const [, stem = '', ending = ''] =
    /^(.*?)(\.\w{1,10})?$/s.exec(name.replace(/[\p{Cc}\\/:*?"<>|]/gu, '_')) ?? []
  return ([...stem.replace(/^\.+/, '')].slice(0, 60).join('') || 'file') + ending
}

const toBase64 = (piece: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result).replace(/^.*,/, ''))
    reader.onerror = () => reject(new Error('unreadable', { cause: reader.error }))
    reader.readAsDataURL(piece)
  })
