import { readLocalFile } from './files'
import { isNativeShell } from './shell'

/**
 * The file extension for each content type. It is added to names without an extension, such as the title of a web page.
 */
const endings: Readonly<Record<string, string>> = {
  'text/html': '.html',
  'text/markdown': '.md',
  'text/plain': '.txt',
  'application/pdf': '.pdf',
}

/**
 * Saves a temporary file on the phone. The file is never opened here: an uploaded web page would run as part of this
 * app and could read the session.
 *
 * The server's response contains a file name, but browsers hide it if the file comes from another origin. Then pass the
 * name as `knownName`.
 */
export async function saveFile(path: string, knownName = ''): Promise<void> {
  const stored = await readLocalFile(path)
  // The name may be a web address, such as "https://example.com". That has no file extension.
  const ending = /^[^/]+\.[a-z]\w{1,4}$/i.test(knownName) ? '' : (endings[stored.type.split(';')[0]!] ?? '')
  const file = knownName ? new File([stored], knownName + ending, { type: stored.type }) : stored
  if (isNativeShell()) {
    const { shareFile } = await import('./shareFile')
    return shareFile(file)
  }
  // All browsers save files of this type, even browsers that ignore `download`.
  const url = URL.createObjectURL(new Blob([file], { type: 'application/octet-stream' }))
  const link = document.createElement('a')
  link.href = url
  link.download = file.name
  link.click()
  // Keep the address for a while: the browser reads the file after the click, and doesn't report when it is done.
  setTimeout(() => URL.revokeObjectURL(url), 60_000)
}
