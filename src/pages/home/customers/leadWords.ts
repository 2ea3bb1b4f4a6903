import { reportChannelLabel } from '@/domain/reports/channels'
import { formatReportTime } from '@/domain/reports/format'
import { noFigure } from '@/i18n/numbers'
import type { Lead } from './leads'

export const nameOf = ({ name }: Lead) => name || noFigure

export const sourceOf = ({ channelName, channelType }: Lead) => channelName || reportChannelLabel(channelType)

export const firstTouchOf = ({ firstTouchAt }: Lead, timezone: string) =>
  formatReportTime(firstTouchAt, timezone)
