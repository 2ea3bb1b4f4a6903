import { type Locale, sessionStore } from '@/core/session'

/** Simplified Chinese, traditional Chinese, English. */
export type TextTriple = readonly [zhCn: string, zhTw: string, en: string]
export type TextTable = Readonly<Record<string, TextTriple>>
export type TextParameters = Readonly<Record<string, unknown>>

const localeIndex: Record<Locale, 0 | 1 | 2> = { zh_cn: 0, zh_tw: 1, en: 2 }

const textTable = new Map<string, TextTriple>()
/** Texts in the web console's vocabulary, as a tree a locale. The server's messages may name them. */
const localeDictionaries: Partial<Record<Locale, unknown>> = {}

/** Adds texts under "mobile."; the later registration of a name wins. */
export function registerTexts(table: TextTable): void {
  for (const [name, triple] of Object.entries(table)) textTable.set(name, triple)
}

export function registerDictionaries(dictionaries: Record<Locale, unknown>): void {
  Object.assign(localeDictionaries, dictionaries)
}

/** The text of a key in the current language. A key without a text shows itself. */
export function translate(key: string, parameters: TextParameters = {}): string {
  const text = key.startsWith('mobile.')
    ? textTable.get(key.slice('mobile.'.length))?.[localeIndex[sessionStore.locale]]
    : followPath(localeDictionaries[sessionStore.locale], key)
  return fillPlaceholders(typeof text === 'string' ? text : key, parameters)
}

/** What the dot-separated path leads to. Only own members count: "constructor" is no text. */
export function followPath(tree: unknown, path: string): unknown {
  return path
    .split('.')
    .reduce<unknown>(
      (member, name) =>
        typeof member === 'object' && member !== null && Object.hasOwn(member, name)
          ? (member as Record<string, unknown>)[name]
          : undefined,
      tree,
    )
}

/** Fills "{name}" from the parameters; a placeholder without one stays. */
export function fillPlaceholders(text: string, parameters: TextParameters): string {
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(parameters, name) && parameters[name] !== undefined
      ? String(parameters[name])
      : placeholder,
  )
}
