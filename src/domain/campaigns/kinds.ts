import { isRecord, type UnknownRecord } from '@/core/records'
import { campaignConsoleText } from './consoleText'
import './texts'

/**
 * The kinds of automatic campaigns, in the order in which the user sees them. Users can set up `proactive_follow_up`
 * only in the web console.
 */
export const automationToolKinds = [
  'holiday_greeting',
  'dormant_reactivation',
  'daily_greeting',
  'wechat_moments_publish',
  'wechat_moments_engagement',
  'proactive_follow_up',
] as const
export type ToolKind = (typeof automationToolKinds)[number]

/** The kinds that users can create and edit in this app, in the order of the filter for campaigns. */
export const campaignKinds = [
  'normal',
  'daily_greeting',
  'holiday_greeting',
  'dormant_reactivation',
  'wechat_moments_publish',
  'wechat_moments_engagement',
] as const
type CampaignKind = (typeof campaignKinds)[number]

export const isCampaignKind = (kind: unknown): kind is CampaignKind =>
  campaignKinds.some((known) => known === kind)

export const isMomentsKind = (kind: string): boolean => kind.startsWith('wechat_moments_')

/** Reads the kind of a stored campaign. It may be one that only the web console knows. */
export function campaignKind({
  kind,
  marketingType,
  holidayGreeting,
  dormantReactivationEnabled,
  operationType,
}: UnknownRecord): string {
  const named = kind || marketingType
  if (named) return String(named)
  if (isRecord(holidayGreeting) && holidayGreeting.enabled === true) return 'holiday_greeting'
  if (dormantReactivationEnabled === true) return 'dormant_reactivation'
  const type = String(operationType ?? '')
  return type === 'daily_greeting' || isMomentsKind(type) ? type : 'normal'
}

export const kindName = (kind: string): string => campaignConsoleText(`marketing.types.${kind}`)
