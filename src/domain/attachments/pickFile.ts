import { commonText } from '@/i18n/firstTexts'
import { pickFiles } from '@/platform/files'

interface PickOptions {
  /** Like the `accept` attribute of a file input. */
  accept?: string
  /** File extensions, with or without a dot. Used if `accept` is empty. */
  extensions?: readonly string[]
  signal?: AbortSignal
}

/** Returns the value of `accept` for these extensions. Leaves out malformed ones. */
export function acceptExtensions(extensions: readonly string[]): string {
  const names = extensions.map((extension) => extension.replace(/^\./, '').toLowerCase())
  return [...new Set(names)]
    .filter((name) => /^[a-z\d]+$/.test(name))
    .map((name) => `.${name}`)
    .join()
}

/** Lets the user pick one file. Undefined when none was picked or the signal was aborted. */
export async function pickFile({ accept, extensions = [], signal }: PickOptions = {}): Promise<
  File | undefined
> {
  try {
    const [file] = await pickFiles({ accept: accept || acceptExtensions(extensions), signal })
    return file
  } catch {
    throw new Error(commonText('requestFailed'))
  }
}
