import { textsOf } from '@/i18n/translate'
import { writeClipboard } from '@/platform/clipboard'
import { showToast } from '@/platform/prompts'

export const clipboardText = textsOf('mobile.', {
  clipboardCopied: ['已复制', '已複製', 'Copied'],
  clipboardRefused: ['无法复制', '無法複製', 'Copy failed'],
  /** Shown if copying fails and the user can select the text instead. */
  copyFailed: [
    '无法复制，请长按选择文字',
    '無法複製，請長按選取文字',
    'Copy failed. Hold the text to select it',
  ],
})

/** Copies the text and confirms that in a toast. If the phone refuses, throws an error with the key of its message. */
export async function copyToClipboard(text: string): Promise<void> {
  await writeClipboard(text).catch((cause: unknown) => {
    throw new Error('mobile.clipboardRefused', { cause })
  })
  showToast(clipboardText('clipboardCopied'), 1500)
}
