import { channelTextKey } from '@/domain/channels/catalog'
import '@/domain/channels/texts'
import { translate } from '@/i18n/translate'

const sourceTexts: Readonly<Record<string, string>> = {
  conversation: 'mobile.cvConversationSource',
  import: 'mobile.cvImportSource',
  wechat_sync: 'mobile.cvWechatSync',
  wecom_sync: 'mobile.cvWecomSync',
}

/** Where a customer came from, in the user's language: a way of adding customers, or the kind of a channel. */
export function originLabel(value: unknown): string {
  const origin = typeof value === 'string' ? value.trim() : ''
  if (!origin) return '—'
  const key = Object.hasOwn(sourceTexts, origin)
    ? (sourceTexts[origin] ?? '')
    : `mobile.reportChannel.${channelTextKey(origin)}`
  const label = translate(key)
  return label === key ? origin : label
}
