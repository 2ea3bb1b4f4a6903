import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'

it('sends newcomers to files that exist', () => {
  const notes = readFileSync('ARCHITECTURE.md', 'utf8')
  const named = [...notes.matchAll(/`((?:src|sandbox|scripts|tests)\/[^`<]*)`/g)].map(([, path = '']) => path)
  // The table of the pages names what lies in each.
  const inPages = [...notes.matchAll(/^\| `(src\/pages\/[^`]*)` \| (.*)$/gm)].flatMap(
    ([, page = '', places = '']) =>
      [...places.matchAll(/`([^`]*)`/g)].map(([, path = '']) => join(page, path)),
  )
  expect(named.length).toBeGreaterThan(20)
  expect(inPages.length).toBeGreaterThan(20)
  expect([...named, ...inPages].filter((path) => !existsSync(path))).toEqual([])
})
