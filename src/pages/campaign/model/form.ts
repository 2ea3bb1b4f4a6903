import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { campaignKind, isCampaignKind } from '@/domain/campaigns/kinds'
import type { Campaign } from '@/domain/campaigns/record'
import { isValidTemplateConfig, readTemplateConfig } from '@/domain/whatsappTemplates/config'
import { type AudienceFields, readAudience } from './audience'
import { type AudienceFilterRule, isSupportedAudienceRule } from './audienceRule'
import { type DailyFields, readDaily } from './daily'
import { type DormantFields, readDormant } from './dormant'
import { type HolidayGreetingSettings, hasKnownHolidays, readHoliday } from './holiday'
import { type MessageFields, readMessages } from './messages'
import { type MomentsSettings, readMoments } from './moments'
import { type IntervalFields, readInterval, readSchedule, type ScheduleFields } from './schedule'
import { sectionsOf } from './sections'

/**
 * A campaign as the editor holds it, with the settings of every kind: they stay while the user looks at another one. It
 * is never changed in place.
 */
export interface CampaignForm
  extends AudienceFields, MessageFields, ScheduleFields, IntervalFields, DailyFields, DormantFields {
  kind: string
  name: string
  /** The account that sends. */
  accountId: string
  holidayGreeting: HolidayGreetingSettings
  wechatMoments: MomentsSettings
}

/** In characters. */
export const longestName = 100

/**
 * None for kinds without a delivery section. Their daily or half-hourly rhythm would become the plan of the messages, once
 * the user makes an ordinary campaign of them.
 */
const readOwnSchedule = (record: UnknownRecord) =>
  readSchedule(sectionsOf(campaignKind(record)).includes('delivery') ? record : {})

/** An empty record gives a new campaign. */
export const campaignToForm = (record: UnknownRecord = {}): CampaignForm => ({
  kind: campaignKind(record),
  name: firstText(record.name),
  accountId: firstText(record.exaChatChannelId),
  ...readAudience(record),
  ...readMessages(record),
  ...readOwnSchedule(record),
  ...readInterval(record),
  ...readDaily(record),
  ...readDormant(record),
  holidayGreeting: readHoliday(record),
  wechatMoments: readMoments(record),
})

const operationTypes = [
  'direct_message',
  'daily_greeting',
  'wechat_moments_publish',
  'wechat_moments_engagement',
]

/** Whether the form can hold the whole campaign. Any other is edited in the web console. */
export function isPhoneEditable({ kind, raw }: Campaign): boolean {
  const { operationType, filterRule, messages } = raw
  const hasTemplate =
    Array.isArray(messages) && messages.some((message) => isRecord(message) && message.type === 'template')
  return (
    isCampaignKind(kind) &&
    operationTypes.includes(firstText(operationType, 'direct_message')) &&
    isSupportedAudienceRule((filterRule as AudienceFilterRule | null) ?? undefined) &&
    (!hasTemplate || isValidTemplateConfig(readTemplateConfig(raw))) &&
    (kind !== 'holiday_greeting' || hasKnownHolidays(readHoliday(raw)))
  )
}
