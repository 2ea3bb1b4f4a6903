import { isRecord, recordsOf, type UnknownRecord } from '@/core/records'
import { isMomentsKind } from '@/domain/campaigns/kinds'
import { noSender, type Sender } from '@/domain/campaigns/record'
import type { GreetingTemplate } from '../greetings/greetingTemplate'
import { buildAudience, noAudience } from './audience'
import { type AudienceFilterRule, readAudienceRule, ruleScope } from './audienceRule'
import { checkCampaign } from './checks'
import { buildDaily } from './daily'
import { buildDormant } from './dormant'
import { type CampaignForm, campaignToForm } from './form'
import { buildHoliday } from './holiday'
import { buildMessages, findGreeting } from './messages'
import { buildMoments } from './moments'
import { buildInterval, buildSchedule } from './schedule'
import { sectionsOf } from './sections'

/**
 * What is sent to store a campaign. Fails with the first thing that is wrong. A daily greeting is checked with the
 * templates that it chooses from.
 */
export function buildCampaignPayload(
  form: CampaignForm,
  sender: Sender,
  record: UnknownRecord = {},
  templates: readonly GreetingTemplate[] = [],
): UnknownRecord {
  const stored = campaignToForm(record)
  checkCampaign(form, sender, record.id ? stored : undefined, templates)

  const now = new Date().toISOString()
  const build = (one: CampaignForm) => toBody(one, sender, record, now)
  return keepStored(build(form), build(stored), record)
}

/**
 * What a campaign sends, to whom and when. Left out is what servers add by themselves: ids, defaults, and values of fields
 * that its kind doesn't use.
 */
export function contentOf(record: UnknownRecord): UnknownRecord {
  const { messages, filterRule, ...body } = toBody(campaignToForm(record), noSender, {}, '')
  return {
    ...body,
    messages: recordsOf(messages).map(({ type, content }) => [type, content]),
    filterRule: readAudienceRule(filterRule as AudienceFilterRule | undefined),
  }
}

/** Fields that go back as they are stored unless the user has changed them. Those in one row make sense only together. */
const storedParts = [
  ['messages'],
  ['holidayGreeting'],
  ['dormantTierMessages'],
  ['wechatMoments'],
  ['scheduledTime', 'timezone'],
  ['periodType', 'periodInterval'],
  ['endConditionDate'],
]

/**
 * An empty list counts as missing: a template may be stored beside empty messages, but is sent as one of them, and a
 * campaign that writes its messages by itself sends none.
 */
const isFilled = (one: UnknownRecord, name: string) =>
  name in one && !(Array.isArray(one[name]) && !one[name].length)

/**
 * Takes untouched fields from the stored record. The form can't hold all of them exactly, and builds some by the phone's
 * own time zone and language: correcting a name would change the hour and the words.
 */
function keepStored(body: UnknownRecord, untouched: UnknownRecord, record: UnknownRecord): UnknownRecord {
  const isUntouched = (name: string) => JSON.stringify(body[name]) === JSON.stringify(untouched[name])
  const kept = storedParts
    .filter((part) => part.every(isUntouched))
    .flat()
    .filter((name) => isFilled(body, name) && isFilled(record, name))
  return { ...body, ...Object.fromEntries(kept.map((name) => [name, record[name]])) }
}

function toBody(form: CampaignForm, sender: Sender, record: UnknownRecord, now: string): UnknownRecord {
  const { kind } = form
  const sections = sectionsOf(kind)
  return {
    name: form.name.trim(),
    exaChatChannelId: form.accountId,
    operationType: kind === 'daily_greeting' || isMomentsKind(kind) ? kind : 'direct_message',
    messages: [],
    ...(sections.includes('audience')
      ? { ...formerRule(record, sender), ...buildAudience(form, sender) }
      : noAudience),
    ...(sections.includes('delivery')
      ? { ...buildSchedule(form), ...buildInterval(form) }
      : { sendIntervalType: 'system_default' }),
    ...buildContent(form, record, now),
  }
}

/** A server that adds these fields to the stored ones would keep a rule that was taken away. */
const formerRule = ({ filterRule }: UnknownRecord, { id, type }: Sender): UnknownRecord =>
  isRecord(filterRule) && Array.isArray(filterRule.conditions) && filterRule.conditions.length
    ? { filterRule: { conditions: [], channelInfo: ruleScope(id, type) } }
    : {}

const greeted = (quoteCustomerName: boolean) => ({
  quoteCustomerName,
  enableDynamicPrefix: quoteCustomerName,
})

function buildContent(form: CampaignForm, record: UnknownRecord, now: string): UnknownRecord {
  const { kind, quoteCustomerName, holidayGreeting, wechatMoments } = form
  const noHoliday = { holidayGreeting: { ...buildHoliday(holidayGreeting), enabled: false } }
  const notDormant = { dormantReactivationEnabled: false }
  const ordinary = { messageMode: 'ordinary', ...greeted(quoteCustomerName) }
  // A server that adds these fields to the stored ones would keep a former kind.
  const formerMarks = {
    ...(isRecord(record.holidayGreeting) && record.holidayGreeting.enabled === true && noHoliday),
    ...(record.dormantReactivationEnabled === true && notDormant),
  }

  if (kind === 'daily_greeting') return { ...buildDaily(form), ...formerMarks }
  if (kind === 'holiday_greeting')
    return { ...ordinary, ...greeted(false), holidayGreeting: buildHoliday(holidayGreeting), ...notDormant }
  if (kind === 'dormant_reactivation') {
    const greeting = quoteCustomerName ? findGreeting(record.dormantTierMessages) : ''
    return { ...ordinary, ...noHoliday, ...buildDormant(form, greeting) }
  }
  if (isMomentsKind(kind)) {
    const moments = {
      ...ordinary,
      ...noHoliday,
      ...notDormant,
      wechatMoments: buildMoments(kind, wechatMoments),
    }
    return kind === 'wechat_moments_publish' ? moments : { ...moments, ...buildScan(form, now) }
  }
  if (form.messageMode === 'template')
    return {
      messageMode: 'template',
      messages: [{ type: 'template', content: JSON.stringify(form.templateConfig) }],
      targetGroupChatIds: [],
      ...greeted(false),
      ...formerMarks,
    }
  const greeting = quoteCustomerName ? findGreeting(record.messages) : ''
  return { ...ordinary, messages: buildMessages(form.messages, greeting), ...formerMarks }
}

/** Moments engagement has no schedule: it looks for new posts every so many minutes. */
const buildScan = ({ wechatMoments, timezone }: CampaignForm, now: string): UnknownRecord => ({
  triggerType: 'periodic',
  periodType: 'minute',
  periodInterval: wechatMoments.scanIntervalMinutes,
  scheduledTime: now,
  timezone,
  endConditionType: wechatMoments.endAt ? 'by_date' : 'never',
  endConditionDate: wechatMoments.endAt,
})
