import { existsSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

it('sends newcomers to files that exist', () => {
  const notes = readFileSync('ARCHITECTURE.md', 'utf8')
  const named = [...notes.matchAll(/`((?:src|sandbox|scripts|tests)\/[^`<]*)`/g)].map(([, path = '']) => path)
  expect(named.length).toBeGreaterThan(20)
  expect(named.filter((path) => !existsSync(path))).toEqual([])
})
