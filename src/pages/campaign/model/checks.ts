import { isCampaignKind } from '@/domain/campaigns/kinds'
import type { Sender } from '@/domain/campaigns/record'
import type { GreetingTemplate } from '../greetings/greetingTemplate'
import { isValidTemplateConfig } from '../whatsappTemplate/config'
import { isSupportedAudienceRule } from './audienceRule'
import { findDailyProblem } from './daily'
import { findDormantProblem } from './dormant'
import { type CampaignForm, longestName } from './form'
import { findHolidayProblem } from './holiday'
import { findMessageProblem, isSendableOn } from './messages'
import { findMomentsProblem } from './moments'
import { isEndSound, isRhythmSound, isSendIntervalValid, isStartSound } from './schedule'
import { type Section, sectionsOf } from './sections'
import { isPersonalWechatType } from './sender'
import './texts'

/** The reason why a campaign can't be saved, and the field that has the problem. */
export class CampaignFieldError extends Error {
  override name = 'CampaignFieldError'
  constructor(
    readonly field: string,
    /** The key of the text to show. */
    readonly key: string,
  ) {
    super(key)
  }
}

type Finding = string | false | undefined
type Check = readonly [
  section: Section,
  field: string,
  /** Returns the key of the error text, or nothing if the field is valid. */
  find: (form: CampaignForm, sender: Sender, stored: CampaignForm | undefined) => Finding,
]

const required = 'mobile.required'

/** The checks, in the order in which they run. The user sees only the first error. */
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
      'mobile.camp.audienceRequired',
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
    'messages',
    'messages',
    // Only for new campaigns: after adding files, the user may have switched to an account that can't send them. The
    // account of a stored campaign can't be changed.
    ({ messageMode, messages }, { type }, stored) =>
      !stored &&
      messageMode === 'ordinary' &&
      !messages.every(isSendableOn(type)) &&
      'mobile.camp.mediaInvalid',
  ],
  ['delivery', 'scheduledTime', (form) => !isStartSound(form) && 'mobile.camp.invalidTime'],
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
 * Throws an error for the first invalid field. `stored` is the campaign before the user's changes; undefined for a new
 * campaign.
 */
export function checkCampaign(
  form: CampaignForm,
  sender: Sender,
  stored: CampaignForm | undefined,
  templates: readonly GreetingTemplate[],
): void {
  const sections = sectionsOf(form.kind)
  for (const [section, field, find] of checks) {
    const problem = sections.includes(section) && find(form, sender, stored)
    if (problem) throw new CampaignFieldError(field, problem)
  }
  const greetingProblem = sections.includes('greeting') && findDailyProblem(form, templates)
  if (greetingProblem) throw new CampaignFieldError(...greetingProblem)
}
