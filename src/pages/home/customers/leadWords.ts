import { noFigure } from '@/i18n/numbers'
import { reportChannelLabel } from '../report/channels'
import { formatReportTime } from '../report/format'
import type { Lead } from './leads'

export const nameOf = ({ name }: Lead) => name || noFigure

export const sourceOf = ({ channelName, channelType }: Lead) => channelName || reportChannelLabel(channelType)

export const firstTouchOf = ({ firstTouchAt }: Lead, timezone: string) =>
  formatReportTime(firstTouchAt, timezone)
