import { firstText, recordOf, type UnknownRecord } from '@/core/records'
import { withDefaults } from './defaults'

export const supportedHolidayCodes = [
  'new_year',
  'spring_festival',
  'lantern_festival',
  'qingming',
  'labor_day',
  'dragon_boat',
  'mid_autumn',
  'national_day',
  'christmas',
] as const
export type HolidayCode = (typeof supportedHolidayCodes)[number]

export const holidayTones = ['warm', 'professional', 'cheerful', 'concise'] as const

/** The settings of holiday greetings. When the holiday comes, the server writes a greeting for each customer. */
export interface HolidayGreetingSettings {
  /** In the order in which they were chosen. */
  holidayCodes: string[]
  locale: 'zh-CN' | 'zh-TW' | 'en-US'
  tone: (typeof holidayTones)[number]
  deliveryMode: 'greeting_text' | 'greeting_voice'
  /** What the server does if it can't send a voice message. */
  fallbackPolicy: 'greeting_fallback_to_text' | 'greeting_skip'
  intentPersonalizationEnabled: boolean
  voiceId: string
  voiceSource: 'system' | 'custom'
  voiceSpeed: number | string
}

const defaults: HolidayGreetingSettings = {
  holidayCodes: ['spring_festival'],
  locale: 'zh-CN',
  tone: 'warm',
  deliveryMode: 'greeting_text',
  fallbackPolicy: 'greeting_fallback_to_text',
  intentPersonalizationEnabled: true,
  voiceId: '',
  voiceSource: 'system',
  voiceSpeed: 1,
}

export function readHoliday({ holidayGreeting }: UnknownRecord): HolidayGreetingSettings {
  const { holidayCodes: given, holidayCode } = recordOf(holidayGreeting)
  const list: unknown[] = Array.isArray(given) ? given : defaults.holidayCodes
  // Some stored greetings have no list, but only a single `holidayCode`.
  const codes = holidayCode && !(Array.isArray(given) && given.length) ? [holidayCode] : list
  return {
    ...withDefaults(defaults, holidayGreeting),
    holidayCodes: [...new Set(codes.map((code) => firstText(code).trim().toLowerCase()))],
  }
}

export const hasKnownHolidays = ({ holidayCodes }: HolidayGreetingSettings): boolean =>
  holidayCodes.every((code) => supportedHolidayCodes.some((known) => known === code))

/** Some users type a comma as the decimal sign. */
const speedOf = ({ voiceSpeed }: HolidayGreetingSettings) => Number(String(voiceSpeed).replace(',', '.'))
const [slowest, fastest] = [0.5, 2]
/** The typed speed, limited to the allowed range. */
export const holdSpeed = (greeting: HolidayGreetingSettings): number =>
  Math.max(slowest, Math.min(speedOf(greeting) || 1, fastest))

export function findHolidayProblem(greeting: HolidayGreetingSettings): string {
  const { holidayCodes, deliveryMode, voiceId } = greeting
  const speed = speedOf(greeting)
  if (!holidayCodes.length) return 'holiday.errors.code_required'
  const isSpoken = deliveryMode === 'greeting_voice'
  return isSpoken && !(voiceId && speed >= slowest && speed <= fastest) ? 'holiday.errors.voice_required' : ''
}

export const buildHoliday = (greeting: HolidayGreetingSettings): UnknownRecord => ({
  ...greeting,
  enabled: true,
  holidayCode: greeting.holidayCodes[0],
  voiceSpeed: speedOf(greeting),
})
