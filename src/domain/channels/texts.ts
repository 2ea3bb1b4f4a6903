import { registerTexts, translate } from '@/i18n/translate'
import { channelCatalog, channelTextKey } from './catalog'

registerTexts(
  Object.fromEntries(channelCatalog.map(({ key, name }) => [channelTextKey(key), name])),
  'mobile.reportChannel.',
)

/** The name of a kind of channel. A type that the app doesn't know is shown as it is. */
export function channelLabel(type: string): string {
  const key = `mobile.reportChannel.${channelTextKey(type)}`
  const name = translate(key)
  return name === key ? type : name
}
