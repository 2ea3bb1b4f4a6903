import { sessionStore } from '@/core/session'
import { languageTag } from '@/i18n/numbers'
import type { DailyFields } from '../model/daily'
import type { GreetingSlot } from './greetingTemplate'
import type { SampleValues } from './placeholders'
import { dailyGreetingText, greetingText } from './texts'

const noonOf = (day: string) => new Date(`${day}T12:00:00+08:00`)

export function nextDay(day: string): string {
  const next = noonOf(day)
  next.setUTCDate(next.getUTCDate() + 1)
  return next.toISOString().slice(0, 10)
}

/** Sample values for the placeholders. Only the server knows the real weather. */
export function sampleValues(form: DailyFields, slot: GreetingSlot, day: string): SampleValues {
  const weekday = new Intl.DateTimeFormat(languageTag(sessionStore.locale), {
    weekday: 'long',
    timeZone: 'Asia/Shanghai',
  })
  return {
    问候: greetingText(slot),
    日期: day,
    星期: weekday.format(noonOf(day)),
    时间: form[`${slot}Time`] || '—',
    城市: form.cityName || greetingText('city'),
    天气: dailyGreetingText('previewWeather'),
    天气时段: dailyGreetingText('previewToday'),
    温度: '25°C',
    湿度: '60%',
    时段提醒: dailyGreetingText('previewReminder'),
    祝福语: dailyGreetingText('previewBlessing'),
    署名: form.signature || greetingText('signature'),
  }
}
