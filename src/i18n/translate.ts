import { type Locale, sessionStore } from '@/core/session'

/** Simplified Chinese, traditional Chinese, English. */
export type TextTriple = readonly [zhCn: string, zhTw: string, en: string]
export type TextTable = Readonly<Record<string, TextTriple>>
export type TextParameters = Readonly<Record<string, unknown>>

const localeIndex: Record<Locale, 0 | 1 | 2> = { zh_cn: 0, zh_tw: 1, en: 2 }

const textTable = new Map<string, TextTriple>()

/** Registers each text under the key `prefix` + name. If the key already has a text, the new text replaces it. */
export function registerTexts(table: TextTable, prefix = 'mobile.'): void {
  for (const [name, triple] of Object.entries(table)) textTable.set(prefix + name, triple)
}

/** Registers a table of texts. Returns a function like `translate` for them, whose keys the compiler checks. */
export function textsOf<Table extends TextTable>(prefix: string, table: Table) {
  registerTexts(table, prefix)
  return (key: keyof Table & string, parameters?: TextParameters): string =>
    translate(prefix + key, parameters)
}

/** The text of a key in the current language. If the key has no text, returns the key. */
export function translate(key: string, parameters?: TextParameters): string {
  return fillPlaceholders(countOne(inCurrentLocale(textTable.get(key)) ?? key, parameters), parameters)
}

/**
 * English texts contain the plural, such as "{count} unread messages are new". If the number is 1, this makes it "1
 * unread message is new".
 */
const countOne = (text: string, parameters: TextParameters = {}) =>
  text.replace(
    /\{(\w+)\} ((?:[a-z]+ )*?(?!this)[a-z]{3,})s\b( are\b)?/g,
    (several, name: string, one: string, verb = '') =>
      String(parameters[name]) === '1' ? `{${name}} ${one}${verb && ' is'}` : several,
  )

export const inLocale = (triple: TextTriple | undefined, locale: Locale): string | undefined =>
  triple?.[localeIndex[locale]]

export function inCurrentLocale(triple: TextTriple | undefined): string | undefined {
  // Read the language even if there is no text yet. Otherwise the view isn't updated when the language changes.
  const { locale } = sessionStore
  return inLocale(triple, locale)
}

/** The separator between names in a list. */
export const nameComma = () => inCurrentLocale(['、', '、', ', '])
export const joinNames = (names: readonly string[]): string => names.filter(Boolean).join(nameComma())

/** "Name: value", with the colon of the current language. */
export const withColon = (name: string, value: string) => name + inCurrentLocale(['：', '：', ': ']) + value

/** Replaces "{name}" by the parameter `name`. A placeholder without a parameter stays. */
export function fillPlaceholders(text: string, parameters: TextParameters = {}): string {
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(parameters, name) && parameters[name] !== undefined
      ? String(parameters[name])
      : placeholder,
  )
}
