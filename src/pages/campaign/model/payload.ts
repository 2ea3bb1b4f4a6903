import { isRecord, type UnknownRecord } from '@/core/records'
import { isCampaignKind, isMomentsKind } from '@/domain/campaigns/kinds'
import { isValidTemplateConfig } from '@/domain/whatsappTemplates/config'
import type { GreetingTemplate } from '../greetings/template'
import { buildAudience, noAudience } from './audience'
import { isSupportedAudienceRule } from './audienceRule'
import { buildDaily, findDailyProblem } from './daily'
import { buildDormant, findDormantProblem } from './dormant'
import { type CampaignForm, campaignToForm, longestName } from './form'
import { buildHoliday, findHolidayProblem } from './holiday'
import { buildMessages, findGreeting, findMessageProblem } from './messages'
import { buildMoments, findMomentsProblem } from './moments'
import {
  buildInterval,
  buildSchedule,
  isEndSound,
  isRhythmSound,
  isSendIntervalValid,
  isStartSound,
} from './schedule'
import { type Section, sectionsOf } from './sections'
import { isPersonalWechatType, type Sender } from './sender'
import './texts'

/** What keeps a campaign from being saved, and the field that it is about. */
export class CampaignFieldError extends Error {
  override name = 'CampaignFieldError'
  constructor(
    readonly field: string,
    /** The text to show. */
    readonly key: string,
  ) {
    super(key)
  }
}

type Finding = string | false | undefined
type Check = readonly [
  section: Section,
  field: string,
  /** The key of what is wrong. */
  find: (form: CampaignForm, sender: Sender, record: UnknownRecord) => Finding,
]

const required = 'mobile.required'

/** In the order in which they are told. Those of sections that a kind doesn't have say nothing about it. */
const checks: readonly Check[] = [
  ['plan', 'name', ({ name }) => !name.trim() && required],
  ['plan', 'name', ({ name }) => name.trim().length > longestName && 'mobile.camp.nameTooLong'],
  [
    'plan',
    'accountId',
    ({ accountId }, { id }) => (!accountId || accountId !== id) && 'mobile.camp.accountRequired',
  ],
  ['plan', 'operationType', ({ kind }) => !isCampaignKind(kind) && 'mobile.camp.advanced'],
  [
    'audience',
    'audience',
    ({ audienceMode, customerIds, targetGroupIds }) =>
      audienceMode === 'selected' &&
      !customerIds.length &&
      !targetGroupIds.length &&
      'mobile.camp.audienceRequired',
  ],
  ['audience', 'audience', ({ filterRule }) => !isSupportedAudienceRule(filterRule) && required],
  [
    'audience',
    'audience',
    ({ kind, audienceMode, targetGroupIds }, { type }) =>
      audienceMode === 'selected' &&
      targetGroupIds.length > 0 &&
      !(kind === 'normal' && isPersonalWechatType(type)) &&
      required,
  ],
  ['automation', 'automation', findAutomationProblem],
  [
    'messages',
    'templateConfig',
    ({ messageMode, templateConfig }, { type }) =>
      messageMode === 'template' &&
      !(type === 'ali_whatsapp' && isValidTemplateConfig(templateConfig)) &&
      required,
  ],
  [
    'messages',
    'messages',
    ({ messageMode, messages }) => messageMode === 'ordinary' && findMessageProblem(messages),
  ],
  [
    'delivery',
    'scheduledTime',
    (form, _, record) => !isStartSound(form, record) && 'mobile.camp.invalidTime',
  ],
  ['delivery', 'periodWeekDays', (form) => !isRhythmSound(form) && required],
  ['delivery', 'endConditionDate', (form) => !isEndSound(form) && 'mobile.camp.invalidDates'],
  ['delivery', 'sendInterval', (form) => !isSendIntervalValid(form) && 'mobile.camp.invalidInterval'],
]

function findAutomationProblem(form: CampaignForm, { type }: Sender): string {
  const { kind, holidayGreeting, wechatMoments } = form
  const problem =
    kind === 'holiday_greeting'
      ? findHolidayProblem(holidayGreeting)
      : kind === 'dormant_reactivation'
        ? findDormantProblem(form)
        : findMomentsProblem(kind, wechatMoments, type)
  return !problem || problem.startsWith('mobile.') ? problem : `mobile.camp.pc.marketing.config.${problem}`
}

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
  const sections = sectionsOf(form.kind)
  for (const [section, field, find] of checks) {
    const problem = sections.includes(section) && find(form, sender, record)
    if (problem) throw new CampaignFieldError(field, problem)
  }
  const greetingProblem = sections.includes('greeting') && findDailyProblem(form, templates)
  if (greetingProblem) throw new CampaignFieldError(...greetingProblem)

  const now = new Date().toISOString()
  const build = (one: CampaignForm) => toBody(one, sender, record, now)
  return keepStored(build(form), build(campaignToForm(record)), record)
}

/** What goes back as it is stored while nobody touches it. What stands in one row makes sense only together. */
const storedParts = [
  ['messages'],
  ['holidayGreeting'],
  ['dormantTierMessages'],
  ['wechatMoments'],
  ['scheduledTime', 'timezone'],
  ['periodType', 'periodInterval'],
  ['endConditionDate'],
]

/** A template may be stored beside the messages, which are none then. It is sent as one of them. */
const isEmptyList = (stored: unknown) => Array.isArray(stored) && !stored.length

/**
 * Whoever corrects a name in New York, with an English app, changes neither the hour nor the words of a campaign that
 * was written in Shanghai. Whatever the form can't hold exactly isn't lost either.
 */
function keepStored(body: UnknownRecord, untouched: UnknownRecord, record: UnknownRecord): UnknownRecord {
  const isUntouched = (name: string) => JSON.stringify(body[name]) === JSON.stringify(untouched[name])
  const kept = storedParts
    .filter((part) => part.every(isUntouched))
    .flat()
    .filter((name) => name in body && name in record && !isEmptyList(record[name]))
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
    ...(sections.includes('audience') ? buildAudience(form, sender) : noAudience),
    ...(sections.includes('delivery')
      ? { ...buildSchedule(form), ...buildInterval(form) }
      : { sendIntervalType: 'system_default' }),
    ...buildContent(form, record, now),
  }
}

const greeted = (quoteCustomerName: boolean) => ({
  quoteCustomerName,
  enableDynamicPrefix: quoteCustomerName,
})

function buildContent(form: CampaignForm, record: UnknownRecord, now: string): UnknownRecord {
  const { kind, quoteCustomerName, holidayGreeting, wechatMoments } = form
  const noHoliday = { holidayGreeting: { ...holidayGreeting, enabled: false } }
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

/** Looking for new posts has a rhythm in place of a schedule. */
const buildScan = ({ wechatMoments, timezone }: CampaignForm, now: string): UnknownRecord => ({
  triggerType: 'periodic',
  periodType: 'minute',
  periodInterval: wechatMoments.scanIntervalMinutes,
  scheduledTime: now,
  timezone,
  endConditionType: wechatMoments.endAt ? 'by_date' : 'never',
  endConditionDate: wechatMoments.endAt,
})
