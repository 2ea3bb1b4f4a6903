import { channelActivationApi } from '@/api/channelActivation'
import { isSafeAddress } from '@/core/addresses'
import { firstText, isRecord, recordOf, trimmedText } from '@/core/records'
import { cancellation, RequestError } from '@/core/requestError'
import { registerTexts } from '@/i18n/translate'

registerTexts({
  'channelActivation.notReady': [
    '二维码尚未就绪，请稍后刷新。',
    '二維碼尚未就緒，請稍後重新整理。',
    'The QR code is not ready. Refresh shortly.',
  ],
  'channelActivation.invalid': [
    '二维码图片无效，请刷新重试。',
    '二維碼圖片無效，請重新整理後再試。',
    'Invalid QR image. Refresh and try again.',
  ],
})

const attempts = 3
/** The time between two attempts, in milliseconds. */
const pause = 2000

/** Loads the address of the QR code to scan. Tries several times: the server may need a moment to create the code. */
export async function fetchActivationQrCode(channelId: string, signal: AbortSignal): Promise<string> {
  for (let attempt = 1; attempt <= attempts; attempt++) {
    if (attempt > 1) await new Promise((resolve) => setTimeout(resolve, pause))
    if (signal.aborted) throw cancellation()
    try {
      const code = parseActivationQr(await channelActivationApi.getActivateInfo({ channelId }, { signal }))
      if (code) return code
    } catch (error) {
      if (!isStarting(error)) throw error
    }
  }
  throw new Error('mobile.channelActivation.notReady')
}

/** The address of the QR code. Empty if the server has none yet. */
export function parseActivationQr(answer: unknown): string {
  const info = isRecord(answer) && isRecord(answer.info) ? answer.info : answer
  if (!isRecord(info)) throw invalid()
  const code = trimmedText(info.url, info.qrCode)
  if (!code || isSafeAddress(code)) return code
  // Some servers send the picture itself as plain base64, without the beginning of a `data:` address.
  const type = trimmedText(info.type, 'image/png').toLowerCase()
  const picture = /^data:/i.test(code) ? code : `data:${type};base64,${code}`
  if (!isPicture(picture)) throw invalid()
  return picture
}

const isPicture = (address: string) =>
  /^data:image\/(png|jpeg);base64,(?:[a-z\d+/]{4})*(?:[a-z\d+/]{2}==|[a-z\d+/]{3}=)?$/i.test(address)

const invalid = () => new Error('mobile.channelActivation.invalid')

function isStarting(error: unknown): boolean {
  if (!(error instanceof RequestError) || [401, 403].includes(error.statusCode ?? 0)) return false
  const { message, msg, error: cause } = recordOf(error.data)
  const reason = isRecord(cause) ? cause.message : cause
  const words = [error.message, message, msg, reason].map((text) => firstText(text)).join('\n')
  return error.statusCode === 503 || /session[^.\n]*starting|正在启动|启动中|啟動中/i.test(words)
}
