import { installation } from '@/core/installation'
import { canShare, isNativeShell, shareLink } from '@/platform/shell'
import './texts'

const failure = (cause?: unknown) => new Error('mobile.helpShareFailed', { cause })

const helpRoute = '/pages/support/index?mode=help'
const articleForm = /^[a-z\d][a-z\d-]{0,63}$/i
const routeForm = /^#\/pages\/support\/index\?mode=help(?:&id=[a-zA-Z\d][a-zA-Z\d-]{0,63})?$/

/** Hosts that can't be reached from the internet. */
const privateHosts = [
  /^[^.[]*$/,
  /(?:^|\.)(?:localhost|local)$/,
  /^\[(?:::1?\]|::ffff:|f[cd]|fe[89ab])/,
  /^(?:0|10|127|22[4-9]|2[3-5]\d)\.\d+\.\d+\.\d+$/,
  /^(?:169\.254|172\.(?:1[6-9]|2\d|3[01])|192\.168|100\.(?:6[4-9]|[7-9]\d|1[01]\d|12[0-7]))\.\d+\.\d+$/,
]

function parse(address: string): URL {
  try {
    return new URL(address)
  } catch (cause) {
    throw failure(cause)
  }
}

/** Throws an error unless the address is public and contains no secrets. */
export function checkShareUrl(address: string, withFragment = false): URL {
  // `URL` silently removes some of these characters, which may result in a different address.
  if (/[\s\\\u0000-\u001f\u007f]/.test(address)) throw failure()
  const url = parse(address)
  const host = url.hostname.toLowerCase().replace(/\.$/, '')
  const isPublic =
    url.protocol === 'https:' &&
    !url.username &&
    !url.password &&
    !url.search &&
    (withFragment || !url.hash) &&
    !privateHosts.some((form) => form.test(host))
  if (!isPublic) throw failure()
  return url
}

/** A link to the help centre or to one of its articles. People without an account can open it, too. */
export function buildHelpShareUrl(articleId = '', base = installation.shareBase): string {
  const isHere = !base && !isNativeShell()
  const url = checkShareUrl(isHere ? location.origin + location.pathname : base)
  if (articleId && !articleForm.test(articleId)) throw failure()
  url.hash = articleId ? `${helpRoute}&id=${articleId}` : helpRoute
  return url.href
}

/**
 * Opens the phone's share sheet. Call this during a tap: otherwise browsers refuse it. If the user closes the sheet
 * without sharing, no error is thrown.
 */
export async function shareHelpLink(link: {
  title: string
  url: string
  dialogTitle: string
}): Promise<void> {
  const url = checkShareUrl(link.url, true)
  if (!routeForm.test(url.hash)) throw failure()
  if (!canShare()) throw new Error('mobile.helpShareUnsupported')
  try {
    await shareLink({ ...link, url: url.href })
  } catch (error) {
    const { code } = error as { code?: unknown }
    if (isNativeShell() && (code === 'UNIMPLEMENTED' || code === 'UNAVAILABLE'))
      throw new Error('mobile.helpShareUnsupported', { cause: error })
    throw failure(error)
  }
}
