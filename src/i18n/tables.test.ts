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

const staticImport = /^(?:import|export)\s(?!type\b)(?:[^'"]*?\sfrom\s)?'([^']+)'/gm
const lateImport = /\bimport\('([^']+)'\)/g

function importsOf(module: string, pattern: RegExp): string[] {
  return [...(sources[module] ?? '').matchAll(pattern)].flatMap(([, name = '']) => {
    const { pathname } = new URL(name.replace(/^@\//, '/src/'), `file://${module}`)
    return ['', '.ts', '.vue', '/index.ts'].map((end) => pathname + end).filter((path) => path in sources)
  })
}

/** Loads the imports of a module before the module itself, so that `note` knows which file registers a table. */
async function load(module: string, seen: Set<string>) {
  if (seen.has(module)) return
  seen.add(module)
  for (const imported of importsOf(module, staticImport)) await load(imported, seen)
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

/** The module with everything that it imports, also dynamically. Only the pages in the route table are left out. */
function reach(module: string, found = new Set<string>()): Set<string> {
  if (found.has(module)) return found
  found.add(module)
  const late = module === '/src/app/routes.ts' ? [] : importsOf(module, lateImport)
  for (const imported of [...importsOf(module, staticImport), ...late]) reach(imported, found)
  return found
}

const keysIn = (module: string) =>
  [
    ...(sources[module] ?? '').matchAll(
      /(?<!textsOf\()['"`]((?:mobile|signin|menu)\.[\w.]*\w|errors\.\w+\.\w+)['"`](?!: )/g,
    ),
  ].map(([, key = '']) => key)

test('every text stands in a table that the page loads', () => {
  const start = reach('/src/app/main.ts')
  const shared = reach('/src/i18n/sharedTexts.ts')
  const routes = '/src/app/routes.ts'
  const firstPages = [...(sources[routes] ?? '').matchAll(/\bfirstPage\('[\w/-]+', .*import\('@([^']+)'\)/g)]
  const pages = importsOf(routes, lateImport).filter((module) => module.startsWith('/src/pages/'))
  expect(Math.min(firstPages.length, pages.length - firstPages.length)).toBeGreaterThan(1)

  const missing = new Set<string>()
  const demand = (module: string, loaded?: Set<string>) => {
    for (const key of keysIn(module)) {
      const tables = rows.filter((row) => row.key === key).map((row) => row.file)
      if (!tables.some((table) => !loaded || loaded.has(table)))
        missing.add(`${module}: ${key} ${tables.length ? `stands in ${tables.join()}` : 'stands nowhere'}`)
    }
  }
  for (const module of pages) {
    const page = reach(module)
    const isFirst = firstPages.some(([, path]) => module === `/src${path}`)
    const loaded = new Set([...start, ...page, ...(isFirst ? [] : shared)])
    for (const module of page) demand(module, loaded)
  }
  for (const module of Object.keys(sources)) demand(module)
  expect([...missing].sort()).toEqual([])
})
