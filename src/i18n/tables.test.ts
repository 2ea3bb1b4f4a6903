import { beforeAll, expect, test, vi } from 'vitest'
import type * as ErrorTexts from './errors'
import { requestErrors } from './tables/errors'
import type * as Texts from './translate'
import type { TextTable } from './translate'

/** All texts of the app, with the file that registers them. */
const rows: { key: string; texts: readonly string[]; file: string }[] = []
let file = '/src/i18n/errors.ts'

const note = (prefix: string, table: TextTable) =>
  Object.entries(table).forEach(([name, texts]) => rows.push({ key: prefix + name, texts, file }))
note('errors.request.', requestErrors)

vi.mock('./translate', async (original) => ({
  ...(await original<typeof Texts>()),
  registerTexts: (table: TextTable, prefix = 'mobile.') => note(prefix, table),
  textsOf: (prefix: string, table: TextTable) => {
    note(prefix, table)
    return (key: string) => key
  },
}))
vi.mock('./errors', async (original) => ({
  ...(await original<typeof ErrorTexts>()),
  registerErrorTexts: (section: string, table: TextTable) => note(`errors.${section}.`, table),
}))

const modules = import.meta.glob(['/src/**/*.ts', '!/src/**/*.test.ts'])
const sources = import.meta.glob<string>(['/src/**/*.{ts,vue}', '!/src/**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

function importsOf(module: string): string[] {
  const names = /^(?:import|export)\s(?!type\b)(?:[^'"]*?\sfrom\s)?'([^']+)'/gm
  return [...(sources[module] ?? '').matchAll(names)].flatMap(([, name = '']) => {
    const { pathname } = new URL(name.replace(/^@\//, '/src/'), `file://${module}`)
    return ['', '.ts', '.vue', '/index.ts'].map((end) => pathname + end).filter((path) => path in sources)
  })
}

/** Loads the imports of a module before the module itself, so that `note` knows which file registers a table. */
async function load(module: string, seen: Set<string>) {
  if (seen.has(module)) return
  seen.add(module)
  for (const imported of importsOf(module)) await load(imported, seen)
  file = module
  await modules[module]?.()
}

beforeAll(async () => {
  // A few modules call these browser functions as soon as they are loaded.
  vi.stubGlobal('addEventListener', () => {})
  vi.stubGlobal('CSS', { supports: () => false })
  const seen = new Set<string>()
  for (const [module, source] of Object.entries(sources))
    if (/\b(?:register(?:Error)?Texts|textsOf)\(/.test(source)) await load(module, seen)
})

/** Chinese adds a word to each part of a date, such as 年 to the year. In English, these texts are empty. */
const withoutEnglish = /\.calendar(Year|Month|Day|Hour|Minute)$/

test('no text is empty, and has the same placeholders in all languages', () => {
  const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join()
  const bad = rows.filter(
    ({ key, texts }) =>
      !texts.every((text, index) => text || (index === 2 && withoutEnglish.test(key))) ||
      new Set(texts.map(placeholders)).size > 1,
  )
  expect(bad).toEqual([])
})

test('no key means two things', () => {
  const words = new Map(rows.map(({ key, texts }) => [key, texts.join('\n')]))
  expect(rows.filter(({ key, texts }) => texts.join('\n') !== words.get(key))).toEqual([])
})

/** The module with everything that it imports, except dynamic imports. */
function reach(module: string, found = new Set<string>()): Set<string> {
  if (found.has(module)) return found
  found.add(module)
  for (const imported of importsOf(module)) reach(imported, found)
  return found
}

/** Keys that are data, such as the label of a field. The compiler doesn't check them. */
const keysIn = (module: string) =>
  [
    ...(sources[module] ?? '').matchAll(
      /(?<!textsOf\()['"`]((?:mobile|signin|menu)\.[\w.]*\w|errors\.\w+\.\w+)['"`](?!: )/g,
    ),
  ].map(([, key = '']) => key)

test('a module that names a key imports its table', () => {
  const start = reach('/src/app/main.ts')
  const missing = Object.keys(sources).flatMap((module) => {
    const loaded = new Set([...start, ...reach(module)])
    const isLoaded = (key: string) => rows.some((row) => row.key === key && loaded.has(row.file))
    return keysIn(module)
      .filter((key) => !isLoaded(key))
      .map((key) => `${module}: ${key}`)
  })
  expect(missing).toEqual([])
})
