/** What a file really is, by its first bytes. Names and what phones make of them are often wrong. */

/** "…" stands for four bytes of any value. */
const beginnings: [start: string, type: string][] = [
  ['\xff\xd8\xff', 'image/jpeg'],
  ['\x89PNG\r\n\x1a\n', 'image/png'],
  ['GIF87a', 'image/gif'],
  ['GIF89a', 'image/gif'],
  ['RIFF…WEBP', 'image/webp'],
  ['RIFF…WAVE', 'audio/wav'],
  ['%PDF-', 'application/pdf'],
  // A family of containers, told apart by their brand.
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
 * The MIME type, empty for what the first bytes don't tell: texts, office documents, most sounds, and whatever can't be
 * read.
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
