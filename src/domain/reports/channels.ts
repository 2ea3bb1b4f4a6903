import { findChannelKind } from '@/domain/channels/catalog'
import { channelLabel } from '@/domain/channels/texts'
import { reportText } from './reportText'

/** A channel's name as the reports write it. A channel that the app doesn't know is shown as the server names it. */
export function reportChannelLabel(channel: string | undefined): string {
  if (!channel || channel === 'unknown') return reportText('report.unknown_channel')
  return findChannelKind(channel) ? channelLabel(channel) : channel
}
