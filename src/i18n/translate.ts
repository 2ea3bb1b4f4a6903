import { type Locale, sessionStore } from '@/core/session'

/** Simplified Chinese, traditional Chinese, English. */
export type TextTriple = readonly [zhCn: string, zhTw: string, en: string]
export type TextTable = Readonly<Record<string, TextTriple>>
export type TextParameters = Readonly<Record<string, unknown>>

const localeIndex: Record<Locale, 0 | 1 | 2> = { zh_cn: 0, zh_tw: 1, en: 2 }

const textTable = new Map<string, TextTriple>()

/** Adds texts under "mobile.", the beginning of the app's own keys. The later registration of a name wins. */
export function registerTexts(table: TextTable, prefix = 'mobile.'): void {
  for (const [name, triple] of Object.entries(table)) textTable.set(prefix + name, triple)
}

/** Registers a subject's texts and gives the function that says them. The compiler knows its keys. */
export function textsOf<Table extends TextTable>(prefix: string, table: Table) {
  registerTexts(table, prefix)
  return (key: keyof Table & string, parameters?: TextParameters): string =>
    translate(prefix + key, parameters)
}

/** The text of a key in the current language. A key without a text shows itself. */
export function translate(key: string, parameters?: TextParameters): string {
  return fillPlaceholders(countOne(inCurrentLocale(textTable.get(key)) ?? key, parameters), parameters)
}

/** English texts name several of a kind: "{count} members". One of them is "1 member". */
const countOne = (text: string, parameters: TextParameters = {}) =>
  text.replace(/\{(\w+)\} ([a-z]{3,})s\b/g, (several, name: string, one: string) =>
    String(parameters[name]) === '1' ? `{${name}} ${one}` : several,
  )

export const inLocale = (triple: TextTriple | undefined, locale: Locale): string | undefined =>
  triple?.[localeIndex[locale]]

export function inCurrentLocale(triple: TextTriple | undefined): string | undefined {
  // Read before the look-up, so that a view follows the language even while the text is missing.
  const { locale } = sessionStore
  return inLocale(triple, locale)
}

/** Stands between names in a row. */
export const nameComma = () => inCurrentLocale(['、', '、', ', '])
export const joinNames = (names: readonly string[]): string => names.filter(Boolean).join(nameComma())

/** "Name: value", with the colon of the current language. */
export const withColon = (name: string, value: string) => name + inCurrentLocale(['：', '：', ': ']) + value

/** Fills "{name}" from the parameters; a placeholder without one stays. */
export function fillPlaceholders(text: string, parameters: TextParameters = {}): string {
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(parameters, name) && parameters[name] !== undefined
      ? String(parameters[name])
      : placeholder,
  )
}
