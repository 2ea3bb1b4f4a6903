import { readFileType } from './fileType'

/**
 * Downloaded files by their temporary path.
 *
 * The path is an address that images and previews can load. It doesn't contain the file's name, so this map keeps the
 * whole file until `releaseFile` is called.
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

/** Returns the file that has this temporary path. Any other address is downloaded. Fails if the file can't be read. */
export async function readLocalFile(path: string): Promise<File> {
  const kept = files.get(path)
  if (kept) return kept
  if (!path) throw new Error('no path')
  const reply = await fetch(path)
  const content = await reply.blob()
  // If the file is missing, the server may send the app's HTML page instead of an error.
  const isPage = !/^(blob|data):/.test(path) && content.type.startsWith('text/html')
  if (!reply.ok || isPage) throw new Error(`status ${reply.status}`)
  return new File([content], path.slice(path.lastIndexOf('/') + 1) || 'upload', { type: content.type })
}

interface FileChoice {
  /** Like the `accept` attribute of a file input: "image/*", ".pdf,.docx". */
  accept?: string
  /** Opens the camera where the phone has one. */
  camera?: boolean
  signal?: AbortSignal
}

/** How long to wait for the chosen files after the picker has closed, in milliseconds. */
const patience = 3000

/**
 * Older web views send no event when the user closes the picker without choosing a file. For them, this function calls
 * `onReturn` a while after the app is visible again.
 *
 * Newer web views, which also support popovers, always send an event. For them, this function does nothing: a photo
 * that the phone has to fetch from the cloud could arrive after the wait.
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

/** Opens the phone's file picker. Returns an empty list if the user closes the picker, or if `signal` is aborted. */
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
    // Some web views open the picker only if the input is part of the page.
    document.body.append(input)
    input.click()
    watchReturn(finish, open.signal)
  })
}

export interface ImageInformation {
  /** 0, like `height`, if this phone can't draw pictures of this type. */
  width: number
  height: number
  /** Read from the content, not from the file name: "jpeg", "png", "heic". */
  type: string
}

/** Fails if the file is broken or isn't a picture. */
export async function readImageInformation(file: File): Promise<ImageInformation> {
  const type = (await readFileType(file)).replace('image/', '')
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
  } catch (cause) {
    // A photo from an iPhone may be valid although this phone can't draw it.
    if (/heic|avif/.test(type)) return { width: 0, height: 0, type }
    throw new Error('mobile.cannotUpload', { cause })
  } finally {
    URL.revokeObjectURL(image.src)
  }
  return { width: image.naturalWidth, height: image.naturalHeight, type }
}
