import { firstText, isRecord, recordOf, recordsOf, type UnknownRecord } from '@/core/records'
import { wallTimeIn } from '@/domain/calendar/zones'
import '@/domain/campaigns/texts'
import { cityCodeOf } from '../greetings/cities'
import {
  type GreetingContent,
  type GreetingDrafts,
  greetingSlots,
  type GreetingTemplate,
  type SlotTexts,
  writtenTexts,
} from '../greetings/greetingTemplate'
import { findPlaceholders, hasValidPlaceholders } from '../greetings/placeholders'
import { isPosterLayoutValid } from '../greetings/poster'
import './texts'

/**
 * The settings of a daily greeting, which is sent up to three times a day. All days and times are in China's time zone.
 */
export interface DailyFields {
  contentType: GreetingContent
  selectionMode: 'daily_greeting_fixed' | 'daily_greeting_random' | 'daily_greeting_sequential'
  avoidConsecutive: boolean
  cityName: string
  cityCode: string
  signature: string
  logoUrl: string
  dateMode: 'daily_greeting_every_day' | 'daily_greeting_workdays' | 'daily_greeting_weekends'
  startDate: string
  endDate: string
  /** The times at which greetings are sent, such as "08:00". Empty if none is sent at that time of day. */
  morningTime: string
  noonTime: string
  eveningTime: string
  /** The versions of the chosen templates, in the order in which the user chose them. */
  selectedVersions: string[]
  /**
   * The texts that this campaign uses instead of those in a template, by the template's version. Only their
   * placeholders are translated for the user, so that the user sees the words that the customers get.
   */
  drafts: GreetingDrafts
}

const defaults = {
  contentType: 'daily_greeting_text',
  selectionMode: 'daily_greeting_fixed',
  dateMode: 'daily_greeting_every_day',
  cityName: '',
  cityCode: '',
  signature: '',
  logoUrl: '',
  endDate: '',
  morningTime: '08:00',
  noonTime: '',
  eveningTime: '',
} as const

const settingsOf = ({ dailyGreetingConfig }: UnknownRecord): UnknownRecord => recordOf(dailyGreetingConfig)

export function readDaily(record: UnknownRecord): DailyFields {
  const config = settingsOf(record)
  const templates = recordsOf(config.templates)
  const known = Object.fromEntries(
    Object.entries(defaults).map(([name, value]) => [name, config[name] ?? value]),
  ) as unknown as typeof defaults
  // The server leaves out times that are switched off. So use the default time only if no time is stored at all.
  const isSet = greetingSlots.some((slot) => config[`${slot}Time`])
  return {
    ...known,
    morningTime: isSet ? firstText(config.morningTime) : known.morningTime,
    startDate: String(config.startDate || wallTimeIn('Asia/Shanghai', new Date()).day),
    avoidConsecutive: Boolean(config.avoidConsecutive),
    selectedVersions: templates.map(({ templateVersionId }) => String(templateVersionId)),
    drafts: Object.fromEntries(
      templates.map((template) => [String(template.templateVersionId), readSlots(template)]),
    ),
  }
}

function readSlots(template: UnknownRecord): SlotTexts {
  const texts = greetingSlots.map((slot) => {
    const written = template[slot]
    return [slot, isRecord(written) ? written.text : undefined]
  })
  return Object.fromEntries(texts.filter(([, text]) => typeof text === 'string'))
}

const isClock = (time: string) => /^([01]\d|2[0-3]):[0-5]\d$/.test(time)

export const longestGreeting = 4000

/** Whether the server can fill in the placeholders and send the text. */
export const isGreetingValid = (text: string): boolean =>
  text.trim() !== '' && Array.from(text).length <= longestGreeting && hasValidPlaceholders(text)

/** Whether the texts for all three times of day are valid, even for times at which nothing is sent. */
function areTextsValid(template: GreetingTemplate, drafts: GreetingDrafts): boolean {
  const texts = writtenTexts(template, drafts)
  return greetingSlots.every((slot) => isGreetingValid(texts[slot]))
}

/** Returns the first invalid field and the key of its error text; undefined if all fields are valid. */
export function findDailyProblem(
  form: DailyFields,
  templates: readonly GreetingTemplate[],
): [field: string, key: string] | undefined {
  const { selectedVersions, selectionMode, cityName, cityCode, startDate, endDate } = form
  const chosen = templates.filter(({ version }) => selectedVersions.includes(version))
  const isFixed = selectionMode === 'daily_greeting_fixed'
  if (!chosen.length || chosen.length !== selectedVersions.length || (isFixed && chosen.length > 1))
    return ['templates', 'mobile.camp.templateRequired']
  if (!cityName.trim() || !(cityCodeOf(cityName) || cityCode)) return ['cityName', 'mobile.required']
  if (!startDate) return ['startDate', 'mobile.camp.invalidDates']
  if (endDate && endDate < startDate) return ['endDate', 'mobile.camp.invalidDates']
  const times = greetingSlots.map((slot) => form[`${slot}Time`]).filter(Boolean)
  if (!times.length || !times.every(isClock)) return ['greetingTimes', 'mobile.camp.slotRequired']
  if (form.contentType === 'daily_greeting_image') {
    const layouts = chosen.flatMap(({ posters }) => greetingSlots.map((slot) => posters[slot]))
    if (!layouts.every(isPosterLayoutValid)) return ['templates', 'mobile.dailyEditor.invalidImage']
  } else if (!chosen.every((template) => areTextsValid(template, form.drafts))) {
    return ['templates', 'mobile.camp.templateInvalid']
  }
  if (!form.signature.trim() && chosen.some((template) => isSigned(template, form)))
    return ['signature', 'mobile.required']
  return undefined
}

/** Whether any of the greetings that will be sent contains the signature. */
function isSigned(template: GreetingTemplate, form: DailyFields): boolean {
  const texts = writtenTexts(template, form.drafts)
  return greetingSlots
    .filter((slot) => form[`${slot}Time`])
    .some((slot) => {
      const fields = template.posters[slot]?.fields ?? {}
      const isInText = findPlaceholders(texts[slot]).some((name) => ['署名', 'signature'].includes(name))
      return isInText || 'signature' in fields || 'variable_signature' in fields
    })
}

const sentAsTheyAre = [
  'contentType',
  'selectionMode',
  'avoidConsecutive',
  'dateMode',
  'startDate',
  'endDate',
  'morningTime',
  'noonTime',
  'eveningTime',
  'logoUrl',
] as const

/** Adds the texts of newly chosen templates, in the user's language. */
export const withTranslations = <Form extends DailyFields>(
  form: Form,
  templates: readonly GreetingTemplate[],
): Form => ({
  ...form,
  drafts: {
    ...Object.fromEntries(templates.map(({ version, translated }) => [version, translated])),
    ...form.drafts,
  },
})

export function buildDaily(form: DailyFields): UnknownRecord {
  const templates = form.selectedVersions.map((version) => ({
    templateVersionId: version,
    ...Object.fromEntries(Object.entries(form.drafts[version] ?? {}).map(([slot, text]) => [slot, { text }])),
  }))
  return {
    triggerType: 'periodic',
    timezone: 'Asia/Shanghai',
    dailyGreetingConfig: {
      enabled: true,
      ...Object.fromEntries(sentAsTheyAre.map((name) => [name, form[name]])),
      cityName: form.cityName.trim(),
      // A city that the app doesn't know keeps its stored code.
      cityCode: cityCodeOf(form.cityName) || form.cityCode,
      signature: form.signature.trim(),
      templates,
    },
  }
}
