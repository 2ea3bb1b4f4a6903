import { isRecord, type UnknownRecord } from '@/core/records'
import { wallTimeIn } from '@/domain/calendar/zones'

export const greetingSlots = ['morning', 'noon', 'evening'] as const
export type GreetingSlot = (typeof greetingSlots)[number]

/** Texts of the three times of day. */
export type SlotTexts = Partial<Record<GreetingSlot, string>>

/** A greeting for up to three times a day. All days and times are those of China. */
export interface DailyFields {
  contentType: 'daily_greeting_text' | 'daily_greeting_image'
  selectionMode: 'daily_greeting_fixed' | 'daily_greeting_random' | 'daily_greeting_sequential'
  avoidConsecutive: boolean
  cityName: string
  cityCode: string
  signature: string
  logoUrl: string
  dateMode: 'daily_greeting_every_day' | 'daily_greeting_workdays' | 'daily_greeting_weekends'
  startDate: string
  endDate: string
  /** Empty where nothing is sent. */
  morningTime: string
  noonTime: string
  eveningTime: string
  /** Versions of templates, in the order in which they were chosen. */
  selectedVersions: string[]
  /**
   * What this campaign says in place of a template, by version. It is sent as it stands here, in the language in which
   * it was written, whoever opens the campaign.
   */
  drafts: Readonly<Record<string, SlotTexts>>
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

const settingsOf = ({ dailyGreetingConfig }: UnknownRecord): UnknownRecord =>
  isRecord(dailyGreetingConfig) ? dailyGreetingConfig : {}

export function readDaily(record: UnknownRecord): DailyFields {
  const config = settingsOf(record)
  const templates = Array.isArray(config.templates) ? config.templates.filter(isRecord) : []
  const known = Object.fromEntries(
    Object.entries(defaults).map(([name, value]) => [name, config[name] ?? value]),
  ) as unknown as typeof defaults
  return {
    ...known,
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

/** What is wrong, in the order in which it is told: the field and the key of its text. */
export function findDailyProblem(form: DailyFields): [field: string, key: string] | undefined {
  const times = [form.morningTime, form.noonTime, form.eveningTime].filter(Boolean)
  const isFixed = form.selectionMode === 'daily_greeting_fixed'
  const count = form.selectedVersions.length
  if (!count || (isFixed && count > 1)) return ['templates', 'mobile.camp.templateRequired']
  if (!form.cityName.trim()) return ['cityName', 'mobile.required']
  if (!form.startDate) return ['startDate', 'mobile.camp.invalidDates']
  if (form.endDate && form.endDate < form.startDate) return ['endDate', 'mobile.camp.invalidDates']
  if (!times.length || !times.every(isClock)) return ['greetingTimes', 'mobile.camp.slotRequired']
  return undefined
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
  'cityCode',
  'logoUrl',
] as const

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
      signature: form.signature.trim(),
      templates,
    },
  }
}
