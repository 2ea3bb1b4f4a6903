/** Reads a file's type from its first bytes, since its name and the type that the phone reports are often wrong. */

/** How files begin, and their type. The first match counts. "…" stands for any four bytes. */
const beginnings: [start: string, type: string][] = [
  ['\xff\xd8\xff', 'image/jpeg'],
  ['\x89PNG\r\n\x1a\n', 'image/png'],
  ['GIF87a', 'image/gif'],
  ['GIF89a', 'image/gif'],
  ['RIFF…WEBP', 'image/webp'],
  ['RIFF…WAVE', 'audio/wav'],
  ['%PDF-', 'application/pdf'],
  // These formats differ only in the letters after "ftyp". With any other letters, the file is treated as MP4.
  ['…ftyphei', 'image/heic'],
  ['…ftyphev', 'image/heic'],
  ['…ftypmif1', 'image/heic'],
  ['…ftypmsf1', 'image/heic'],
  ['…ftypavi', 'image/avif'],
  ['…ftypqt  ', 'video/quicktime'],
  ['…ftypM4A ', 'audio/mp4'],
  ['…ftyp', 'video/mp4'],
]

/**
 * Returns the MIME type, or an empty string if it is unknown: for text files, office documents, most sounds, and files
 * that can't be read.
 */
export async function readFileType(file: Blob): Promise<string> {
  const start = await file
    .slice(0, 16)
    .arrayBuffer()
    .catch(() => new ArrayBuffer())
  const bytes = new Uint8Array(start)
  const text = String.fromCharCode(...bytes)
  const found = beginnings.find(([start]) => {
    const [before = '', after = ''] = start.split('…')
    return text.startsWith(before) && (!after || text.startsWith(after, before.length + 4))
  })
  return found?.[1] ?? ''
}
