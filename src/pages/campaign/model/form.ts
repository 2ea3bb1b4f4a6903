import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { campaignKind, isCampaignKind } from '@/domain/campaigns/kinds'
import type { Campaign } from '@/domain/campaigns/record'
import { isValidTemplateConfig, readTemplateConfig } from '../whatsappTemplate/config'
import { type AudienceFields, readAudience } from './audience'
import { isSupportedAudienceRule } from './audienceRule'
import { type DailyFields, readDaily } from './daily'
import { type DormantFields, readDormant } from './dormant'
import { type HolidayGreetingSettings, hasKnownHolidays, readHoliday } from './holiday'
import { type MessageFields, readMessages } from './messages'
import { type MomentsSettings, readMoments } from './moments'
import { type IntervalFields, readInterval, readSchedule, type ScheduleFields } from './schedule'
import { sectionsOf } from './sections'

/**
 * The values in the editor. They include the settings of all kinds of campaigns, so that nothing is lost when the user
 * switches to another kind and back. Each change creates a new object.
 */
export interface CampaignForm
  extends AudienceFields, MessageFields, ScheduleFields, IntervalFields, DailyFields, DormantFields {
  kind: string
  name: string
  /** The id of the account that sends the campaign. */
  accountId: string
  holidayGreeting: HolidayGreetingSettings
  wechatMoments: MomentsSettings
}

/** In characters. */
export const longestName = 100

/**
 * Reads the schedule only if the user can edit it. Some kinds of campaigns repeat automatically: if the user turns such
 * a campaign into an ordinary one, it must not go on repeating.
 */
const readOwnSchedule = (record: UnknownRecord) =>
  readSchedule(sectionsOf(campaignKind(record)).includes('delivery') ? record : {})

/** An empty record returns the form of a new campaign. */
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
const triggerTypes = ['immediate', 'scheduled', 'periodic']

/** Whether the form can represent the whole campaign. If not, the user has to edit it in the web console. */
export function isPhoneEditable({ kind, raw }: Campaign): boolean {
  const { operationType, triggerType, messages } = raw
  const hasTemplate =
    Array.isArray(messages) && messages.some((message) => isRecord(message) && message.type === 'template')
  return (
    isCampaignKind(kind) &&
    operationTypes.includes(firstText(operationType, 'direct_message')) &&
    // The form would turn an unknown trigger into "Send now".
    triggerTypes.includes(firstText(triggerType, 'immediate')) &&
    isSupportedAudienceRule(readAudience(raw).filterRule) &&
    (!hasTemplate || isValidTemplateConfig(readTemplateConfig(raw))) &&
    (kind !== 'holiday_greeting' || hasKnownHolidays(readHoliday(raw)))
  )
}
