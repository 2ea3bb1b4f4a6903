import { findChannelKind } from '@/domain/channels/catalog'
import { channelLabel } from '@/domain/channels/texts'
import { reportText } from './reportText'

/** The name of a kind of channel in reports. An unknown kind is shown as the server sent it. */
export function reportChannelLabel(channel: string | undefined): string {
  if (!channel || channel === 'unknown') return reportText('report.unknown_channel')
  return findChannelKind(channel) ? channelLabel(channel) : channel
}
