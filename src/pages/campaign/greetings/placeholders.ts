import type { Locale } from '@/core/session'

/** What the server fills in when it sends, in the words of each language. Those in one column mean the same. */
export const placeholderNames: Readonly<Record<Locale, readonly string[]>> = {
  zh_cn: '问候 日期 星期 时间 城市 天气 天气时段 温度 湿度 时段提醒 祝福语 署名'.split(' '),
  zh_tw: '問候 日期 星期 時間 城市 天氣 天氣時段 溫度 濕度 時段提醒 祝福語 署名'.split(' '),
  en: 'greeting date weekday time city weather weatherPeriod temperature humidity reminder blessing signature'.split(
    ' ',
  ),
}

const places = new Map(
  Object.values(placeholderNames).flatMap((names) => names.map((name, at) => [name, at])),
)

/** The name under which the server knows a placeholder of any language. */
function canonicalPlaceholder(name: string): string | undefined {
  const place = places.get(name)
  return place === undefined ? undefined : placeholderNames.zh_cn[place]
}

const written = /\{\{([^{}]+)\}\}/g

/** Names between double braces, known or not. */
export const findPlaceholders = (text: string): string[] =>
  Array.from(text.matchAll(written), ([, name = '']) => name)

/** Whether a text has no placeholder but these, named as the server does, and no braces without one. */
export const hasOnlyPlaceholders = (text: string, allowed: readonly string[]): boolean =>
  findPlaceholders(text).every((name) => allowed.includes(canonicalPlaceholder(name) ?? '')) &&
  !/\{\{|\}\}/.test(text.replace(written, ''))

export const hasValidPlaceholders = (text: string): boolean =>
  hasOnlyPlaceholders(text, placeholderNames.zh_cn)

/** The same text with the placeholders of another language. */
export const localizePlaceholders = (text: string, locale: Locale): string =>
  text.replace(written, (run, name: string) => {
    const place = places.get(name)
    return place === undefined ? run : `{{${placeholderNames[locale][place]}}}`
  })

/** Samples by the names that the server uses. */
export type SampleValues = Readonly<Record<string, string>>

/** A text as its reader gets it. What has no value stays as it is written. */
export const fillGreeting = (text: string, values: SampleValues): string =>
  text.replace(written, (run, name: string) => values[canonicalPlaceholder(name) ?? ''] || run)
