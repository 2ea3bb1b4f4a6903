import { firstText, isRecord, recordsOf, type UnknownRecord } from '@/core/records'
import { readMoment } from '@/domain/calendar/dateTime'
import { isMomentsKind } from '@/domain/campaigns/kinds'
import { noSender, type Sender } from '@/domain/campaigns/record'
import type { GreetingTemplate } from '../greetings/greetingTemplate'
import { buildAudience, noAudience } from './audience'
import { type AudienceFilterRule, readAudienceRule, ruleScope } from './audienceRule'
import { checkCampaign } from './checks'
import { buildDaily, withTranslations } from './daily'
import { buildDormant } from './dormant'
import { type CampaignForm, campaignToForm } from './form'
import { buildHoliday } from './holiday'
import { buildMessages, findGreeting, sentAgain } from './messages'
import { buildMoments } from './moments'
import { buildInterval, buildSchedule } from './schedule'
import { sectionsOf } from './sections'

/**
 * Returns the request body that stores a campaign, or throws an error for the first invalid field. `record` is the
 * stored campaign. `templates` are those for daily greetings.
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
  const messages = recordsOf(record.messages).map(sentAgain)
  return keepStored(build(withTranslations(form, templates)), build(stored), {
    ...record,
    ...timesOf(record),
    messages,
  })
}

/** A timestamp, or a text that ends with a time zone. */
const moment = /^\d+$|Z$|[+-]\d\d:?\d\d$/

/**
 * The stored times in the format that the server expects. It may send them in another one. Leaves out texts without a
 * time zone: the phone would read them in its own time zone, which may not be the one that the server means.
 */
const timesOf = (record: UnknownRecord): UnknownRecord =>
  Object.fromEntries(
    ['scheduledTime', 'endConditionDate'].flatMap((name) => {
      const time = moment.test(firstText(record[name])) && readMoment(record[name])
      return time ? [[name, time.toISOString()]] : []
    }),
  )

/**
 * Returns what a campaign sends, to whom and when, so that two campaigns can be compared. Leaves out what the server
 * adds, such as ids, and fields that the campaign's kind doesn't use.
 */
export function contentOf(record: UnknownRecord): UnknownRecord {
  const { messages, filterRule, ...body } = toBody(campaignToForm(record), noSender, {}, '')
  return {
    ...body,
    messages: recordsOf(messages).map(({ type, content }) => [type, content]),
    filterRule: readAudienceRule(filterRule as AudienceFilterRule | undefined),
  }
}

/**
 * Fields that are sent back as they were stored, unless the user has changed them. Fields in the same array belong
 * together: if one of them has changed, all are sent as the form has them.
 */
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
 * Whether the field has a value other than an empty list. The stored `messages` replace those in the request only if
 * both lists are filled. Otherwise, an empty stored list could remove the template from the request, or old messages
 * could come back.
 */
const isFilled = (one: UnknownRecord, name: string) =>
  name in one && !(Array.isArray(one[name]) && !one[name].length)

/**
 * Replaces fields that the user hasn't changed by their stored values. The form can't represent all values exactly, and
 * some depend on the phone's time zone and language. Without this, renaming a campaign could change its time or texts.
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

/**
 * Removes the filter rule of the stored campaign, unless the form has a new rule. Without the empty rule in the
 * request, a server that only updates the given fields would keep the old rule.
 */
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
  // If the user has changed the kind of the campaign, switch off the old kind. A server that only updates the given
  // fields would keep it.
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

/** The schedule for liking and commenting on Moments: how often the server looks for new posts, and until when. */
const buildScan = ({ wechatMoments, timezone }: CampaignForm, now: string): UnknownRecord => ({
  triggerType: 'periodic',
  periodType: 'minute',
  periodInterval: wechatMoments.scanIntervalMinutes,
  scheduledTime: now,
  timezone,
  endConditionType: wechatMoments.endAt ? 'by_date' : 'never',
  endConditionDate: wechatMoments.endAt,
})
