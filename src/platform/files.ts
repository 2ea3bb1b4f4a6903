import { readFileType } from './fileType'

/**
 * Files behind temporary paths.
 *
 * A downloaded file gets an address that pictures and previews take. Its name and type would be lost behind that
 * address, so they are remembered here until the path is released.
 */
const files = new Map<string, File>()

export function keepFile(file: File): string {
  const path = URL.createObjectURL(file)
  files.set(path, file)
  return path
}

export function releaseFile(path: string): void {
  if (files.delete(path)) URL.revokeObjectURL(path)
}

/** The file behind a temporary path, or what a local address (blob:, data:) gives. Fails when it can't be read. */
export async function readLocalFile(path: string): Promise<File> {
  const kept = files.get(path)
  if (kept) return kept
  if (!path) throw new Error('no path')
  const reply = await fetch(path)
  const content = await reply.blob()
  // The server of an app like this one answers a missing file with the app's own page.
  const isPage = !/^(blob|data):/.test(path) && content.type.startsWith('text/html')
  if (!reply.ok || isPage) throw new Error(`status ${reply.status}`)
  return new File([content], path.slice(path.lastIndexOf('/') + 1) || 'upload', { type: content.type })
}

interface FileChoice {
  /** As the `accept` attribute of a file input: "image/*", ".pdf,.docx". */
  accept?: string
  /** Opens the camera where the phone has one. */
  camera?: boolean
  signal?: AbortSignal
}

/** How long a choice may take to arrive after the picker has closed, in milliseconds. */
const patience = 3000

/**
 * Calls back when the picker must have been closed without a choice: older web views don't tell, they only show the
 * page again. Those that know popovers always tell, and may take longer than that to fetch a photo from the cloud.
 */
function watchReturn(onReturn: () => void, signal: AbortSignal) {
  if ('popover' in HTMLElement.prototype) return
  let waiting: ReturnType<typeof setTimeout> | undefined
  const wait = () => {
    clearTimeout(waiting)
    if (document.visibilityState === 'visible') waiting = setTimeout(onReturn, patience)
  }
  for (const event of ['focus', 'pointerdown', 'visibilitychange'])
    window.addEventListener(event, wait, { capture: true, signal })
  signal.addEventListener('abort', () => clearTimeout(waiting))
}

/** Opens the phone's picker. A dismissed picker gives an empty list, and so does one that is no longer wanted. */
export function pickFiles({ accept = '', camera = false, signal }: FileChoice = {}): Promise<File[]> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return resolve([])
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.hidden = true
    if (camera) input.setAttribute('capture', 'environment')
    const open = new AbortController()
    const finish = () => {
      open.abort()
      signal?.removeEventListener('abort', finish)
      input.remove()
      resolve(signal?.aborted ? [] : [...(input.files ?? [])])
    }
    for (const event of ['change', 'cancel', 'abort']) input.addEventListener(event, finish)
    input.addEventListener('error', () => {
      reject(new Error('file picker failed'))
      finish()
    })
    signal?.addEventListener('abort', finish)
    // Some web views open the picker only for an element of the page.
    document.body.append(input)
    input.click()
    watchReturn(finish, open.signal)
  })
}

export interface ImageInformation {
  /** 0 for a picture of a kind that this phone can't draw. */
  width: number
  height: number
  /** What it really is, whatever its name says: "jpeg", "png", "heic". */
  type: string
}

/** Fails with the key of a text when the file is broken or no picture. */
export async function readImageInformation(file: File): Promise<ImageInformation> {
  const type = (await readFileType(file)).replace('image/', '')
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
  } catch (cause) {
    // Only iPhones draw what iPhones photograph.
    if (/heic|avif/.test(type)) return { width: 0, height: 0, type }
    throw new Error('mobile.cannotUpload', { cause })
  } finally {
    URL.revokeObjectURL(image.src)
  }
  return { width: image.naturalWidth, height: image.naturalHeight, type }
}
