import { readLocalFile } from './files'
import { isNativeShell } from './shell'

/** Of what is made of web pages: their titles have none. */
const endings: Readonly<Record<string, string>> = {
  'text/html': '.html',
  'text/markdown': '.md',
  'text/plain': '.txt',
  'application/pdf': '.pdf',
}

/**
 * Gives a temporary file to the phone, under its name. It is never opened from here: a page that somebody uploaded
 * would run as a part of this app and could read the session. `knownName` goes before the one that the file came with:
 * of downloads from another origin browsers hide it.
 */
export async function saveFile(path: string, knownName = ''): Promise<void> {
  const stored = await readLocalFile(path)
  const ending = /\.[a-z]\w{1,4}$/i.test(knownName) ? '' : (endings[stored.type.split(';')[0]!] ?? '')
  const file = knownName ? new File([stored], knownName + ending, { type: stored.type }) : stored
  if (isNativeShell()) {
    const { shareFile } = await import('./shareFile')
    return shareFile(file)
  }
  // Of a kind that no browser shows, not even one that ignores `download`.
  const url = URL.createObjectURL(new Blob([file], { type: 'application/octet-stream' }))
  const link = document.createElement('a')
  link.href = url
  link.download = file.name
  link.click()
  // Browsers read it after the click, and tell nobody when they are done.
  setTimeout(() => URL.revokeObjectURL(url), 60_000)
}
