import type { Locale } from '@/core/session'

/** The placeholders that the server fills in. Names at the same position in the three lists mean the same. */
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

/** The server's (Chinese) name for a placeholder in any language; undefined if the placeholder is unknown. */
function canonicalPlaceholder(name: string): string | undefined {
  const place = places.get(name)
  return place === undefined ? undefined : placeholderNames.zh_cn[place]
}

const written = /\{\{([^{}]+)\}\}/g

/** All names between double braces, including unknown ones. */
export const findPlaceholders = (text: string): string[] =>
  Array.from(text.matchAll(written), ([, name = '']) => name)

/**
 * Whether all placeholders in the text are allowed. `allowed` contains the server's names. Double braces that don't
 * enclose a name aren't allowed either.
 */
export const hasOnlyPlaceholders = (text: string, allowed: readonly string[]): boolean =>
  findPlaceholders(text).every((name) => allowed.includes(canonicalPlaceholder(name) ?? '')) &&
  !/\{\{|\}\}/.test(text.replace(written, ''))

export const hasValidPlaceholders = (text: string): boolean =>
  hasOnlyPlaceholders(text, placeholderNames.zh_cn)

/** Translates the placeholders in the text into another language. */
export const localizePlaceholders = (text: string, locale: Locale): string =>
  text.replace(written, (run, name: string) => {
    const place = places.get(name)
    return place === undefined ? run : `{{${placeholderNames[locale][place]}}}`
  })

/** A sample value for each placeholder, by the server's name of the placeholder. */
export type SampleValues = Readonly<Record<string, string>>

/** Replaces the placeholders by their values. Those without a value stay as they are. */
export const fillGreeting = (text: string, values: SampleValues): string =>
  text.replace(written, (run, name: string) => values[canonicalPlaceholder(name) ?? ''] || run)
