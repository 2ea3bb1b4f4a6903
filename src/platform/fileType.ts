/** Reads a file's type from its first bytes, since its name and the type that the phone reports are often wrong. */

/** "…" stands for four bytes of any value. */
const beginnings: [start: string, type: string][] = [
  ['\xff\xd8\xff', 'image/jpeg'],
  ['\x89PNG\r\n\x1a\n', 'image/png'],
  ['GIF87a', 'image/gif'],
  ['GIF89a', 'image/gif'],
  ['RIFF…WEBP', 'image/webp'],
  ['RIFF…WAVE', 'audio/wav'],
  ['%PDF-', 'application/pdf'],
  // These formats share a container. The letters after "ftyp" tell them apart.
  ['…ftyphei', 'image/heic'],
  ['…ftyphev', 'image/heic'],
  ['…ftypmif1', 'image/heic'],
  ['…ftypmsf1', 'image/heic'],
  ['…ftypavi', 'image/avif'],
  ['…ftypqt  ', 'video/quicktime'],
  ['…ftypM4A ', 'audio/mp4'],
  ['…ftyp', 'video/mp4'],
]

/** Returns the MIME type. Empty for texts, office documents, most sounds and files that can't be read. */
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
