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
/** Milliseconds between two attempts. */
const pause = 2000

/** The address of a picture to scan. The server takes a moment to start a session for the phone. */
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

/** Empty while there is none. */
export function parseActivationQr(answer: unknown): string {
  const info = isRecord(answer) && isRecord(answer.info) ? answer.info : answer
  if (!isRecord(info)) throw invalid()
  const code = trimmedText(info.url, info.qrCode)
  if (!code || isSafeAddress(code)) return code
  // Half of the servers send the picture itself, without saying that it is one.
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
